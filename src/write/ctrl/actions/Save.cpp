#include "write/ctrl/actions/Save.h"

#include <memory>

#include "common/Params.h"
#include "ctrl/ModuleDocumentSession.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/filter/FilterThreads.h"
#include "write/filter/text/TextExportFilter.h"

namespace qro_write_ctrl {

namespace {

// The numbers by which hosts know the formats.
enum FORMAT : int { TEXT = 182 };

// Null for a format that can't be written.
std::unique_ptr<qro_filter::ExportFilter> createExportFilter(int format) {
    switch (format) {
        case TEXT:
            return std::make_unique<qro_write_filter::TextExportFilter>();
        default:
            return nullptr;
    }
}

}  // namespace

bool Save::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                    qro_ctrl::ActionListeners& /*listeners*/) {
    using Session = qro_ctrl::ModuleDocumentSession;
    Session* session = context.GetDocumentSession(params->GetInt32(0));
    // While a file is being read or written, the document or the file isn't whole.
    if (!session || session->GetFilterStatus() == Session::FILTER_RUNNING ||
        session->GetFilterStatus() == Session::FILTER_STOP_REQUESTED)
        return false;
    std::unique_ptr<qro_filter::ExportFilter> filter = createExportFilter(params->GetInt32(2));
    if (!filter)
        return false;
    filter->Init(session, nullptr, *params->GetString(1), context.GetFilterListener());
    return qro_ctrl::startExportFilter(filter.release());
}

}  // namespace qro_write_ctrl

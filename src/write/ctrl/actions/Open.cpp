#include "write/ctrl/actions/Open.h"

#include <memory>

#include "common/Params.h"
#include "ctrl/ModuleDocumentSession.h"
#include "ctrl/NativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "ctrl/filter/FilterThreads.h"
#include "ctrl/filter/IImportFilterFactory.h"
#include "ctrl/filter/ImportFilter.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Document.h"

namespace qro_write_ctrl {

bool Open::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                    qro_ctrl::ActionListeners& /*listeners*/) {
    const std::string& path = *params->GetString(0);
    const int fileType = params->GetInt32(1);
    const std::string& storageFolder = *params->GetString(4);
    const bool async = params->IsBool(5);
    std::unique_ptr<qro_filter::ImportFilter> filter(
        context.GetImportFilterFactory()->Create(path, fileType));
    if (!filter)
        return false;

    auto* document = new qro_write::Document;
    const unsigned int documentId = qro_ctrl::ActionContext::NextDocumentId();
    context.AddDocumentSession(documentId, path, document);
    qro_ctrl::ModuleDocumentSession* session = context.GetDocumentSession(documentId);
    // A listener that wants to close the document at once has to wait.
    const qro_filter::DocumentSession::WorkerGuard guard(*session,
                                                         qro_filter::DocumentSession::IMPORT);
    session->AddActionListener(&context.GetNativeInterface());
    session->SetStoragePath(storageFolder);
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::SESSION_CREATED, context.GetDocumentType(),
                                documentId);
    qro_ctrl::notifyActionEnded(event, session->GetActionListeners());

    InitializeDocument(*document);
    filter->Init(session, params, context.GetFilterListener());
    if (async)
        return qro_ctrl::startImportFilter(filter.release());
    qro_ctrl::runImportFilter(filter.release());
    return true;
}

}  // namespace qro_write_ctrl

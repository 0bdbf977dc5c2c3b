#include "platform/graphics/PdfExportFilter.h"

#include <numeric>
#include <utility>
#include <vector>

#include "base/io/ReplaceFile.h"
#include "ctrl/IBitmapBuilder.h"
#include "platform/graphics/PdfPages.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/filter/FilterProgress.h"

namespace qro_ni {

using qro_filter::IFilterListener;

void PdfExportFilter::Init(qro_filter::DocumentSession* session,
                           qro_filter::IBitmapBuilder* bitmapBuilder, std::string path,
                           IFilterListener* listener) {
    // Pages draw their pictures themselves.
    delete bitmapBuilder;
    session_ = session;
    path_ = std::move(path);
    documentPath_ = session->GetFilePath();
    listener_ = listener;
}

int PdfExportFilter::GetStepTotal() {
    return static_cast<qro_write_ctrl::WriteDocumentSession*>(session_)
        ->GetDocumentView()
        ->GetPageCount();
}

bool PdfExportFilter::DoFilter() {
    const qro_write_filter::FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    const int pageCount = GetStepTotal();
    progress.Start(pageCount);
    std::vector<int> pages(static_cast<size_t>(pageCount));
    std::iota(pages.begin(), pages.end(), 0);
    PdfPages file(static_cast<qro_write_ctrl::WriteDocumentSession&>(*session_), std::move(pages));
    const bool isWritten =
        pageCount > 0 && qro_base::ReplaceFile(path_, [&](qro_base::OutputStream& out) {
            const auto goOn = [&](size_t page) { return progress.Step(static_cast<int>(page)); };
            return file.Write(out, goOn) == PdfPages::WRITTEN && !progress.IsStopRequested();
        });
    progress.End(isWritten ? IFilterListener::SUCCESS : IFilterListener::BAD_CONTENT);
    return isWritten;
}

}  // namespace qro_ni

/*
 * Exports the whole document: lays out what is missing, counts the pages, and has PdfPages write
 * them through ReplaceFile while the listener follows the progress. A stop can come during the
 * layout or the writing, and either way DoFilter returns false.
 */
#include "platform/graphics/PdfExportFilter.h"

#include <numeric>
#include <vector>

#include "base/io/ReplaceFile.h"
#include "ctrl/filter/FilterProgress.h"
#include "platform/graphics/PdfPages.h"
#include "write/ctrl/session/MissingPages.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_ni {

using qro_filter::IFilterListener;

int PdfExportFilter::GetStepTotal() {
    return static_cast<qro_write_ctrl::WriteDocumentSession*>(session_)
        ->GetDocumentView()
        ->GetPageCount();
}

bool PdfExportFilter::DoFilter() {
    documentPath_ = session_->GetFilePath();
    const qro_filter::FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    auto& session = static_cast<qro_write_ctrl::WriteDocumentSession&>(*session_);
    // Has to come before the count, which would otherwise lack the pages that aren't laid out yet.
    const bool isLaidOut = qro_write_ctrl::layOutMissingPages(
        session, [&progress] { return progress.IsStopRequested(); });
    const int pageCount = GetStepTotal();
    progress.Start(pageCount);
    std::vector<int> pages(static_cast<size_t>(pageCount));
    // Page indexes start at 0, so three pages give 0, 1, 2.
    std::iota(pages.begin(), pages.end(), 0);
    PdfPages file(session, std::move(pages));
    const bool isWritten =
        isLaidOut && pageCount > 0 &&
        qro_base::ReplaceFile(path_, [&](qro_base::OutputStream& out) {
            const PdfPages::Watch watch{
                .goOn = [&](size_t page) { return progress.Step(static_cast<int>(page)); },
                .isStopped = [&] { return progress.IsStopRequested(); }};
            // Asks once more, so that a stop after the last page still keeps the old file.
            return file.Write(out, watch) == PdfPages::WRITTEN && !progress.IsStopRequested();
        });
    // A stop is reported as BAD_CONTENT too.
    progress.End(isWritten ? IFilterListener::SUCCESS : IFilterListener::BAD_CONTENT);
    return isWritten;
}

}  // namespace qro_ni

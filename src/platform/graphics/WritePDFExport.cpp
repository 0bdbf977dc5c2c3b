/*
 * Exports pages of a document to PDF, on the caller's thread or on a worker of the session. Both
 * writeSaveAsPDF overloads take a lease, gather a WritePDFExportData and pass it through Export to
 * performSaveAsPDF, which checks memory and session, has missing pages laid out, settles the page
 * list and tells the listener. SavePdf then writes the file through ReplaceFile. IsStopped is
 * polled along the way and combines the cancel signal with the stop request of the session.
 */
#include "platform/graphics/WritePDFExport.h"

#include <algorithm>
#include <exception>
#include <mutex>
#include <utility>

#include "base/Log.h"
#include "base/io/OutputStream.h"
#include "base/io/ReplaceFile.h"
#include "ctrl/NativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/filter/ICancelSignal.h"
#include "platform/graphics/PdfPages.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/session/MissingPages.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace qro_ni {

namespace {

using qro_filter::IFilterListener;
using qro_write_ctrl::WriteDocumentSession;

constexpr int MODULE_TYPE = 0;

// A lease on the document, also while a filter still reads it: the export waits for that.
qro_ctrl::SessionLease Acquire(qro_ctrl::NativeInterface& nativeInterface, int docId) {
    qro_ctrl::ActionContext* context = nativeInterface.GetActionContext(MODULE_TYPE);
    return context ? context->AcquireUnready(docId) : qro_ctrl::SessionLease();
}

// Adopts what the export needs.
STATUS::TYPE Export(std::unique_ptr<WritePDFExportData> data, bool threaded) {
    data->threaded = threaded;
    // Read before data is moved into the worker's lambda, which leaves the unique_ptr null.
    WriteDocumentSession* session = data->session;
    // There is no worker to start or guard without a session, but performSaveAsPDF still runs for
    // the events. As threaded is already set, a threaded request gets its end event too, although
    // no thread was started.
    if (!session)
        return performSaveAsPDF(*data);
    if (threaded) {
        const bool isStarted = session->StartWorker(
            WriteDocumentSession::EXPORT,
            [shared = std::shared_ptr(std::move(data))] { performSaveAsPDF(*shared); });
        if (isStarted)
            return STATUS::SUCCESS;
        // No event is sent from here, so the caller learns of the failure only from this answer.
        return session->IsClosing() ? STATUS::NO_SESSION : STATUS::NO_THREAD;
    }
    // Held for the whole export on this thread. If it isn't granted, nothing is written and no
    // event is sent.
    const WriteDocumentSession::WorkerGuard guard(*session, WriteDocumentSession::EXPORT);
    return guard ? performSaveAsPDF(*data) : STATUS::NOT_WRITTEN;
}

bool IsStopped(const WritePDFExportData& data) {
    // Either source is enough to stop. While stopFlag is unset the session is asked, so it must
    // not be null then; once SavePdf has set the flag, the session is left alone.
    return (data.cancelSignal && data.cancelSignal->IsCanceled()) ||
           (data.stopFlag ? data.stopFlag->load() : data.session->IsStopRequested());
}

// False when pages are asked for, but the document has none of them.
bool ListPages(WritePDFExportData& data) {
    const int count = data.session->GetDocumentView()->GetPageCount();
    if (!data.range) {
        // One existing page is enough: with 3 pages in the document, {7, 2} passes and {3}
        // doesn't. An empty list passes too.
        return data.pages.empty() || std::ranges::any_of(data.pages, [count](int page) {
                   return page >= 0 && page < count;
               });
    }
    data.pages.clear();
    // A host may name any number to say "up to the end".
    const int end = std::min(data.range->end, count);
    // With 5 pages in the document, a range from -2 to 100 gives pages 0 to 4.
    for (int page = std::max(data.range->first, 0); page < end; ++page)
        data.pages.push_back(page);
    // A range such as 4 to 4 asks for nothing and passes; 7 to 9 in a document of 5 pages finds
    // nothing and fails.
    return !data.pages.empty() || data.range->first >= data.range->end;
}

}  // namespace

// Defined here, where ICancelSignal is a complete type, which unique_ptr needs to delete it.
WritePDFExportData::~WritePDFExportData() = default;

STATUS::TYPE writeSaveAsPDF(qro_ctrl::NativeInterface& nativeInterface, int value, int docId,
                            const char* path, std::vector<int>& pages, bool threaded,
                            qro_ctrl::ICancelSignal* cancel) {
    const qro_ctrl::SessionLease lease = Acquire(nativeInterface, docId);
    return Export(CreateExportData(nativeInterface, value, docId, path, pages, cancel), threaded);
}

STATUS::TYPE writeSaveAsPDF(qro_ctrl::NativeInterface& nativeInterface, int value, int docId,
                            const char* path, int firstPage, int endPage, bool threaded,
                            qro_ctrl::ICancelSignal* cancel) {
    const qro_ctrl::SessionLease lease = Acquire(nativeInterface, docId);
    std::vector<int> pages;
    auto data = CreateExportData(nativeInterface, value, docId, path, pages, cancel);
    // The page list is still empty here; ListPages fills it from the range once the page count is
    // settled.
    data->range = {firstPage, endPage};
    return Export(std::move(data), threaded);
}

int changeFilterValue(STATUS::TYPE status) {
    constexpr int WRITTEN = 10;
    constexpr int FAILED = 11;
    constexpr int OUT_OF_MEMORY = 12;
    switch (status) {
        case STATUS::SUCCESS:
            return WRITTEN;
        case STATUS::MEMORY_SHORT:
            return OUT_OF_MEMORY;
        // The host has no code for a cancelled export: CANCELLED gives 11 like the failures.
        default:
            return FAILED;
    }
}

bool CheckStatus(STATUS::TYPE status) {
    return status == STATUS::SUCCESS;
}

std::unique_ptr<WritePDFExportData> CreateExportData(qro_ctrl::NativeInterface& nativeInterface,
                                                     int /*value*/, int docId, const char* path,
                                                     std::vector<int>& pages,
                                                     qro_ctrl::ICancelSignal* cancel) {
    auto data = std::make_unique<WritePDFExportData>();
    data->nativeInterface = &nativeInterface;
    data->facade = static_cast<qro_write_ctrl::WriteNativeInterface*>(
        nativeInterface.GetModuleNativeInterface(MODULE_TYPE));
    // This lease ends with the statement and only the bare pointer is kept, so the caller needs a
    // lease of its own.
    data->session = static_cast<WriteDocumentSession*>(Acquire(nativeInterface, docId).Get());
    data->docId = docId;
    data->path = path ? path : "";
    // A copy, since a threaded export may outlast the caller's vector.
    data->pages = pages;
    data->cancelSignal.reset(cancel);
    return data;
}

STATUS::TYPE performSaveAsPDF(WritePDFExportData& data) {
    IFilterListener& listener = *data.nativeInterface;
    const auto end = [&](STATUS::TYPE status) {
        listener.OnFilterEnded(MODULE_TYPE, data.docId, IFilterListener::EXPORT,
                               changeFilterValue(status));
        return status;
    };
    // Whoever calls the export hears of these from its answer; a thread has nobody to answer.
    const auto refuse = [&](STATUS::TYPE status) { return data.threaded ? end(status) : status; };

    if (!HasMemoryForPage())
        return refuse(STATUS::MEMORY_SHORT);
    // Done before OnFilterStarted, so that the announced page count is taken after the missing
    // pages are laid out.
    const bool isLaidOut = data.session && qro_write_ctrl::layOutMissingPages(
                                               *data.session, [&data] { return IsStopped(data); });
    listener.OnFilterStarted(MODULE_TYPE, data.docId, GetPageCount(data.session),
                             IFilterListener::EXPORT);
    if (!data.session)
        return refuse(STATUS::NO_SESSION);
    if (!data.session->GetDocumentView()->GetPageFlowLayout())
        return refuse(STATUS::NO_PAGES);
    // A part of the document would pass for the whole.
    if (!isLaidOut)
        return end(IsStopped(data) ? STATUS::CANCELLED : STATUS::NOT_WRITTEN);
    // Has to follow the layout, because pages are checked against the current count.
    if (!ListPages(data))
        return end(STATUS::NOT_WRITTEN);
    STATUS::TYPE status = STATUS::NOT_WRITTEN;
    // An exception caught here leaves the status at NOT_WRITTEN, and the listener still hears of
    // the end.
    try {
        status = SavePdf(data);
    } catch (const std::exception& error) {
        qro_base::Log(qro_base::LogPriority::Error, "QRO-PDF", "The export failed: %s",
                      error.what());
    }
    return end(status);
}

STATUS::TYPE SavePdf(WritePDFExportData& data) {
    // The lambdas refer to data, which has to outlive the Write call. onRead changes where
    // IsStopped looks: ReleaseDocument returns the flag that stands in for the session from then
    // on.
    const PdfPages::Watch watch{.goOn =
                                    [&](size_t position) {
                                        if (IsStopped(data))
                                            return false;
                                        data.nativeInterface->OnFiltering(
                                            MODULE_TYPE, data.docId, static_cast<int>(position),
                                            IFilterListener::EXPORT);
                                        return true;
                                    },
                                .isStopped = [&] { return IsStopped(data); },
                                .onRead = [&] { data.stopFlag = data.session->ReleaseDocument(); }};
    // Carries the reason out of the callback. If the callback is never run, REFUSED leads to
    // NOT_WRITTEN.
    PdfPages::Result result = PdfPages::REFUSED;
    const bool isReplaced = qro_base::ReplaceFile(data.path, [&](qro_base::OutputStream& out) {
        result = PdfPages(*data.session, data.pages, data.threadCount).Write(out, watch);
        // A stop that comes too late for Write to notice still counts: the result becomes STOPPED
        // and the callback answers false.
        if (result == PdfPages::WRITTEN && IsStopped(data))
            result = PdfPages::STOPPED;
        return result == PdfPages::WRITTEN;
    });
    if (isReplaced)
        return STATUS::SUCCESS;
    if (result == PdfPages::MEMORY_SHORT)
        return STATUS::MEMORY_SHORT;
    // A result of WRITTEN gets here when the file couldn't be put in place, and ends as
    // NOT_WRITTEN.
    return result == PdfPages::STOPPED ? STATUS::CANCELLED : STATUS::NOT_WRITTEN;
}

int GetPageCount(WriteDocumentSession* session) {
    if (!session)
        return 1;
    // Keeps the layout tree from changing while its children are counted.
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    const qro_write_ctrl::PageFlowLayout* pages = session->GetDocumentView()->GetPageFlowLayout();
    return pages ? pages->GetChildCount() : 1;
}

qro_graphics::Rect GetPaperBounds(qro_write_ctrl::WriteNativeInterface& facade, int docId,
                                  int page) {
    qro_graphics::Rect bounds = facade.GetPageBounds(docId, page);
    // A negative width marks a page without a size. If pages 4 and 3 have one, page 4 gets the
    // bounds of page 2; the search ends at page 0, whatever its width.
    while (bounds.width < 0 && page > 0)
        bounds = facade.GetPageBounds(docId, --page);
    return bounds;
}

float ConvertSize(float twips) {
    constexpr float TWIPS_PER_INCH = 1440;
    constexpr float POINTS_PER_INCH = 72;
    // 20 twips make a point, so a width of 12240 gives 612.
    return twips / TWIPS_PER_INCH * POINTS_PER_INCH;
}

}  // namespace qro_ni

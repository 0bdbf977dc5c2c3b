#include "ctrl/filter/FilterThreads.h"

#include <ctime>
#include <exception>
#include <memory>

#include "base/Log.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/ExportFilter.h"
#include "ctrl/filter/IFilterListener.h"
#include "ctrl/filter/ImportFilter.h"

namespace qro_ctrl {

namespace {

using qro_base::LogPriority;
using qro_base::PROFILE_TAG;
using qro_filter::DocumentSession;
using qro_filter::IFilterListener;

// Runs the filter and keeps its failure inside: an exception becomes an unsuccessful end, unless
// the filter has reported its end already. Answers what the filter does.
template <typename Filter>
bool run(Filter& filter, int kind) {
    bool succeeded = false;
    DocumentSession& session = *filter.GetDocumentSession();
    const int filterRun = session.GetFilterRun();
    try {
        succeeded = filter.DoFilter();
    } catch (const std::exception& error) {
        qro_base::Log(LogPriority::Error, "QRO-FILTER", "A filter failed: %s", error.what());
        IFilterListener* listener = filter.GetFilterListener();
        if (listener && session.GetFilterStatus() != DocumentSession::FILTER_ENDED)
            listener->OnFilterEnded(session.GetDocumentType(), session.GetDocumentId(), kind,
                                    IFilterListener::BAD_CONTENT);
    }
    session.EndFiltering(filterRun);
    return succeeded;
}

// The slot of the session that is filled when its import has failed.
constexpr int IMPORT_FAILURE = 103;

double getSecondsSince(std::clock_t start) {
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

// Starts the thread that runs `body` on the filter and deletes it. The session counts as filtering
// before the thread exists, so that a quick end isn't overwritten.
template <typename Filter>
bool start(Filter* filter, DocumentSession::WORKER worker, void (*body)(void*)) {
    std::unique_ptr<Filter> owned(filter);
    DocumentSession& session = *filter->GetDocumentSession();
    const DocumentSession::FILTER_STATUS before = session.GetFilterStatus();
    session.BeginFiltering();
    if (!session.StartWorker(worker, [body, filter] { body(filter); })) {
        session.SetFilterStatus(before);
        return false;
    }
    owned.release();
    return true;
}

}  // namespace

bool startImportFilter(qro_filter::ImportFilter* filter) {
    return start(filter, DocumentSession::IMPORT, doImportFilter);
}

void runImportFilter(qro_filter::ImportFilter* filter) {
    DocumentSession& session = *filter->GetDocumentSession();
    const DocumentSession::WorkerGuard guard(session, DocumentSession::IMPORT);
    session.BeginFiltering();
    doImportFilter(filter);
}

bool startExportFilter(qro_filter::ExportFilter* filter) {
    DocumentSession& session = *filter->GetDocumentSession();
    session.WaitForWorkers(DocumentSession::IMPORT);
    session.WaitForWorkers(DocumentSession::EXPORT);
    if (session.GetData(IMPORT_FAILURE)) {
        delete filter;
        return false;
    }
    return start(filter, DocumentSession::EXPORT, doExportFilter);
}

void rememberImportEnd(DocumentSession& session, int status) {
    session.PutData(IMPORT_FAILURE, status == IFilterListener::SUCCESS ? nullptr : &session);
}

void doImportFilter(void* filter) {
    const std::unique_ptr<qro_filter::ImportFilter> import(
        static_cast<qro_filter::ImportFilter*>(filter));
    const std::clock_t begin = std::clock();
    qro_base::Log(LogPriority::Error, PROFILE_TAG, "Open the document");
    run(*import, IFilterListener::IMPORT);
    qro_base::Log(LogPriority::Error, PROFILE_TAG, "Elapsed Time of Filter == %.3f sec",
                  getSecondsSince(begin));
}

void doExportFilter(void* filter) {
    const std::unique_ptr<qro_filter::ExportFilter> exporter(
        static_cast<qro_filter::ExportFilter*>(filter));
    const std::clock_t begin = std::clock();
    qro_base::Log(LogPriority::Error, PROFILE_TAG, "Save the document");
    if (run(*exporter, IFilterListener::EXPORT))
        exporter->GetDocumentSession()->SetFilePath(exporter->GetFilePath());
    qro_base::Log(LogPriority::Error, PROFILE_TAG, "Elapsed Time of Saving == %.3f sec",
                  getSecondsSince(begin));
}

}  // namespace qro_ctrl

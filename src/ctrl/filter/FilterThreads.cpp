#include "ctrl/filter/FilterThreads.h"

#include <ctime>
#include <exception>
#include <filesystem>
#include <memory>
#include <string>
#include <system_error>
#include <utility>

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
    try {
        return filter.DoFilter();
    } catch (const std::exception& error) {
        qro_base::Log(LogPriority::Error, "QRO-FILTER", "A filter failed: %s", error.what());
        DocumentSession& session = *filter.GetDocumentSession();
        IFilterListener* listener = filter.GetFilterListener();
        if (listener && session.GetFilterStatus() != DocumentSession::FILTER_ENDED)
            listener->OnFilterEnded(session.GetDocumentType(), session.GetDocumentId(), kind,
                                    IFilterListener::BAD_CONTENT);
        return false;
    }
}

// The slot of the session that is filled when its import has failed.
constexpr int IMPORT_FAILURE = 103;

double getSecondsSince(std::clock_t start) {
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

// Starts the thread that runs `body` on the filter and deletes it.
template <typename Filter>
bool start(std::unique_ptr<Filter> filter, DocumentSession::WORKER worker, void (*body)(void*)) {
    DocumentSession& session = *filter->GetDocumentSession();
    if (!session.StartWorker(worker, [body, filter = filter.get()] { body(filter); }))
        return false;
    filter.release();
    return true;
}

// Automatic copies and what is sent to others lie in the storage of the application. The document
// is still the user's own file then, and its fields go on naming that.
bool isOwnCopy(const DocumentSession& session, const std::string& path) {
    const auto isStored = [&](const std::string& file) {
        std::error_code error;
        const std::filesystem::path place =
            std::filesystem::weakly_canonical(file, error)
                .lexically_relative(
                    std::filesystem::weakly_canonical(session.GetStoragePath(), error));
        return !error && !place.empty() && *place.begin() != "..";
    };
    const std::string document = session.GetFilePath();
    return !session.GetStoragePath().empty() && !document.empty() && isStored(path) &&
           !isStored(document);
}

}  // namespace

bool startImportFilter(qro_filter::ImportFilter* filter) {
    return start(std::unique_ptr<qro_filter::ImportFilter>(filter), DocumentSession::IMPORT,
                 doImportFilter);
}

void runImportFilter(qro_filter::ImportFilter* filter) {
    std::unique_ptr<qro_filter::ImportFilter> owned(filter);
    const DocumentSession::WorkerGuard guard(*filter->GetDocumentSession(),
                                             DocumentSession::IMPORT);
    doImportFilter(owned.release());
}

bool startExportFilter(qro_filter::ExportFilter* filter) {
    std::unique_ptr<qro_filter::ExportFilter> owned(filter);
    return !filter->GetDocumentSession()->GetData(IMPORT_FAILURE) &&
           start(std::move(owned), DocumentSession::EXPORT, doExportFilter);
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
    DocumentSession& session = *exporter->GetDocumentSession();
    if (run(*exporter, IFilterListener::EXPORT) && !isOwnCopy(session, exporter->GetFilePath()))
        session.SetFilePath(exporter->GetFilePath());
    qro_base::Log(LogPriority::Error, PROFILE_TAG, "Elapsed Time of Saving == %.3f sec",
                  getSecondsSince(begin));
}

}  // namespace qro_ctrl

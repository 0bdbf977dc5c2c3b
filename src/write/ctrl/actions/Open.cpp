/*
 * Chooses an import filter, registers a new document session and starts the filter, on another
 * thread or within the call. The filter is sought first, so that a file without one leaves no
 * session behind. When the start is refused or throws a standard exception, the filter listener is
 * told, if there is one, and the result is false.
 */
#include "write/ctrl/actions/Open.h"

#include <exception>
#include <memory>
#include <optional>

#include "base/Log.h"
#include "common/Params.h"
#include "ctrl/ModuleDocumentSession.h"
#include "ctrl/NativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "ctrl/filter/FilterThreads.h"
#include "ctrl/filter/IFilterListener.h"
#include "ctrl/filter/IImportFilterFactory.h"
#include "ctrl/filter/ImportFilter.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Document.h"

namespace qro_write_ctrl {

namespace {

using qro_filter::IFilterListener;

// Answers whether the import has begun; it tells its end itself then.
bool beginImport(qro_ctrl::ActionContext& context, qro_ctrl::ModuleDocumentSession& session,
                 std::unique_ptr<qro_filter::ImportFilter> filter,
                 const qro_common::Params& params) {
    // The password and the encoding, parameters 2 and 3, aren't read here; the filter gets the
    // whole list in Init.
    const std::string& storageFolder = *params.GetString(4);
    const bool async = params.IsBool(5);
    // Added before the event is sent, so that the host learns the document's id before the import
    // begins.
    session.AddActionListener(&context.GetNativeInterface());
    session.SetStoragePath(storageFolder);
    qro_ctrl::ActionEvent event(qro_ctrl::EventCode::SESSION_CREATED, context.GetDocumentType(),
                                static_cast<unsigned int>(session.GetDocumentId()));
    qro_ctrl::notifyActionEnded(event, session.GetActionListeners());

    // Done before the filter gets the session, so that the file's content meets the built-in
    // formats.
    InitializeDocument(static_cast<qro_write::Document&>(*session.GetDocument()));
    filter->Init(&session, &params, context.GetFilterListener());
    // Both calls take over the filter. Without a thread the result is true even if reading fails,
    // because beginning is all that it reports.
    if (async)
        return qro_ctrl::startImportFilter(filter.release());
    qro_ctrl::runImportFilter(filter.release());
    return true;
}

}  // namespace

bool Open::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                    qro_ctrl::ActionListeners& /*listeners*/) {
    const std::string& path = *params->GetString(0);
    const int fileType = params->GetInt32(1);
    std::unique_ptr<qro_filter::ImportFilter> filter(
        context.GetImportFilterFactory()->Create(path, fileType));
    if (!filter)
        return false;

    const unsigned int documentId = qro_ctrl::ActionContext::NextDocumentId();
    context.AddDocumentSession(documentId, path, new qro_write::Document);
    qro_ctrl::ModuleDocumentSession& session = *context.GetDocumentSession(documentId);
    // A listener that wants to close the document at once has to wait.
    std::optional<qro_filter::DocumentSession::WorkerGuard> guard;
    try {
        // Only a document that was read may replace a file.
        qro_ctrl::rememberImportEnd(session, IFilterListener::BAD_CONTENT);
        // Made inside the try but declared outside it, so that it still holds while the code after
        // the catch uses the session.
        guard.emplace(session, qro_filter::DocumentSession::IMPORT);
        if (beginImport(context, session, std::move(filter), *params))
            return true;
    } catch (const std::exception& error) {
        qro_base::Log(qro_base::LogPriority::Error, "QRO-ACTION", "No import: %s", error.what());
    }
    // A session that is being closed reports STOPPED, so that the file isn't blamed for an import
    // that was broken off.
    if (IFilterListener* listener = context.GetFilterListener()) {
        listener->OnFilterEnded(
            context.GetDocumentType(), static_cast<int>(documentId), IFilterListener::IMPORT,
            session.IsClosing() ? IFilterListener::STOPPED : IFilterListener::BAD_CONTENT);
    }
    return false;
}

}  // namespace qro_write_ctrl

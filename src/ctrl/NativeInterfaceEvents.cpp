/*
 * Carries the events of actions and filters to the host's notifier, to module facades and to
 * listeners. Ended actions are sorted by getAnswer: the module's facade handles some, and the
 * others go straight to the host with the values that their code calls for. Filters report plain
 * numbers instead, and their starts and ends are wrapped in an ActionEvent for the listeners
 * before the host is told. The notifier may be null; the host then hears nothing, but listeners
 * still learn of filters.
 */
#include "ctrl/NativeInterface.h"

#include "base/environment/CleanUp.h"
#include "ctrl/INativeEventNotifier.h"
#include "ctrl/ModuleDocumentSession.h"
#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "ctrl/filter/FilterThreads.h"

namespace qro_ctrl {

namespace {

// Who answers an event, and which of its values the host gets.
enum class Answer { MODULE, HOST, HOST_FIRST, HOST_BOTH, HOST_FLOATS };

// A code without a case falls to the module, so a new event reaches its facade until it is listed
// here. The answer has to fit the values that the event carries, because OnActionEnded reads them
// by index: HOST_BOTH takes the integers 0 and 1, HOST_FIRST only 0.
Answer getAnswer(unsigned int code) {
    switch (code) {
        case EventCode::DRAWING_ENDED:
        case EventCode::ZOOM_CHANGED:
        case EventCode::PAGE_CHANGED:
        case 13:  // 13 to 16 have no sender, but hosts know them
        case 14:
        case EventCode::SELECTION_CHANGED:
        case EventCode::CONTENT_LAID_OUT:
        case EventCode::SHAPE_IMAGE_DRAWN:
        case EventCode::CHART_IMAGES_STARTED:
        case EventCode::CHART_IMAGES_ENDED:
        case EventCode::PASTE_ENDED:
        case EventCode::HYPERLINK_REMOVED:
        case EventCode::SESSION_CREATED:
        case EventCode::MEMORY_SHORT:
            return Answer::HOST;
        case 15:
        case 16:
        case EventCode::VISIBLE_PAGE_CHANGED:
        case EventCode::FIND_STARTED:
        case EventCode::COPY_ENDED:
        case EventCode::REPLACE_RESULT:
            return Answer::HOST_FIRST;
        case EventCode::LAYOUT_ENDED:
        case EventCode::FIND_RESULT:
        case EventCode::CHART_INSERTED:
        case EventCode::CHART_PASTED:
        case EventCode::UNDO_REDO_ENDED:
        case EventCode::REPLACE_RESULT_COUNT:
            return Answer::HOST_BOTH;
        case EventCode::MOVED_BY:
            return Answer::HOST_FLOATS;
        default:
            return Answer::MODULE;
    }
}

}  // namespace

// Other codes end here without a word to the host.
void NativeInterface::OnActionStarted(ActionEvent& event) {
    if (notifier_ && event.GetCode() == EventCode::LAYOUT_STARTED)
        notifier_->NotifyEvent(EventCode::LAYOUT_STARTED, event.GetDocumentId(), 0, 0);
}

void NativeInterface::OnActionProcessing(ActionEvent& event) {
    if (notifier_ && event.GetCode() == EventCode::LAYOUT_PROGRESS) {
        notifier_->NotifyEvent(EventCode::LAYOUT_PROGRESS, event.GetDocumentId(), event.GetInt32(0),
                               event.GetInt32(1));
    }
}

void NativeInterface::OnActionEnded(ActionEvent& event) {
    // Returns before the switch, so without a notifier the module's facade isn't called either.
    if (!notifier_)
        return;
    const int code = static_cast<int>(event.GetCode());
    const int docId = static_cast<int>(event.GetDocumentId());
    switch (getAnswer(event.GetCode())) {
        case Answer::MODULE:
            NotifyModuleActionEnded(event);
            break;
        case Answer::HOST:
            notifier_->NotifyEvent(code, docId, 0, 0);
            break;
        case Answer::HOST_FIRST:
            notifier_->NotifyEvent(code, docId, event.GetInt32(0), 0);
            break;
        case Answer::HOST_BOTH:
            notifier_->NotifyEvent(code, docId, event.GetInt32(0), event.GetInt32(1));
            break;
        case Answer::HOST_FLOATS:
            notifier_->NotifyEvent(code, docId, *event.GetFloat(0), *event.GetFloat(1));
            break;
    }
}

void NativeInterface::NotifyModuleActionEnded(ActionEvent& event) {
    // An event whose module type has no facade is dropped.
    if (ModuleNativeInterface* facade = GetModuleNativeInterface(event.GetModuleType()))
        facade->OnActionEnded(event, notifier_);
}

// Document ids start at 0, so only negative ones are refused. An import into document 0 with 5
// steps gives the host IMPORT_STARTED, 0, the module type and 5, while the event for the listeners
// carries no step total.
void NativeInterface::OnFilterStarted(int moduleType, int docId, int stepTotal, int kind) {
    if (docId < 0 || (kind != IMPORT && kind != EXPORT))
        return;
    const int code = kind == IMPORT ? EventCode::IMPORT_STARTED : EventCode::EXPORT_STARTED;
    ActionEvent event(code, moduleType, docId);
    NotifyListeners(event);
    if (notifier_)
        notifier_->NotifyEvent(code, docId, moduleType, stepTotal);
}

// Progress goes to the host alone; listeners hear only of the start and the end.
void NativeInterface::OnFiltering(int moduleType, int docId, int step, int kind) {
    if (docId < 0 || (kind != IMPORT && kind != EXPORT) || !notifier_)
        return;
    const int code = kind == IMPORT ? EventCode::IMPORT_PROGRESS : EventCode::EXPORT_PROGRESS;
    notifier_->NotifyEvent(code, docId, moduleType, step);
}

void NativeInterface::OnFilterEnded(int moduleType, int docId, int kind, int status) {
    if (docId < 0 || (kind != IMPORT && kind != EXPORT))
        return;
    // The host waits for it, and the next step may find the memory that this one lacked.
    const qro_base::CleanUp cleanUp;
    const int code = kind == IMPORT ? EventCode::IMPORT_ENDED : EventCode::EXPORT_ENDED;
    ActionEvent event(code, moduleType, docId);
    if (kind == IMPORT) {
        // Counts each import that ends, whatever its status, so failed and stopped ones too.
        ++documentOpenCount_;
        // Only an import's event carries the status; listeners to an export's end find no value in
        // it, though the host gets its status.
        event.AddInt32(&status);
        const ActionContext* context = GetActionContext(moduleType);
        if (ModuleDocumentSession* session = context ? context->GetDocumentSession(docId) : nullptr)
            rememberImportEnd(*session, status);
    }
    // The session has been handed the status by now, before any listener hears of the end.
    NotifyListeners(event);
    // The host knows that it has stopped an import.
    if (notifier_ && !(kind == IMPORT && status == STOPPED))
        notifier_->NotifyEvent(code, docId, moduleType, status);
}

// Uses AcquireUnready because Acquire refuses a session that is still importing, and these events
// come from around an import. The lease lasts until the delivery is over.
void NativeInterface::NotifyListeners(ActionEvent& event) {
    ActionContext* context = GetActionContext(event.GetModuleType());
    if (!context)
        return;
    // An export that comes too late reports its end while the document closes.
    const SessionLease session = context->AcquireUnready(event.GetDocumentId());
    // Without a usable session, the interface's own listeners hear the event instead.
    notifyActionEnded(event, session ? session->GetActionListeners() : listeners_);
}

// The ids in the event are 0 because it is meant for every open document, not for one. Width is
// value 0 and height value 1.
void NativeInterface::OnSizeChanged(int width, int height) {
    ActionEvent event(EventCode::VIEW_SIZE_CHANGED, 0, 0);
    event.AddInt32(&width);
    event.AddInt32(&height);
    for (const auto& [type, context] : contexts_) {
        // Goes through a copy of the map, so the context isn't locked while sessions handle the
        // event. The copied pointer may be stale, which is why the session is looked up again by
        // its id.
        for (const auto& [docId, known] : context->GetDocumentSessions()) {
            // It may have been closed since.
            if (const SessionLease session = context->AcquireUnready(docId))
                session->OnActionEnded(event);
        }
    }
}

}  // namespace qro_ctrl

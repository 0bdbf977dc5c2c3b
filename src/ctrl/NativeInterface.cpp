/*
 * Routes the host's calls to the module that a type number selects. RunAction leases the session,
 * takes a turn if the action needs one, and lets the action handler of that type do the work; Open
 * and Close go to the handler without a lease. Queries either lease the session and read from it,
 * mostly under the layout-tree mutex, or ask the facade of the module. Contexts and facades have
 * to be registered first, and a type without one gets a neutral answer or no action. Exit closes
 * the documents before it deletes what is still registered.
 */
#include "ctrl/NativeInterface.h"

#include <memory>
#include <mutex>

#include "base/environment/CleanUp.h"
#include "base/environment/Environment.h"
#include "common/Document.h"
#include "common/Position.h"
#include "ctrl/IDocumentView.h"
#include "ctrl/INativeEventNotifier.h"
#include "ctrl/ModuleDocumentSession.h"
#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/ActionHandler.h"
#include "ctrl/actions/ActionIds.h"
#include "ctrl/actions/EventCodes.h"
#include "ctrl/actions/ModeManager.h"
#include "fonts/FontManager.h"

namespace qro_ctrl {

// The list starts with this object, so that events without an open session, such as those of Open,
// have a listener too.
NativeInterface::NativeInterface() : listeners_{this} {}

// The context belongs to this object from now on: Exit deletes it unless DeregisterActionContext
// hands it back before. It is tied to this object twice, as action listener and as filter
// listener, and both ties have to be undone together.
void NativeInterface::RegisterActionContext(int type, ActionContext* context) {
    contexts_[type] = context;
    context->AddActionListener(this);
    context->SetFilterListener(this);
}

// Gives the ownership back to the caller, or null when nothing is registered for the type. Open
// documents are not closed here, but they can no longer be reached through this object.
ActionContext* NativeInterface::DeregisterActionContext(int type) {
    const auto node = contexts_.extract(type);
    if (!node)
        return nullptr;
    ActionContext* context = node.mapped();
    context->RemoveActionListener(this);
    context->SetFilterListener(nullptr);
    return context;
}

ActionContext* NativeInterface::GetActionContext(int type) const {
    // A lookup with find adds nothing for an unknown type. The index operator would leave a null
    // entry behind, which Exit would dereference.
    const auto found = contexts_.find(type);
    return found != contexts_.end() ? found->second : nullptr;
}

void NativeInterface::RegisterModuleNativeInterface(int type, ModuleNativeInterface* facade) {
    facades_[type] = facade;
}

// The caller owns the facade again. Unlike a context it was given no listener, so there is nothing
// else to undo.
ModuleNativeInterface* NativeInterface::DeregisterModuleNativeInterface(int type) {
    const auto node = facades_.extract(type);
    return node ? node.mapped() : nullptr;
}

ModuleNativeInterface* NativeInterface::GetModuleNativeInterface(int type) const {
    const auto found = facades_.find(type);
    return found != facades_.end() ? found->second : nullptr;
}

void NativeInterface::Exit() {
    // The workers of open documents use the contexts, and report to the facades.
    for (const auto& [type, context] : contexts_) {
        for (const auto& [docId, session] : context->GetDocumentSessions())
            Close(type, static_cast<int>(docId));
    }
    // The exchange empties the member before the first delete, so a lookup made while a context is
    // being destroyed finds null and not a dangling pointer. It also leaves nothing for a second
    // Exit to delete.
    for (const auto& [type, context] : std::exchange(contexts_, {}))
        delete context;
    for (const auto& [type, facade] : std::exchange(facades_, {}))
        delete facade;
}

// An open document answers with its own list, which its session heads; otherwise the list of this
// object steps in, so the caller always has a list to send to.
ActionListeners& NativeInterface::GetActionListeners(ActionContext& context, int docId) {
    ModuleDocumentSession* session = context.GetDocumentSession(docId);
    return session ? session->GetActionListeners() : listeners_;
}

// False can mean that there is no session, that the turn was refused, or that the handler itself
// answered false; the caller can't tell these apart.
bool NativeInterface::RunAction(int type, unsigned int actionId, int docId,
                                qro_common::Params& params) {
    const SessionLease session = GetSession(type, docId);
    if (!session)
        return false;
    // The context needs no null test: GetSession gives a lease only where it has found one.
    ActionHandler& handler = *GetActionContext(type)->GetActionHandler();
    // Declared after the lease and outside the condition on purpose. The turn then lasts until the
    // handler has returned, and it is released before the lease, while the session that contains
    // the mutex is still kept alive. For an action that takes no turn it stays empty.
    std::unique_lock<TurnMutex> turn;
    if (handler.TakesTurn(actionId)) {
        turn = session->TakeTurn();
        if (!turn)
            return false;
    }
    return handler.handle(actionId, &params, session->GetActionListeners());
}

void NativeInterface::TellMemoryShort(int docId) {
    const qro_base::CleanUp cleanUp;
    if (notifier_)
        notifier_->NotifyEvent(EventCode::MEMORY_SHORT, docId, 0, 0);
}

void NativeInterface::ToggleOverwriteMode() {
    ModeManager::GetInstance().ToggleOverwriteMode();
}

bool NativeInterface::IsOverwriteMode() const {
    return ModeManager::GetInstance().IsOverwriteMode();
}

void NativeInterface::SetInputLanguage(const std::string& languageTag) {
    qro_base::Environment::GetInstance()->SetInputLanguage(languageTag);
}

void NativeInterface::SetInputLanguageCode(unsigned short languageId) {
    qro_base::Environment::GetInstance()->SetInputLanguageCode(languageId);
}

void NativeInterface::Open(int type, const char* path, const char* password, int fileType,
                           const char* textEncoding, const char* storageFolder, bool async) {
    ActionContext* context = GetActionContext(type);
    if (!context)
        return;
    // A std::string must not be built from a null pointer, so a missing argument becomes an empty
    // text.
    const auto copy = [](const char* text) { return std::string(text ? text : ""); };
    try {
        const std::string pathText = copy(path);
        const std::string passwordText = copy(password);
        const std::string encodingText = copy(textEncoding);
        const std::string folderText = copy(storageFolder);
        // The handler reads the params by position, so their order has to match what it expects
        // for OPEN.
        qro_common::Params params =
            packParams(pathText, fileType, passwordText, encodingText, folderText, async);
        context->GetActionHandler()->handle(ActionId::OPEN, &params, listeners_);
    } catch (const std::bad_alloc&) {
        // No document id is known at this point, so -1 stands in for it.
        TellMemoryShort(-1);
    }
}

// Each call that doesn't get an export started is answered with an end event, so a host that waits
// for one isn't left hanging. For example, a null path for document 7 skips Run, leaves started
// false and sends EXPORT_ENDED for 7 with the type and BAD_CONTENT.
void NativeInterface::Save(int type, int docId, const char* path, int format) {
    bool started = false;
    try {
        // The test of the path comes first, because the string may only be built from a pointer
        // that isn't null.
        started = path && Run(type, ActionId::SAVE, docId, std::string(path), format);
    } catch (const std::bad_alloc&) {
        // The end says so.
    }
    const qro_base::CleanUp cleanUp;
    // Not to the listeners: the session would take it for the end of a running filter.
    if (!started && notifier_)
        notifier_->NotifyEvent(EventCode::EXPORT_ENDED, docId, type, BAD_CONTENT);
}

void NativeInterface::Close(int type, int docId) {
    ActionContext* context = GetActionContext(type);
    if (!context)
        return;
    const qro_base::CleanUp cleanUp;
    // No lease: closing waits for them.
    qro_common::Params params = packParams(docId);
    // The session's own list is a member of the session and may not outlive the close, so the
    // handler gets the list of this object.
    context->GetActionHandler()->handle(ActionId::CLOSE, &params, listeners_);
}

bool NativeInterface::Password(int type, int docId, const std::u16string& password, int mode) {
    return Run(type, ActionId::PASSWORD, docId, password, mode);
}

bool NativeInterface::Draw(int type, int docId, qro_renderer::Canvas& canvas, float clipX,
                           float clipY, float clipWidth, float clipHeight, float viewWidth,
                           float viewHeight) {
    // The params carry the address of the canvas, not a copy, so the handler draws on the caller's
    // object.
    return Run(type, ActionId::DRAW, docId, &canvas, clipX, clipY, clipWidth, clipHeight, viewWidth,
               viewHeight);
}

bool NativeInterface::MoveBy(int type, int docId, float dx, float dy) {
    return Run(type, ActionId::MOVE_BY, docId, dx, dy);
}

bool NativeInterface::MoveTo(int type, int docId, float x, float y) {
    return Run(type, ActionId::MOVE_TO, docId, x, y);
}

bool NativeInterface::InformPosition(int type, int docId, float x, float y, bool first, bool second,
                                     bool third) {
    return Run(type, ActionId::INFORM_POSITION, docId, x, y, first, second, third);
}

bool NativeInterface::SelectPosition(int type, int docId) {
    return Run(type, ActionId::SELECT_POSITION, docId);
}

bool NativeInterface::ChangeZoom(int type, int docId, float zoom) {
    return Run(type, ActionId::CHANGE_ZOOM, docId, zoom);
}

// The caller has packed the params already, and the document id must be the first of them: it is
// read from index 0 to find the session.
bool NativeInterface::PasteContents(int type, qro_common::Params& params) {
    return RunAction(type, ActionId::PASTE_CONTENTS, params.GetInt32(0), params);
}

// The lease is empty when the type has no context or the context grants none, so every caller has
// to test it before use.
SessionLease NativeInterface::GetSession(int type, int docId) const {
    ActionContext* context = GetActionContext(type);
    return context ? context->Acquire(docId) : SessionLease();
}

// For calls that must also get through where GetSession may refuse, such as stopping a filter,
// pausing background work or setting display flags.
SessionLease NativeInterface::GetUnreadySession(int type, int docId) const {
    ActionContext* context = GetActionContext(type);
    return context ? context->AcquireUnready(docId) : SessionLease();
}

const char* NativeInterface::GetTitle(int type, int docId) const {
    const SessionLease session = GetSession(type, docId);
    return session ? session->GetDocument()->GetTitle().c_str() : "";
}

void NativeInterface::GetFontNames(int type, int docId, int fontSource,
                                   std::vector<const char*>& names) const {
    const qro_common::FontManager* fonts = qro_common::FontManager::instance;
    if (!fonts)
        return;
    // Source 0 means the fonts of the system; type and document id are ignored then, and no
    // document has to be open. Any other value asks for the fonts of the document, and without a
    // session the list stays as it was.
    if (fontSource == 0) {
        fonts->GetLocaleSystemFontNames(names);
        return;
    }
    if (const SessionLease session = GetSession(type, docId)) {
        const std::lock_guard lock(session->GetLayoutTreeMutex());
        // Only the index counts here: the name to show is looked up in the font manager, not taken
        // from the document's table.
        for (const auto& [index, name] : session->GetDocument()->GetFonts())
            names.push_back(fonts->GetLocaleFontName(index).c_str());
    }
}

// Without a session the answer is 1, an unscaled view, whereas GetFittedZoomAtScreen answers 0
// when the type has no facade.
float NativeInterface::GetZoom(int type, int docId) const {
    const SessionLease session = GetSession(type, docId);
    if (!session)
        return 1;
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    return session->GetDocument()->GetZoom();
}

const qro_common::Position* NativeInterface::GetPosition(int type, int docId) const {
    const SessionLease session = GetSession(type, docId);
    return session ? &session->GetDocumentView()->GetPosition() : nullptr;
}

// This and the next calls up to IsLargeFile take no lease. They pass the bare id or path on, and
// the facade itself has to cope with a document that isn't open.
unsigned int NativeInterface::GetDocumentColor(int type, int docId) const {
    ModuleNativeInterface* facade = GetModuleNativeInterface(type);
    return facade ? facade->GetDocumentColor(docId) : 0;
}

void NativeInterface::SetDocumentViewBackgroundColor(int type, int docId, unsigned int color) {
    if (ModuleNativeInterface* facade = GetModuleNativeInterface(type))
        facade->SetDocumentViewBackgroundColor(docId, color);
}

unsigned int NativeInterface::GetDocumentViewBackgroundColor(int type, int docId) const {
    ModuleNativeInterface* facade = GetModuleNativeInterface(type);
    return facade ? facade->GetDocumentViewBackgroundColor(docId) : 0;
}

float NativeInterface::GetFittedZoomAtScreen(int type, int docId) const {
    ModuleNativeInterface* facade = GetModuleNativeInterface(type);
    return facade ? facade->GetFittedZoomAtScreen(docId) : 0;
}

bool NativeInterface::IsLargeFile(int type, const char* path, int fileType, int level) const {
    ModuleNativeInterface* facade = GetModuleNativeInterface(type);
    return facade && facade->IsLargeFile(path, fileType, level);
}

void NativeInterface::StopBackgroundJob(int type, int docId) {
    if (const SessionLease session = GetUnreadySession(type, docId))
        session->StopBackgroundJob();
}

void NativeInterface::PauseBackgroundJob(int type, int docId) {
    if (const SessionLease session = GetUnreadySession(type, docId))
        session->PauseBackgroundJob();
}

void NativeInterface::ResumeBackgroundJob(int type, int docId) {
    if (const SessionLease session = GetUnreadySession(type, docId))
        session->ResumeBackgroundJob();
}

void NativeInterface::RequestStopFiltering(int type, int docId) {
    if (const SessionLease session = GetUnreadySession(type, docId))
        session->RequestStopFiltering();
}

// The number is a value of Mode, 1 for EDITING or 2 for OUTPUT. The session keeps it in an atomic,
// so the layout-tree mutex isn't needed.
void NativeInterface::SetMode(int type, int docId, int mode) {
    if (const SessionLease session = GetUnreadySession(type, docId))
        session->SetMode(static_cast<ModuleDocumentSession::Mode>(mode));
}

int NativeInterface::GetMode(int type, int docId) const {
    const SessionLease session = GetUnreadySession(type, docId);
    // No mode has the value -1, so it tells the host that there was no session to ask.
    return session ? session->GetMode() : -1;
}

void NativeInterface::UpdateChart(int type, int docId, int chartIndex) {
    if (const SessionLease session = GetSession(type, docId))
        session->UpdateChartImage(chartIndex);
}

bool NativeInterface::CanDocumentBePreviewed(int type, int docId) const {
    const SessionLease session = GetSession(type, docId);
    return session && session->CanDocumentBePreviewed();
}

void NativeInterface::SetDisplaySelection(int type, int docId, bool display) {
    if (const SessionLease session = GetUnreadySession(type, docId)) {
        // The layout-tree mutex is held during the setter, which therefore must neither send an
        // event nor wait for a worker. The same goes for the caret and the comments below.
        const std::lock_guard lock(session->GetLayoutTreeMutex());
        session->SetDisplaySelection(display);
    }
}

void NativeInterface::SetDisplayCaret(int type, int docId, bool display) {
    if (const SessionLease session = GetUnreadySession(type, docId)) {
        const std::lock_guard lock(session->GetLayoutTreeMutex());
        session->SetDisplayCaret(display);
    }
}

void NativeInterface::SetDisplayComment(int type, int docId, bool display) {
    if (const SessionLease session = GetUnreadySession(type, docId)) {
        const std::lock_guard lock(session->GetLayoutTreeMutex());
        session->SetDisplayComment(display);
    }
}

// Counts the history in use, not always the main one. With 5 steps in the main history and one
// change in a fresh preview the answer is 1; once the preview has ended with that change standing,
// it is 6.
int NativeInterface::GetUndoCount(int type, int docId) const {
    const SessionLease session = GetSession(type, docId);
    if (!session)
        return 0;
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    return session->GetUndoManager().GetUndoCount();
}

// The caller owns the list and has to delete it. Null stands both for a missing session and for an
// empty history.
std::vector<std::pair<int, const std::u16string*>>* NativeInterface::GetUndoableActionEditList(
    int type, int docId) const {
    const SessionLease session = GetSession(type, docId);
    if (!session)
        return nullptr;
    // One lock covers the count and the filling, so the history can't change between the two.
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    if (session->GetUndoManager().GetUndoCount() == 0)
        return nullptr;
    // The smart pointer frees the list if filling it throws; only a finished list is released to
    // the caller.
    auto infos = std::make_unique<std::vector<std::pair<int, const std::u16string*>>>();
    session->GetUndoManager().FillUndoableActionEditInfos(*infos);
    return infos.release();
}

template <typename Function>
void NativeInterface::ChangeHistory(int type, int docId, const Function& change) {
    const SessionLease session = GetSession(type, docId);
    if (!session)
        return;
    // The turn comes before the layout-tree mutex, as the lock order of the session demands. It
    // keeps the history from being switched in the middle of an editing command. When the turn is
    // refused, the change isn't made.
    if (const auto turn = session->TakeTurn()) {
        const std::lock_guard lock(session->GetLayoutTreeMutex());
        change(*session);
    }
}

void NativeInterface::SetPreviewUndoMode(int type, int docId) {
    ChangeHistory(type, docId,
                  [](ModuleDocumentSession& session) { session.SetPreviewUndoMode(); });
}

bool NativeInterface::IsPreviewUndoMode(int type, int docId) const {
    const SessionLease session = GetSession(type, docId);
    if (!session)
        return false;
    // Reading takes no turn, only the mutex that guards the pointer to the current history, so the
    // question needn't wait for a whole command to end.
    const std::lock_guard lock(session->GetLayoutTreeMutex());
    return session->IsPreviewUndoMode();
}

void NativeInterface::SetMainUndoMode(int type, int docId, bool keep) {
    ChangeHistory(type, docId,
                  [keep](ModuleDocumentSession& session) { session.SetMainUndoMode(keep); });
}

void NativeInterface::SetUndoMode(int type, int docId, bool preview) {
    ChangeHistory(type, docId,
                  [preview](ModuleDocumentSession& session) { session.SetUndoMode(preview); });
}

}  // namespace qro_ctrl

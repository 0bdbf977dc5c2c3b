/*
 * Starts a document's listener list with the session itself, hands out the turns of its commands,
 * and switches its actions between the main history and the preview one.
 */
#include "ctrl/ModuleDocumentSession.h"

namespace qro_ctrl {

ModuleDocumentSession::ModuleDocumentSession(int id, const std::string& path,
                                             qro_common::Document* document, NativeInterface& owner,
                                             Mode mode)
    : DocumentSession(id, path, document), owner_(owner), mode_(mode), listeners_{this} {}

std::unique_lock<TurnMutex> ModuleDocumentSession::TakeTurn() {
    // An awaited thread must not block here, as commands may be waiting for it; with try_to_lock
    // it gets an empty lock at once.
    return IsAwaited() || TurnMutex::IsAnyHeld() ? std::unique_lock(turnMutex_, std::try_to_lock)
                                                 : std::unique_lock(turnMutex_);
}

void ModuleDocumentSession::SetUndoMode(bool preview) {
    if (preview == IsPreviewUndoMode())
        return;
    undoManager_ = preview ? &previewUndoManager_ : &mainUndoManager_;
    typing_ = false;
    // The steps of the main history fit only the document that includes the previewed changes.
    if (!preview)
        previewUndoManager_.MoveActionEditTo(mainUndoManager_);
}

void ModuleDocumentSession::SetMainUndoMode(bool keep) {
    // Has to come before SetUndoMode, which ends the preview that this condition asks about.
    if (keep && IsPreviewUndoMode() && mainUndoManager_.GetUndoCount() > 0)
        mainUndoManager_.RemoveRedoEdits();
    SetUndoMode(false);
}

}  // namespace qro_ctrl

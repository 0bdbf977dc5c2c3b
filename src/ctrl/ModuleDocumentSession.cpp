#include "ctrl/ModuleDocumentSession.h"

namespace qro_ctrl {

ModuleDocumentSession::ModuleDocumentSession(int id, const std::string& path,
                                             qro_common::Document* document, NativeInterface& owner,
                                             Mode mode)
    : DocumentSession(id, path, document), owner_(owner), mode_(mode), listeners_{this} {}

void ModuleDocumentSession::SetUndoMode(bool preview) {
    UndoManager* target = preview ? &previewUndoManager_ : &mainUndoManager_;
    if (undoManager_ == target)
        return;
    undoManager_ = target;
    // What was undone in a preview is over in both directions.
    if (previewUndoManager_.GetUndoCount() > 0)
        previewUndoManager_.RemoveRedoEdits();
}

void ModuleDocumentSession::SetMainUndoMode(bool keep) {
    if (!IsPreviewUndoMode())
        return;
    if (keep) {
        undoManager_ = &mainUndoManager_;
        if (mainUndoManager_.GetUndoCount() > 0)
            mainUndoManager_.RemoveRedoEdits();
        previewUndoManager_.MoveActionEditTo(mainUndoManager_);
    } else {
        SetUndoMode(false);
    }
}

void ModuleDocumentSession::AdoptLeftPreview() {
    if (!IsPreviewUndoMode())
        previewUndoManager_.MoveActionEditTo(mainUndoManager_);
}

}  // namespace qro_ctrl

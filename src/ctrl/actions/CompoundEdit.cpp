#include "ctrl/actions/CompoundEdit.h"

namespace qro_ctrl {

void CompoundEdit::Undo() {
    for (auto edit = edits_.rbegin(); edit != edits_.rend(); ++edit)
        (*edit)->Undo();
}

void CompoundEdit::Redo() {
    for (const auto& edit : edits_)
        edit->Redo();
}

void CompoundEdit::PreUndo(Callback callback, void* argument) {
    for (auto edit = edits_.rbegin(); edit != edits_.rend(); ++edit)
        callback(edit->get(), argument);
}

void CompoundEdit::PreRedo(Callback callback, void* argument) {
    for (const auto& edit : edits_)
        callback(edit.get(), argument);
}

bool CompoundEdit::Visit(UndoableEditVisitor& visitor) {
    if (!visitor.Visit(*this))
        return false;
    for (const auto& edit : edits_) {
        if (!visitor.Visit(*edit))
            return false;
    }
    return true;
}

}  // namespace qro_ctrl

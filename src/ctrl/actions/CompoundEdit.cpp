#include "ctrl/actions/CompoundEdit.h"

namespace qro_ctrl {

void CompoundEdit::Undo() {
    auto edit = edits_.rbegin();
    try {
        for (; edit != edits_.rend(); ++edit)
            (*edit)->Undo();
    } catch (...) {
        while (edit != edits_.rbegin())
            (*--edit)->Redo();
        throw;
    }
}

void CompoundEdit::Redo() {
    auto edit = edits_.begin();
    try {
        for (; edit != edits_.end(); ++edit)
            (*edit)->Redo();
    } catch (...) {
        while (edit != edits_.begin())
            (*--edit)->Undo();
        throw;
    }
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

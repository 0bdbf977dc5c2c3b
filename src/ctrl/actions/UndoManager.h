#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "ctrl/actions/ActionEdit.h"

namespace qro_ctrl {

// The history of a document. It goes back and forth in steps: a significant action with the
// insignificant ones that follow it. The layout-tree mutex guards it.
class UndoManager : public qro_base::NonCopyable {
public:
    using Callback = UndoableEdit::Callback;

    bool CanUndo() const { return cursor_ > 0; }
    bool CanRedo() const { return cursor_ < edits_.size(); }

    // Takes ownership. What could have been redone is gone.
    void AddEdit(ActionEdit* edit);
    void RemoveRedoEdits();
    // Forgets the whole history, newest first. It comes before anything that the edits refer to
    // goes.
    void Clear();

    // A count of 0 means one step. Counted redoing stops at its last significant action: the
    // insignificant ones behind it are redone by the next call.
    void Undo(size_t count = 0);
    void Redo(size_t count = 0);

    // Show every edit that Undo or Redo would run, in the same order.
    void PreUndo(Callback callback, void* argument) { PreUndo(callback, 0, argument); }
    void PreUndo(Callback callback, size_t count, void* argument);
    void PreRedo(Callback callback, void* argument) { PreRedo(callback, 0, argument); }
    void PreRedo(Callback callback, size_t count, void* argument);

    // The one that would be undone first; null when there is none.
    const ActionEdit* GetLastEdit() const {
        return cursor_ > 0 ? edits_[cursor_ - 1].get() : nullptr;
    }

    // The number of steps that can be undone.
    int GetUndoCount() const;
    // Appends the action id of each of them, newest first, and a name that the caller deletes.
    void FillUndoableActionEditInfos(
        std::vector<std::pair<int, const std::u16string*>>& infos) const;

    // Makes all applied edits one step of the target, and forgets the rest.
    void MoveActionEditTo(UndoManager& target);

    // The action that was undone or redone last, -1 at first.
    int GetLastActionId() const { return lastActionId_; }

private:
    // Where the cursor will stand after an undo or a redo.
    size_t FindUndoTarget(size_t count) const;
    size_t FindRedoTarget(size_t count) const;

    std::vector<std::unique_ptr<ActionEdit>> edits_;
    size_t cursor_ = 0;  // the edits before it are applied
    int lastActionId_ = -1;
};

}  // namespace qro_ctrl

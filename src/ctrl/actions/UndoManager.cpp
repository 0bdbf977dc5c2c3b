#include "ctrl/actions/UndoManager.h"

#include <algorithm>

namespace qro_ctrl {

void UndoManager::AddEdit(ActionEdit* edit) {
    std::unique_ptr<ActionEdit> owned(edit);
    RemoveRedoEdits();
    edits_.push_back(std::move(owned));
    cursor_ = edits_.size();
}

void UndoManager::RemoveRedoEdits() {
    edits_.resize(cursor_);
}

void UndoManager::Clear() {
    while (!edits_.empty())
        edits_.pop_back();
    cursor_ = 0;
}

void UndoManager::Undo(size_t count) {
    const size_t target = FindUndoTarget(count);
    while (cursor_ > target) {
        ActionEdit& edit = *edits_[cursor_ - 1];
        edit.Undo();
        --cursor_;
        lastActionId_ = edit.GetActionId();
    }
}

void UndoManager::Redo(size_t count) {
    const size_t target = FindRedoTarget(count);
    while (cursor_ < target) {
        ActionEdit& edit = *edits_[cursor_];
        edit.Redo();
        lastActionId_ = edit.GetActionId();
        ++cursor_;
    }
}

void UndoManager::PreUndo(Callback callback, size_t count, void* argument) {
    for (size_t index = cursor_, target = FindUndoTarget(count); index > target;)
        edits_[--index]->PreUndo(callback, argument);
}

void UndoManager::PreRedo(Callback callback, size_t count, void* argument) {
    for (size_t index = cursor_, target = FindRedoTarget(count); index < target; ++index)
        edits_[index]->PreRedo(callback, argument);
}

size_t UndoManager::FindUndoTarget(size_t count) const {
    size_t steps = std::max<size_t>(count, 1);
    size_t target = 0;  // everything, when no applied edit is significant
    for (size_t index = cursor_; index > 0 && steps > 0;) {
        if (edits_[--index]->IsSignificant()) {
            target = index;
            --steps;
        }
    }
    return target;
}

size_t UndoManager::FindRedoTarget(size_t count) const {
    if (!CanRedo())
        return cursor_;
    if (count == 0) {
        // Whatever comes first, with the insignificant edits behind it.
        size_t target = cursor_ + 1;
        while (target < edits_.size() && !edits_[target]->IsSignificant())
            ++target;
        return target;
    }
    size_t target = edits_.size();
    for (size_t index = cursor_; index < edits_.size() && count > 0; ++index) {
        if (edits_[index]->IsSignificant()) {
            target = index + 1;
            --count;
        }
    }
    return target;
}

int UndoManager::GetUndoCount() const {
    return static_cast<int>(std::count_if(edits_.begin(), edits_.begin() + cursor_,
                                          [](const auto& edit) { return edit->IsSignificant(); }));
}

void UndoManager::FillUndoableActionEditInfos(
    std::vector<std::pair<int, const std::u16string*>>& infos) const {
    for (size_t index = cursor_; index > 0;) {
        if (edits_[--index]->IsSignificant())
            infos.emplace_back(edits_[index]->GetActionId(), nullptr);
    }
}

void UndoManager::MoveActionEditTo(UndoManager& target) {
    if (&target == this)
        return;
    RemoveRedoEdits();
    bool first = true;
    for (auto& edit : edits_) {
        edit->SetSignificant(first);
        first = false;
        target.AddEdit(edit.release());
    }
    edits_.clear();
    cursor_ = 0;
}

}  // namespace qro_ctrl

#pragma once

#include <memory>
#include <vector>

#include "ctrl/actions/UndoableEdit.h"

namespace qro_ctrl {

// Edits that belong together, in the order in which they were made.
class CompoundEdit : public UndoableEdit {
public:
    // Takes ownership.
    void AddEdit(UndoableEdit* edit) { edits_.push_back(std::unique_ptr<UndoableEdit>(edit)); }
    int GetEditCount() const { return static_cast<int>(edits_.size()); }
    // Null where there is none.
    UndoableEdit* GetEdit(int index) const {
        return index >= 0 && index < GetEditCount() ? edits_[index].get() : nullptr;
    }

    // All or nothing: when a member fails, the others go back to where they were.
    void Undo() override;
    void Redo() override;
    bool IsSignificant() override { return significant_; }
    void SetSignificant(bool significant) { significant_ = significant; }
    int GetId() override { return 0; }
    void PreUndo(Callback callback, void* argument) override;
    void PreRedo(Callback callback, void* argument) override;
    // Shows the compound itself, then its members.
    bool Visit(UndoableEditVisitor& visitor) override;

private:
    std::vector<std::unique_ptr<UndoableEdit>> edits_;
    bool significant_ = true;
};

}  // namespace qro_ctrl

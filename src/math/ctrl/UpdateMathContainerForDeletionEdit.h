#pragma once

#include "ctrl/actions/UndoableEdit.h"
#include "math/ctrl/MathUtils.h"

namespace qro_math_ctrl {

// Containers of an equation that shrank because characters in them were about to be removed. It is
// recorded before the removal, so that its undo finds them back in their place.
class UpdateMathContainerForDeletionEdit : public qro_ctrl::UndoableEdit {
public:
    static constexpr int ID = 101;

    // The root must outlive the edit; the last argument is what the deletion's update has answered.
    UpdateMathContainerForDeletionEdit(qro_text::CompositeNode& root, int position, int length,
                                       int containerCount)
        : root_(root), position_(position), length_(length), containerCount_(containerCount) {}

    void Undo() override {
        MathUtils::UpdateMathContainerForInsertion(root_, position_, length_, containerCount_);
    }
    void Redo() override { MathUtils::UpdateMathContainerForDeletion(root_, position_, length_); }
    bool IsSignificant() override { return false; }
    int GetId() override { return ID; }

private:
    qro_text::CompositeNode& root_;
    const int position_;
    const int length_;
    const int containerCount_;
};

}  // namespace qro_math_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Where a shape is put within its margins or on its page.
enum class ShapeAlignment : int {
    LEFT = 0,
    CENTER = 1,
    RIGHT = 2,
    TOP = 3,
    MIDDLE = 4,
    BOTTOM = 5
};

// Put the selected shapes elsewhere. An alignment that doesn't exist means the left.

// Between the margins, once in each direction, with text on both sides.
class PositionShapeWithTextWrapping : public EditAction<int, int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int horizontal, int vertical) override;
};

// In one direction: between the margins (1), nowhere (2), or on the page.
class AlignShape : public EditAction<int, int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int alignment, int relativeTo) override;
};

// Accepts the command and leaves the shapes where they are.
class DistributeShape : public EditAction<int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int kind) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Moves the border at the right of the selected cell as far as its grip was dragged. The column
// beside it makes room.
class ResizeTableColumnWidth : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

// The same for the border below it. The rows there move.
class ResizeTableRowHeight : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// The columns of a part of the body, which becomes a section of its own where it is none.
// Arguments: a ColumnsType, whether a line stands between the columns, the extent, and whether the
// text behind a new section goes on in a new column.
class ChangeColumnProperties final : public EditAction<int, bool, int, bool> {
public:
    enum Extent : int {
        SECTION = 0,
        FROM_HERE_ON = 1,
        SELECTED_TEXT = 2,
        SELECTED_SECTIONS = 3,
        DOCUMENT = 4
    };

    using EditAction::EditAction;

    bool Edit(EditScope& scope, int columns, bool separator, int extent, bool newColumn) override;
};

}  // namespace qro_write_ctrl

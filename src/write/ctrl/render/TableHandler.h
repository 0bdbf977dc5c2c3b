#pragma once

#include "common/graphics/Rect.h"

namespace qro_write_ctrl {

// A grip on a table that the user drags. Places are twips of the page flow.
struct TableHandler {
    enum Type : int {
        NONE = 0,
        // These resize the table.
        TOP_LEFT = 1,
        TOP = 2,
        TOP_RIGHT = 3,
        LEFT = 4,
        RIGHT = 5,
        BOTTOM_LEFT = 6,
        BOTTOM = 7,
        BOTTOM_RIGHT = 8,

        MOVE = 9,  // the whole table
        ROW_BORDER = 11,
        COLUMN_BORDER = 12,
        CELL_SELECTION = 13  // extends the selected cells
    };

    bool IsAtLeft() const { return type == TOP_LEFT || type == LEFT || type == BOTTOM_LEFT; }
    bool IsAtRight() const { return type == TOP_RIGHT || type == RIGHT || type == BOTTOM_RIGHT; }
    bool IsAtTop() const { return type == TOP_LEFT || type == TOP || type == TOP_RIGHT; }
    bool IsAtBottom() const {
        return type == BOTTOM_LEFT || type == BOTTOM || type == BOTTOM_RIGHT || type == ROW_BORDER;
    }

    Type type = NONE;
    bool enabled = true;      // can be touched
    bool screenFixed = true;  // keeps its width and height, which are those at 100 %, at every zoom
    qro_graphics::Rect bounds;
    qro_graphics::Rect pressedBounds;  // when it was touched
    qro_graphics::Rect target;         // the part of the table or the cell, as the drag leaves it
    qro_graphics::Rect limit;  // where it may be dragged, for those that may not go everywhere
    float hitMargin = 0;       // around it, at 100 %
};

}  // namespace qro_write_ctrl

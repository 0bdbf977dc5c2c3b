#pragma once

#include <map>
#include <vector>

#include "write/model/Forward.h"

namespace qro_text {
class BorderLine;
}

namespace qro_write_ctrl {

class CellLayout;

// The margins and borders of a cell, as resolved. Lines belong to the document's pool and are null
// where there is none; the widths are what they take.
struct CellLayoutInfo {
    enum Merge : int { MERGE_NONE = 0, MERGE_CONTINUE = 1, MERGE_RESTART = 2 };

    float leftMargin = 0;
    float topMargin = 0;
    float rightMargin = 0;
    float bottomMargin = 0;
    float leftBorder = 0;
    float topBorder = 0;
    float rightBorder = 0;
    float bottomBorder = 0;
    const qro_text::BorderLine* leftLine = nullptr;
    const qro_text::BorderLine* topLine = nullptr;
    const qro_text::BorderLine* rightLine = nullptr;
    const qro_text::BorderLine* bottomLine = nullptr;
    const qro_text::BorderLine* diagonalLine1 = nullptr;
    const qro_text::BorderLine* diagonalLine2 = nullptr;
    int vMerge = MERGE_NONE;
    int verticalAlignment = 0;
};

// What a table knows about a row before it lays the row out.
struct RowLayoutInfo {
    float tableLeftBorder = 0;
    float tableTopBorder = 0;
    float tableRightBorder = 0;
    float tableBottomBorder = 0;
    float insideVBorder = 0;
    float insideHBorder = 0;
    // The greatest of the row's cells.
    float maxTopMargin = 0;
    float maxBottomMargin = 0;
    float maxTopBorder = 0;
    float maxBottomBorder = 0;
    // Of the outermost cells as they are seen; 0 for separated borders.
    float firstCellLeftBorder = 0;
    float lastCellRightBorder = 0;
    // Without the cells that continue one of the row above.
    std::map<const qro_write::CellNode*, CellLayoutInfo> cells;
};

// A table that is being laid out. Nested tables have their own.
struct TableLayoutState {
    qro_write::TableNode& node;
    // Merged cells that wait for their last row, and those whose last row is the current one.
    std::vector<CellLayout*> pendingMergedCells;
    std::vector<CellLayout*> finishedMergedCells;
};

}  // namespace qro_write_ctrl

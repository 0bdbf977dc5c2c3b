#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class EditScope;

// Tab goes from cell to cell, row by row. A cell that goes on with the one above it is passed over:
// its text isn't shown.

// Null behind the last cell and before the first one.
const qro_write::CellNode* findNextCell(const qro_write::CellNode& cell,
                                        const qro_write::Document& document);
const qro_write::CellNode* findPreviousCell(const qro_write::CellNode& cell,
                                            const qro_write::Document& document);

// Adds a row like the last one, with an empty paragraph in each cell, and answers where its first
// cell starts that can be written into; -1 when it can't.
int appendRow(EditScope& scope, qro_write::TableNode& table);

}  // namespace qro_write_ctrl

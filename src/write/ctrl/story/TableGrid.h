#pragma once

#include "common/Storage.h"
#include "write/model/Forward.h"

namespace qro_text {
class Node;
}

namespace qro_write_ctrl {

// Answer what the cells of a table cover.

// How a cell is merged with those above and below it: a CellFormat::MERGE. What closes a row is
// merged with nothing.
int GetVmerge(const qro_text::Node& cell,
              const qro_common::Storage<qro_write::CellFormat>& formats);

// The cell with which the vertical merge of a cell starts, or the cell itself. Null for a merge
// that starts nowhere, as some files have it.
qro_write::CellNode* GetRestartCellNode(qro_write::CellNode& cell,
                                        const qro_write::Document& document);

}  // namespace qro_write_ctrl

#pragma once

#include <memory>

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_write_ctrl {

class WriteSelection;

// A table of the selected cells, and of those between them in the columns that they span. Null when
// no cells are selected.
std::unique_ptr<ClipContents> copyCells(const qro_write::Document& document,
                                        const WriteSelection& selection);

}  // namespace qro_write_ctrl

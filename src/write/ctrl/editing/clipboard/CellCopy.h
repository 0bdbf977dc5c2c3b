#pragma once

#include <memory>

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class WriteSelection;

// A table of the selected cells, and of those between them in the columns that they span. Null when
// no cells are selected.
std::unique_ptr<ClipContents> copyCells(const qro_write::Document& document,
                                        const WriteSelection& selection);
// The same for text that covers some of the cells of a row. Null for any other text.
std::unique_ptr<ClipContents> copyCells(const qro_write::Document& document,
                                        const qro_write::Story& story, int start, int end);

// In the first copied row, what goes on with a cell that isn't copied stands for it.
void beginMerges(const qro_write::Document& document, const qro_text::CompositeNode& row);

}  // namespace qro_write_ctrl

#pragma once

#include "write/model/Forward.h"

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class Range;
class WriteDocumentSession;
class WriteSelection;

// The innermost cell around a position; null outside of tables.
qro_write::CellNode* findCell(const qro_text::CompositeNode& root, int position);
// The same, and at the mark that ends a row its last cell.
qro_write::CellNode* findCellOrLast(const qro_text::CompositeNode& root, int position);
// The cell that a range covers, which may begin with a table of its own. Else the innermost one
// around the start.
qro_write::CellNode* findCell(const qro_text::CompositeNode& root, const Range& range);
// A range over the whole cell.
Range getCellRange(int storyId, const qro_write::CellNode& cell);
// The first selected cell whose text is shown: others may be covered by the one above them. Null
// when no cell is selected.
const qro_write::CellNode* findFirstShownCell(const WriteSelection& selection,
                                              const qro_write::Document& document);

// Selects the cells of a table between two of them, as far as the two reach across and down. The
// session remembers the first as the one where the selection began. False for cells of different
// tables.
bool SelectCells(WriteDocumentSession& session, qro_write::CellNode& first,
                 qro_write::CellNode& second);

}  // namespace qro_write_ctrl

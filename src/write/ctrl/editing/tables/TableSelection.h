#pragma once

#include <vector>

#include "write/ctrl/editing/tables/TableMatrix.h"

namespace qro_text {
class Node;
}

namespace qro_write_ctrl {

class EditScope;
class WriteDocumentSession;
class WriteSelection;

// Whether the selection lies in a table and in no second story.
bool isTableSelected(const WriteDocumentSession& session);
// False for text that reaches from one cell into another, or out of its table.
bool isInOneCell(WriteDocumentSession& session);
// The table that the selection lies in, with the selected cells marked. There has to be one.
TableMatrix readSelectedTable(WriteDocumentSession& session);

void selectWholeTable(WriteSelection& selection, int storyId, const qro_text::Node& table);
// Selects cells of the story that is being edited, and tells the host later.
void selectCells(EditScope& scope, const std::vector<qro_write::CellNode*>& cells);
// The same for a caret.
void selectCaret(EditScope& scope, int offset);

}  // namespace qro_write_ctrl

#pragma once

namespace qro_write_ctrl {

class WriteDocumentSession;

// Whether a command makes sense for the selected cells, before the host offers it. The caller holds
// the layout-tree mutex.

bool canMergeCells(WriteDocumentSession& session);
bool canSplitCells(WriteDocumentSession& session);
// Whether the table stays below a number of columns when as many are inserted as are selected.
bool canInsertColumns(WriteDocumentSession& session, int maximum);

}  // namespace qro_write_ctrl

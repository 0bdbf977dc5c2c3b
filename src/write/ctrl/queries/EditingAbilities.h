#pragma once

#include <vector>

namespace qro_write_ctrl {

class WriteDocumentSession;

// Whether a command makes sense at the selection, before the host offers it. The caller holds the
// layout-tree mutex.

// A paragraph of the body takes a drop cap if it begins with a letter, or follows one.
bool canApplyDropCap(WriteDocumentSession& session);

// What a change of the text columns may extend to, in the order in which it is offered.
enum class ColumnExtent : int {
    THIS_SECTION = 0,
    FROM_HERE_ON = 1,
    SELECTED_TEXT = 2,
    SELECTED_SECTIONS = 3,
    DOCUMENT = 4
};
std::vector<ColumnExtent> getColumnExtents(WriteDocumentSession& session);

bool canGroupShapes(WriteDocumentSession& session);
bool canUngroupShapes(WriteDocumentSession& session);

// What a group holds at any depth, as flags; 0 for a shape that is no group.
enum GroupContent : int { OTHER_SHAPE = 1, PICTURE = 2, CHART = 4, TEXT_BOX = 8 };
int getGroupContent(WriteDocumentSession& session, int shapeId);

bool canInsertTextBox(WriteDocumentSession& session);
bool canInsertTable(WriteDocumentSession& session);
// Whether the table stays below a number of rows when as many are inserted as are selected.
bool canInsertRows(WriteDocumentSession& session, int maximum);

}  // namespace qro_write_ctrl

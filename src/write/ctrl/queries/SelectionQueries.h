#pragma once

#include <optional>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_write {
class Story;
}

namespace qro_write_ctrl {

class WriteDocumentSession;
class WriteSelection;

// What the host asks of the selection, and sets there without a command. As for all questions, the
// caller holds the layout-tree mutex.

bool hasSelection(WriteDocumentSession& session);
int getSelectionType(WriteDocumentSession& session);
bool isShapeSelected(WriteDocumentSession& session, int shapeId);

// The story of the focus range; null without one.
qro_write::Story* getFocusStory(WriteDocumentSession& session);
// The node type of its root, and its length; the body's without a focus range.
int getStoryType(WriteDocumentSession& session);
int getStoryLength(WriteDocumentSession& session);
bool isCaretInBody(WriteDocumentSession& session);
bool isCaretInNote(WriteDocumentSession& session);
// Whether the focus range lies in one table.
bool isCaretInTable(WriteDocumentSession& session);

// Where the host shall edit: the focus range, or for tables and cells a caret at their start, where
// text is shown.
std::optional<Range> getRange(const WriteSelection& selection, const qro_write::Document& document);
// Moves the edges of the focus range, within its story; without one, selects text of the body.
// Cells and tables give way to text, but stay selected when the host only sets what it was told.
bool setRange(WriteDocumentSession& session, int start, int end);
// Puts the caret behind the first selected shape, for text that is typed now.
bool changeRangeForInputOnShape(WriteDocumentSession& session);

}  // namespace qro_write_ctrl

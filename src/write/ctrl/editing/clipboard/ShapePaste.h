#pragma once

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_write_ctrl {

class EditScope;
class Range;
class WriteDocumentSession;

// Whether text is pasted in the place of what the selected shape says.
bool goesIntoShape(const ClipContents& clip, const WriteDocumentSession& session);
// Gives the shape a text first, if it has none. The caret ends up behind what was pasted.
bool pasteIntoShape(EditScope& scope, const ClipContents& clip);

// Anchors copies of floating shapes in the paragraph where a range begins, and selects them. A copy
// of a single shape comes to lie beside the one that is selected.
bool pasteFloatingShapes(EditScope& scope, const ClipContents& clip, const Range& range);

}  // namespace qro_write_ctrl

#pragma once

#include <vector>

#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// What is selected before and after a change of shapes. A shape is named by its anchor, the node
// that stands for it in the text: it tells the story, and stays the same while formats, places and
// the order of shapes change. To insert and remove shapes, see ShapeAnchoring.h.

// The range that selects a shape: its anchor's character, with the shape's id and drawing.
Range getShapeRange(const qro_write::Document& document, const qro_write::ShapeNode& anchor);
// The shape that an anchor stands for; null when its drawing hasn't got it.
qro_drawing::Shape* getAnchoredShape(const qro_write::Document& document,
                                     const qro_write::ShapeNode& anchor);

// The anchors of the selected shapes, each once, in the order in which they were selected. Empty
// unless shapes are selected. Shapes that are gone are left out.
std::vector<qro_write::ShapeNode*> getSelectedAnchors(const WriteDocumentSession& session);

// These two clear what was selected, with the caches and flags that belong to it. An action that
// edits calls them before it ends; others hold the layout-tree mutex. What the host hears of it is
// up to the action (EditScope::NotifyLater).

// Selects these shapes and nothing else. The last one gets the focus. Without any, nothing changes.
void selectShapes(WriteDocumentSession& session, const std::vector<qro_write::ShapeNode*>& anchors);
// Puts the caret into a text. In the text of a shape, that shape is being edited from now on.
void putCaret(WriteDocumentSession& session, int storyId, int offset);

}  // namespace qro_write_ctrl

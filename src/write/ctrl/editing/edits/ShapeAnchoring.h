#pragma once

#include <memory>

#include "drawing/model/Shape.h"
#include "write/model/Forward.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Shapes come into a text and leave it with their anchors, and so they are undone: the unit of an
// insertion takes the shape out again, and RemoveNodes over an anchor takes its shape along, with
// the text in it. A shape in a group stays when an anchor that names it goes; whoever groups shapes
// moves them first (see ShapeGroupEdit).

// Puts an anchor in front of the character at an offset, in the look of its place. It also joins the
// story's list of anchors, and the shape, if its drawing has it already, learns of its place. Null when the story doesn't take it there; nothing has changed then.
qro_write::ShapeNode* insertAnchor(WriteDocumentSession& session, int storyId, int offset,
                                   int shapeId, const qro_write::ShapePosition& position,
                                   qro_ctrl::CompoundEdit* edit);

// The same for a new shape with an id, which goes into the drawing of the story.
qro_write::ShapeNode* insertShape(WriteDocumentSession& session, int storyId, int offset,
                                  std::unique_ptr<qro_drawing::Shape> shape,
                                  const qro_write::ShapePosition& position,
                                  qro_ctrl::CompoundEdit* edit);

// Gives an anchored shape a text of its own, which holds an empty paragraph, without recording it.
// Answers the id of the text.
int addTextBox(WriteDocumentSession& session, qro_drawing::Shape& shape,
               qro_write::ShapeNode& anchor);

// To call when shapes with text have got other anchors: their notes and comments count in the order
// of the text.
void sortNotesAndComments(const qro_write::Document& document);

}  // namespace qro_write_ctrl

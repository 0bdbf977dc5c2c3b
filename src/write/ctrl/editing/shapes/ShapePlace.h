#pragma once

#include "write/model/Forward.h"
#include "write/model/formats/ShapePosition.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Where a new shape comes into the text.
struct ShapePlace {
    int storyId;
    int offset;  // of the character that the anchor comes in front of
    qro_write::ShapePosition position;
};

// At what is selected. Shapes in line with the text go behind it; others are anchored where its
// paragraph begins, at the height of its line, or beside the floating shape that is selected.
ShapePlace findPlaceAtSelection(WriteDocumentSession& session, const qro_drawing::Shape& shape,
                                const qro_write::ShapePosition& position);

// A floating shape that stands still where it was drawn: the offsets of the position count from the
// corner of the view. It is anchored in the paragraph at a point of the page flow, in twips.
ShapePlace findPlaceAtPoint(WriteDocumentSession& session, float x, float y,
                            const qro_write::ShapePosition& position);

// A copy that lies on its original would hide it.
void moveBeside(const qro_write::ShapePosition& original, qro_write::ShapePosition& copy);
void moveAside(qro_write::ShapePosition& position);

}  // namespace qro_write_ctrl

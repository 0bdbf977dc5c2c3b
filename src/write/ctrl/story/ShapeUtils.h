#pragma once

#include <vector>

#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

class WriteSelection;

// Whether the shape, or one in the group, has text of its own or shows that of a linked box.
bool HasTextbox(const qro_drawing::Shape* shape);

// Whether a shape may get a text of its own. Groups show that of their shapes, and what is saved as
// a picture or a chart would lose it.
bool canHaveText(const qro_drawing::Shape& shape);

// Whether shapes in the story may have text. Other programs can't open comments with text boxes,
// and lose what groups in text boxes say.
bool canHaveTextBoxes(const qro_write::Story& story);

// Whether the shape shows an object that a field of the story embeds. It can't leave that field.
bool showsEmbeddedObject(const qro_write::Story& story, const qro_drawing::Shape& shape);

// What a selection of shapes holds, without those that are gone.
std::vector<qro_drawing::Shape*> GetSelectedShapes(const qro_write::Document& document,
                                                   const WriteSelection& selection);

// The shape, perhaps one in a group, whose text a story is; null for any other story.
qro_drawing::Shape* findShapeOfText(const qro_write::Document& document,
                                    const qro_write::Story& story);

// Whether an edge of the shape is drawn in three dimensions.
bool IsBevel(const qro_write::Document& document, const qro_drawing::Shape* shape);

}  // namespace qro_write_ctrl

/*
 * Fits a new shape to the place it goes to, then anchors it in a story. Fitting reads the laid-out
 * lines and resizes just the shape object, so it runs before insertion changes the text. Insertion
 * checks that the story takes this type, gives the shape away to insertShape, and then selects its
 * anchor or, for a text box, puts the caret into the box's own story. The changes are collected in
 * the edit of the scope, and the host is told through it too.
 */
#include "write/ctrl/editing/shapes/ShapeInsertion.h"

#include <algorithm>
#include <utility>

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "write/ctrl/editing/edits/DocumentViewportEdit.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/layout/query/LineWidth.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_drawing::ShapeValue;

namespace {

// CUSTOM stands for whatever isn't an AutoShape, so canHold judges such a shape like a drawn one
// and fitIntoText leaves its size alone.
ShapeValue::ShapeType getType(Shape& shape) {
    const qro_drawing::AutoShape* single = shape.AsAutoShape();
    return single ? single->GetShapeType() : ShapeValue::CUSTOM;
}

// That of the text of a shape; 0 for other texts.
float findBoxWidth(const qro_write::Document& document, const qro_write::Story& story) {
    const Shape* box = findShapeOfText(document, story);
    if (!box)
        return 0;
    // The width left for text: a box 3000 wide with insets of 144 on both sides gives 2712. A
    // negative format index means that there are no insets to take off.
    float width = box->GetBounds().width;
    if (box->GetTextFormatIndex() >= 0) {
        const qro_drawing::TextFormat& format =
            *document.GetDrawingGroupContainer().GetFormatManager().GetTextFormats().Get(
                box->GetTextFormatIndex());
        width -= format.GetInsets().left + format.GetInsets().right;
    }
    return width;
}

// Other programs can't open files whose comments hold drawn shapes.
bool canHold(const qro_write::Story& story, ShapeValue::ShapeType type) {
    // These two go into any story, comments included.
    if (type == ShapeValue::PICTURE_FRAME || type == ShapeValue::HOST_CONTROL)
        return true;
    return type == ShapeValue::TEXT_BOX ? canHaveTextBoxes(story)
                                        : story.GetType() != qro_text::NODE_COMMENT_STORY;
}

}  // namespace

void fitIntoText(WriteDocumentSession& session, const ShapePlace& place, Shape& shape) {
    const ShapeValue::ShapeType type = getType(shape);
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::Story* story = document.GetStory(place.storyId);
    if (!story || (type != ShapeValue::PICTURE_FRAME && type != ShapeValue::HOST_CONTROL))
        return;
    // An empty column that fits itself to its text has hardly any width; nobody would see a picture
    // as small as that.
    constexpr float NARROWEST = 200;
    const qro_drawing::ShapeBounds& bounds = shape.GetBounds();
    float width = findBoxWidth(document, *story);
    // In a cell the line replaces the width of the box, even if the table stands in a text box.
    // There a shape can shrink but not grow: on a line of 2000, one of 3000 becomes 2000 and one
    // of 1500 stays. Straight in a box it takes the full width, larger or smaller.
    if (GetNode(*story, qro_text::NODE_CELL, place.offset, true)) {
        const float line = findLineWidth(session, place.storyId, place.offset);
        // 0 means that no width is imposed, so the shape keeps its size.
        width = line < NARROWEST ? 0 : std::min(line, bounds.width);
    }
    // Height follows in proportion: 4000 by 2000 at a width of 3000 becomes 3000 by 1500. A shape
    // without width is skipped, as the division needs one.
    if (width > 0 && bounds.width > 0)
        shape.SetSize(width, bounds.height * width / bounds.width);
}

qro_write::ShapeNode* insertNewShape(EditScope& scope, std::unique_ptr<Shape> shape,
                                     const ShapePlace& place) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Story* story = session.GetDocument()->GetStory(place.storyId);
    if (!story || !canHold(*story, getType(*shape)))
        return nullptr;
    const qro_drawing::ShapeBounds& bounds = shape->GetBounds();
    // These copy the size, so fitting has to be done by now. Where the shape stands comes from the
    // position in the place.
    shape->SetClientBounds(new qro_write::WriteShapeBounds({0, 0, bounds.width, bounds.height}));

    // The pointer is empty after the move below; this reference is used again only once an anchor
    // has come back.
    Shape& inserted = *shape;
    qro_write::ShapeNode* anchor = insertShape(session, place.storyId, place.offset,
                                               std::move(shape), place.position, &scope.GetEdit());
    if (!anchor)
        return nullptr;
    const WriteDocumentView& view = *session.GetDocumentView();
    scope.GetEdit().AddEdit(new DocumentViewportEdit(
        session, {static_cast<float>(view.GetTwipX()), static_cast<float>(view.GetTwipY())}));
    int selectedStory = place.storyId;
    // A text box is ready for typing: the caret goes to the start of the story that addTextBox
    // returns, and the host hears of that story instead of the one with the anchor.
    if (getType(inserted) == ShapeValue::TEXT_BOX) {
        selectedStory = addTextBox(session, inserted, *anchor);
        putCaret(session, selectedStory, 0);
    } else {
        selectShapes(session, {anchor});
        // The anchor takes up one character, hence the end at offset + 1.
        session.GetFormatContext().MoveChoice(place.storyId, place.offset, place.offset + 1);
    }
    scope.NotifyLater(qro_ctrl::EventCode::SHAPE_INSERTED, selectedStory, inserted.GetShapeId());
    return anchor;
}

}  // namespace qro_write_ctrl

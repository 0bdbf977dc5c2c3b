#include "write/ctrl/editing/shapes/ShapeInsertion.h"

#include <utility>

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "write/ctrl/editing/edits/DocumentViewportEdit.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_drawing::ShapeValue;

namespace {

ShapeValue::ShapeType getType(Shape& shape) {
    const qro_drawing::AutoShape* single = shape.AsAutoShape();
    return single ? single->GetShapeType() : ShapeValue::CUSTOM;
}

// Fits a picture or chart to the text of the shape that it goes into.
void fitIntoTextBox(const qro_write::Document& document, int storyId, Shape& shape) {
    const ShapeValue::ShapeType type = getType(shape);
    const qro_write::Story* story = document.GetStory(storyId);
    const Shape* box = story ? findShapeOfText(document, *story) : nullptr;
    if (!box || (type != ShapeValue::PICTURE_FRAME && type != ShapeValue::HOST_CONTROL))
        return;
    float width = box->GetBounds().width;
    if (box->GetTextFormatIndex() >= 0) {
        const qro_drawing::TextFormat& format =
            *document.GetDrawingGroupContainer().GetFormatManager().GetTextFormats().Get(
                box->GetTextFormatIndex());
        width -= format.GetInsets().left + format.GetInsets().right;
    }
    const qro_drawing::ShapeBounds& bounds = shape.GetBounds();
    if (width > 0 && bounds.width > 0)
        shape.SetSize(width, bounds.height * width / bounds.width);
}

}  // namespace

qro_write::ShapeNode* insertNewShape(EditScope& scope, std::unique_ptr<Shape> shape,
                                     const ShapePlace& place) {
    WriteDocumentSession& session = scope.GetSession();
    fitIntoTextBox(*session.GetDocument(), place.storyId, *shape);
    const qro_drawing::ShapeBounds& bounds = shape->GetBounds();
    shape->SetClientBounds(new qro_write::WriteShapeBounds({0, 0, bounds.width, bounds.height}));

    Shape& inserted = *shape;
    qro_write::ShapeNode* anchor = insertShape(session, place.storyId, place.offset,
                                               std::move(shape), place.position, &scope.GetEdit());
    if (!anchor)
        return nullptr;
    const WriteDocumentView& view = *session.GetDocumentView();
    scope.GetEdit().AddEdit(new DocumentViewportEdit(
        session, {static_cast<float>(view.GetTwipX()), static_cast<float>(view.GetTwipY())}));
    int selectedStory = place.storyId;
    if (getType(inserted) == ShapeValue::TEXT_BOX) {
        selectedStory = addTextBox(session, inserted, *anchor);
        putCaret(session, selectedStory, 0);
    } else {
        selectShapes(session, {anchor});
    }
    scope.NotifyLater(qro_ctrl::EventCode::SHAPE_INSERTED, selectedStory, inserted.GetShapeId());
    return anchor;
}

}  // namespace qro_write_ctrl

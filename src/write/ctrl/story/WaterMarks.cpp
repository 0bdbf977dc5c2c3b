/*
 * Goes through the anchors of a story in their order, looks up the shape of each by its id, and
 * stops at the first that is marked as a watermark.
 */
#include "write/ctrl/story/WaterMarks.h"

#include "drawing/model/Shape.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::DrawingGroupContainer;

qro_write::ShapeNode* findWaterMark(const qro_write::Document& document, int storyId) {
    const qro_write::Story* story = document.GetStory(storyId);
    if (!story)
        return nullptr;
    // Ids are looked up in the drawing of headers and footers whatever the story is, so callers
    // should pass one of these.
    const qro_write::DrawingContainer& drawing =
        *document.GetDrawingGroupContainer().GetDrawingContainer(
            DrawingGroupContainer::HEADER_FOOTER);
    for (qro_write::ShapeNode* anchor : story->GetShapeNodeList()) {
        const qro_drawing::Shape* shape = drawing.FindShape(anchor->GetShapeId());
        if (shape && shape->GetWatermark())
            return anchor;
    }
    return nullptr;
}

}  // namespace qro_write_ctrl

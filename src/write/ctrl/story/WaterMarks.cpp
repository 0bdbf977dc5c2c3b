#include "write/ctrl/story/WaterMarks.h"

#include "drawing/model/Shape.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::DrawingGroupContainer;

qro_write::ShapeNode* findWaterMark(const qro_write::Document& document, int storyId) {
    const qro_write::Story* story = document.GetStory(storyId);
    const qro_text::ParagraphNode* paragraph = story ? GetParagraphNode(*story, 0) : nullptr;
    if (!paragraph)
        return nullptr;
    const qro_write::DrawingContainer& drawing =
        *document.GetDrawingGroupContainer().GetDrawingContainer(
            DrawingGroupContainer::HEADER_FOOTER);
    for (int index = 0; index < paragraph->GetChildCount(); ++index) {
        qro_text::Node* child = paragraph->GetChildNode(index);
        if (child->GetNodeType() != qro_text::NODE_SHAPE)
            continue;
        auto* anchor = static_cast<qro_write::ShapeNode*>(child);
        const qro_drawing::Shape* shape = drawing.FindShape(anchor->GetShapeId());
        if (shape && shape->GetWatermark())
            return anchor;
    }
    return nullptr;
}

}  // namespace qro_write_ctrl

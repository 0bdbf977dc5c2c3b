/*
 * Answers questions about the shapes of a document: which ones have or can have text, which are
 * selected, and which one belongs to a text box story. Groups are searched down to their single
 * shapes. Text and shape are tied together from both sides: a text box knows the id of its story,
 * and the root of such a story knows its anchor node, whose shape id leads to the shape in the
 * drawing container.
 */
#include "write/ctrl/story/ShapeUtils.h"

#include <algorithm>

#include "common/OleData.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

namespace {

// Goes depth first and gives the single shape whose text box has the story, not the group around
// it; null if there is none.
qro_drawing::Shape* findOwner(qro_drawing::Shape& shape, int storyId) {
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index) {
            if (qro_drawing::Shape* owner = findOwner(*group->GetChild(index), storyId))
                return owner;
        }
        return nullptr;
    }
    const auto* box = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    return box && box->GetStoryId() == storyId ? &shape : nullptr;
}

}  // namespace

bool HasTextbox(const qro_drawing::Shape* shape) {
    if (!shape)
        return false;
    if (const qro_drawing::GroupShape* group = shape->AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index) {
            if (HasTextbox(group->GetChild(index)))
                return true;
        }
        return false;
    }
    // A box further on in a chain counts even without a text box of its own, as its text is kept
    // by the first box.
    return shape->GetClientTextbox() || shape->GetPreviousLinkedTextBox() >= 0 ||
           shape->GetNextLinkedTextBox() >= 0;
}

bool canHaveText(const qro_drawing::Shape& shape) {
    const qro_drawing::AutoShape* single = shape.AsAutoShape();
    // Being an auto shape isn't enough, since picture frames and host controls can be such shapes,
    // too. An image index of 0 already means an image, so only negative ones pass.
    return single && single->GetShapeType() != qro_drawing::ShapeValue::PICTURE_FRAME &&
           single->GetShapeType() != qro_drawing::ShapeValue::HOST_CONTROL &&
           single->GetImageFormatIndex() < 0;
}

bool canHaveTextBoxes(const qro_write::Story& story) {
    // This relies on the order of the node type constants: whatever is numbered up to NODE_FOOTER
    // passes, so a new constant below that would, too.
    return story.GetType() <= qro_text::NODE_FOOTER;
}

bool showsEmbeddedObject(const qro_write::Story& story, const qro_drawing::Shape& shape) {
    return std::ranges::any_of(
        story.GetFieldManager().GetAllFields(), [&shape](const qro_write::Field* field) {
            const auto* object =
                static_cast<const qro_common::OleData*>(field->GetData(qro_write::Field::EMBED));
            // Fields without data of an embedded object give null and are passed over.
            return object && object->GetShapeId() == shape.GetShapeId();
        });
}

std::vector<qro_drawing::Shape*> GetSelectedShapes(const qro_write::Document& document,
                                                   const WriteSelection& selection) {
    std::vector<int> ids;
    for (const auto& range : selection.GetSelectedShapes())
        ids.push_back(range->shapeId);
    const Range* focus = selection.GetFocusRange();
    const WriteSelection::Ranges* ranges = focus ? selection.GetRanges(focus->storyId) : nullptr;
    // Shapes that are selected as such come first. Only without them are the text ranges of the
    // focused story searched for anchors, and without a focus the result stays empty.
    if (ids.empty() && ranges) {
        for (const auto& range : *ranges) {
            if (const qro_write::ShapeNode* anchor = GetShapeNode(document, *range, false))
                ids.push_back(anchor->GetShapeId());
        }
    }
    std::vector<qro_drawing::Shape*> shapes;
    for (int id : ids) {
        // An id that finds no shape is skipped, so the result can be shorter than the list of ids,
        // and its indexes need not match.
        if (qro_drawing::Shape* shape = document.GetDrawingGroupContainer().FindShape(id))
            shapes.push_back(shape);
    }
    return shapes;
}

qro_drawing::Shape* findShapeOfText(const qro_write::Document& document,
                                    const qro_write::Story& story) {
    // The cast of the root node below holds only for stories of this type.
    if (story.GetType() != qro_text::NODE_TEXTBOX)
        return nullptr;
    const auto* anchor =
        static_cast<const qro_text::TextBoxNode*>(story.GetRootNode())->GetShapeNode();
    qro_drawing::Shape* shape =
        anchor ? document.GetDrawingGroupContainer().FindShape(anchor->GetShapeId()) : nullptr;
    // The anchor may hold a group with several text boxes. If these belong to stories 4 and 5,
    // asking for story 5 gives the second box and not the group.
    return shape ? findOwner(*shape, story.GetId()) : nullptr;
}

bool IsBevel(const qro_write::Document& document, const qro_drawing::Shape* shape) {
    if (!shape || shape->GetSp3dFormatIndex() < 0)
        return false;
    const qro_common::Sp3dFormat* format =
        document.GetDrawingGroupContainer().GetFormatManager().GetSp3dFormats().Get(
            shape->GetSp3dFormatIndex());
    // A bevel on one side is enough, and a format that isn't found counts as none.
    return format && (format->GetTopBevelStyle() != qro_common::Sp3DValue::BEVEL_NONE ||
                      format->GetBottomBevelStyle() != qro_common::Sp3DValue::BEVEL_NONE);
}

}  // namespace qro_write_ctrl

/*
 * Puts an anchored shape into a paragraph as a node, and hands over from the anchor to that node.
 * The shape's bounds then refer to the node's position, and the text box stories of the shape, or
 * of the shapes in a group at any depth, learn their owner story and node.
 */
#include "write/filter/story/ShapeAnchor.h"

#include "drawing/model/GroupShape.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_drawing::Shape;
using qro_write::ShapeNode;
using qro_write::Story;

namespace {

// The texts of the shape, and of those in a group, belong to where it stands.
void LinkTextBoxStories(const qro_write::Document& document, const Shape& shape, ShapeNode& node,
                        Story& story) {
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            LinkTextBoxStories(document, *group->GetChild(index), node, story);
        return;
    }
    const auto* textBox = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    Story* text = textBox ? document.GetStory(textBox->GetStoryId()) : nullptr;
    // The root is cast to a TextBoxNode below, which holds for stories of this type.
    if (!text || text->GetType() != qro_text::NODE_TEXTBOX)
        return;
    text->SetOwnerStory(&story);
    static_cast<qro_text::TextBoxNode*>(text->GetRootNode())->SetShapeNode(&node);
}

}  // namespace

ShapeNode& ShapeAnchor::Append(const qro_write::Document& document, Story& story,
                               qro_text::ParagraphNode& paragraph, int runFormat) {
    // A shape must have been taken before. The reference is made now because Release clears
    // shape_, while the shape's texts are still to be linked.
    const Shape& shape = *shape_;
    ShapeNode& node = *qro_write::NodeUtils::AppendShapeNode(paragraph, nullptr, runFormat,
                                                             shape.GetShapeId(), &position);
    // The bounds pointed at the anchor's position, which goes away with the anchor.
    Release(&node.GetShapePosition());
    story.AddShapeNode(node, true);
    LinkTextBoxStories(document, shape, node, story);
    return node;
}

}  // namespace qro_write_filter

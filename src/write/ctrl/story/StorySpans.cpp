/*
 * Looks up nodes by offset or by exact range, finds the drawing that holds a story's shapes, and
 * links the text of shapes to its anchor. Lookups by place in a story or document end in those
 * that take a root node, with offsets counted from that root. The drawing is found by climbing
 * from a story to its owners, and SetTextboxParentNode sets the owner that this climb follows for
 * a text box.
 */
#include "write/ctrl/story/StorySpans.h"

#include <algorithm>

#include "drawing/model/GroupShape.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::DrawingGroupContainer;
using qro_write::ShapeNode;
using qro_write::Story;

namespace {

// -1 for a story that is anchored in another one.
int getOwnDrawingContainerIndex(const CompositeNode& root) {
    switch (root.GetNodeType()) {
        case qro_text::NODE_BODY:
            return DrawingGroupContainer::BODY;
        case qro_text::NODE_HEADER:
        case qro_text::NODE_FOOTER:
            return DrawingGroupContainer::HEADER_FOOTER;
        default:
            return -1;
    }
}

bool isInline(const ShapeNode& node) {
    return node.GetShapePosition().GetWrapType() == qro_write::ShapePositionValue::INLINE;
}

}  // namespace

void MakeNodeChangeListener(const qro_write::Document& document, const Story& story,
                            qro_text::NodeChangeListeners& listeners) {
    // A manager with nothing in it is left out, so a list made before the first bookmark or
    // comment has to be made again to include it.
    qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager();
    if (bookmarks && bookmarks->GetBookmarkCount() > 0)
        listeners.push_back(bookmarks);
    if (document.GetCommentManager().GetCommentCount() > 0)
        listeners.push_back(&document.GetCommentManager());
}

bool CheckEOR(const CompositeNode& node, int offset) {
    // With a size of 5, offset 4 is still inside the node and 5 is not.
    return offset >= static_cast<int>(node.GetSize());
}

Node* GetNode(const CompositeNode& root, int type, int offset, bool outermost) {
    return root.GetChildNode(offset, type, outermost);
}

Node* GetNode(const Story& story, int type, int offset, bool outermost) {
    return GetNode(*story.GetRootNode(), type, offset, outermost);
}

ShapeNode* GetShapeNode(const CompositeNode& root, int offset) {
    return static_cast<ShapeNode*>(GetNode(root, qro_text::NODE_SHAPE, offset, true));
}

ShapeNode* GetShapeNode(const Story& story, int offset) {
    return GetShapeNode(*story.GetRootNode(), offset);
}

qro_text::ParagraphNode* GetParagraphNode(const CompositeNode& root, int offset) {
    return static_cast<qro_text::ParagraphNode*>(
        GetNode(root, qro_text::NODE_PARAGRAPH, offset, true));
}

qro_text::ParagraphNode* GetParagraphNode(const Story& story, int offset) {
    return GetParagraphNode(*story.GetRootNode(), offset);
}

Node* GetNode(int type, const Range& range, const CompositeNode& root) {
    // Goes down one child per level, to the one at the low end of the range. The first match on
    // the way is the outermost; the root itself is not compared.
    const CompositeNode* parent = &root;
    int start = 0;  // of the parent
    for (;;) {
        // Children count their start from the parent. For a range from 12 to 15 and a parent at
        // 10, the child at 2 is sought, and if it starts there, `start` becomes 12.
        Node* child = parent->GetChildNode(parent->GetChildIndex(range.GetLow() - start));
        if (!child)
            return nullptr;
        start += child->GetStart();
        // Both ends have to fit: a node from 12 to 20 is no match for 12 to 15, but the search
        // goes on inside it.
        if (child->GetNodeType() == type && start == range.GetLow() &&
            start + static_cast<int>(child->GetSize()) == range.GetHigh())
            return child;
        // A leaf has nothing to search, and the cast below needs a composite node.
        if (child->IsLeaf())
            return nullptr;
        parent = static_cast<const CompositeNode*>(child);
    }
}

Node* GetNode(int type, const Range& range, const Story& story) {
    return GetNode(type, range, *story.GetRootNode());
}

Node* GetNode(int type, const Range& range, const qro_write::Document& document) {
    const Story* story = document.GetStory(range.storyId);
    return story ? GetNode(type, range, *story) : nullptr;
}

ShapeNode* GetShapeNode(const qro_write::Document& document, const Range& range, bool byId) {
    const Story* story = document.GetStory(range.storyId);
    if (!story)
        return nullptr;
    // With the id, the offsets of the range play no part and only its story counts.
    return byId ? story->FindShapeNode(range.shapeId) : GetShapeNode(*story, range.GetLow());
}

int GetDrawingContainerIndex(const Story* story) {
    // A text box in a header has no index of its own, so its owner is asked next and gives
    // HEADER_FOOTER. A null story, or a chain of owners without an answer, falls back to BODY.
    for (; story; story = story->GetOwnerStory()) {
        const int index = getOwnDrawingContainerIndex(*story->GetRootNode());
        if (index >= 0)
            return index;
    }
    return DrawingGroupContainer::BODY;
}

int GetDrawingContainerIndex(const std::vector<CompositeNode*>& roots) {
    // Runs backwards, from the innermost root outwards, to match the climb over the owners above.
    for (auto root = roots.rbegin(); root != roots.rend(); ++root) {
        const int index = getOwnDrawingContainerIndex(**root);
        if (index >= 0)
            return index;
    }
    return DrawingGroupContainer::BODY;
}

qro_write::DrawingContainer* GetDrawingContainer(const qro_write::Document& document, int storyId) {
    return document.GetDrawingGroupContainer().GetDrawingContainer(
        GetDrawingContainerIndex(document.GetStory(storyId)));
}

qro_write::DrawingContainer* GetDrawingContainer(const qro_write::Document& document,
                                                 const WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    return focus ? GetDrawingContainer(document, focus->storyId) : nullptr;
}

bool ZIndexComparator(const ShapeNode* a, const ShapeNode* b) {
    // Two inline anchors count as equal whatever their z-orders are. That keeps the order strict,
    // as sorting needs it.
    if (isInline(*a) || isInline(*b))
        return isInline(*a) && !isInline(*b);
    return a->GetShapePosition().GetZOrder() < b->GetShapePosition().GetZOrder();
}

void SetTextboxParentNode(const qro_drawing::Shape& shape, ShapeNode& node,
                          const qro_write::Document& document) {
    // The shapes in a group, at any depth, get the node that was passed in for the whole group.
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            SetTextboxParentNode(*group->GetChild(index), node, document);
        return;
    }
    const auto* textBox = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    Story* text =
        textBox && textBox->GetStoryId() >= 0 ? document.GetStory(textBox->GetStoryId()) : nullptr;
    // The type has to be checked before the root is cast to a TextBoxNode below.
    if (!text || text->GetType() != qro_text::NODE_TEXTBOX)
        return;
    // The owner is looked up by the root above the anchor, so the node must already hang in its
    // story when this is called.
    text->SetOwnerStory(document.GetStory(*qro_text::NodeUtils::GetRootNode(node)));
    static_cast<qro_text::TextBoxNode*>(text->GetRootNode())->SetShapeNode(&node);
}

}  // namespace qro_write_ctrl

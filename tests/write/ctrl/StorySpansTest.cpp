/*
 * Checks the functions that lead from a position, a range, a story or a selection to the node,
 * shape or drawing container that belongs to it. Each test builds its own document and compares
 * the result with the nodes the builder returned, mostly by address. Later tests cover the order
 * in which shapes are stacked and the link from the text of a grouped shape back to the node that
 * anchors the group.
 */
#include "write/ctrl/story/StorySpans.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "support/DocumentBuilder.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"

using namespace qro_write_ctrl;
using qro_write::NodeUtils;
using qro_write::ShapeNode;
using qro_write::ShapePosition;
using qro_write::Story;

namespace {

class StorySpansTest : public testing::Test {
protected:
    // The story id of -1 stands for the body. Without a shape id the range is found by its
    // positions alone.
    Range MakeRange(int start, int end, int shapeId = -1) const {
        return Range(-1, start, end, Range::FORWARD, Range::FORWARD, shapeId, 0);
    }

    qro_write::Document document_;
    test_support::DocumentBuilder builder_{document_};
    const Story& body_ = *document_.GetMainStory();
};

TEST_F(StorySpansTest, FindsNodesByPlaceAndByExtent) {
    builder_.AddParagraph(u"before");
    qro_write::TableNode& table = builder_.BeginTable();
    builder_.BeginRow();
    qro_write::CellNode& cell = builder_.AddCell(u"cell");
    builder_.EndRow();
    builder_.EndTable();
    qro_text::ParagraphNode& paragraph = builder_.BeginParagraph();
    builder_.AddText(u"x");
    const qro_drawing::AutoShape& shape = builder_.AddShape(100, 100);
    builder_.EndParagraph();

    const int start = NodeUtils::GetAbsStart(table);
    const int cellEnd = start + static_cast<int>(cell.GetSize());
    // The range may be given backwards, but it has to match the node exactly. The cell goes from 7
    // to 12, so 7 to 11 finds nothing, and neither does a range that is far too large.
    EXPECT_EQ(GetNode(qro_text::NODE_CELL, MakeRange(cellEnd, start), document_), &cell);
    EXPECT_EQ(GetNode(qro_text::NODE_CELL, MakeRange(start, cellEnd - 1), document_), nullptr);
    EXPECT_EQ(GetNode(qro_text::NODE_TABLE,
                      MakeRange(start, start + static_cast<int>(table.GetSize())), document_),
              &table);
    EXPECT_EQ(GetNode(qro_text::NODE_CELL, MakeRange(-1, 9999), document_), nullptr);
    EXPECT_EQ(GetNode(body_, qro_text::NODE_TABLE, start, false), &table);

    // The paragraph starts with x, so the shape is one position behind its start.
    const int place = NodeUtils::GetAbsStart(paragraph) + 1;
    ShapeNode* node = GetShapeNode(body_, place);
    ASSERT_NE(node, nullptr);
    EXPECT_EQ(node->GetShapeId(), shape.GetShapeId());
    EXPECT_EQ(GetShapeNode(body_, place - 1), nullptr);
    EXPECT_EQ(GetParagraphNode(body_, place), &paragraph);
    // The search by id that follows uses the range 0 to 0, which is nowhere near the shape, so
    // only the id can lead to the node. The search after it has no id and has to go by position.
    document_.GetMainStory()->AddShapeNode(*node, true);
    EXPECT_EQ(GetShapeNode(document_, MakeRange(0, 0, shape.GetShapeId()), true), node);
    EXPECT_EQ(GetShapeNode(document_, MakeRange(place + 1, place), false), node);

    const int size = static_cast<int>(body_.GetRootNode()->GetSize());
    // Only the position behind the last character counts as the end; the last character itself
    // doesn't.
    EXPECT_FALSE(CheckEOR(*body_.GetRootNode(), size - 1));
    EXPECT_TRUE(CheckEOR(*body_.GetRootNode(), size));
}

TEST_F(StorySpansTest, FindsTheDrawingOfAStory) {
    Story& header = builder_.AddStory(qro_text::NODE_HEADER, u"header");
    Story& outer = builder_.AddStory(qro_text::NODE_TEXTBOX, u"outer");
    Story& inner = builder_.AddStory(qro_text::NODE_TEXTBOX, u"inner");
    Story& note = builder_.AddStory(qro_text::NODE_FOOTNOTE_STORY, u"note");
    // The inner text box reaches the header only through the outer one, so the search has to
    // follow the owners over more than one step.
    outer.SetOwnerStory(&header);
    inner.SetOwnerStory(&outer);
    for (const Story* story : {&header, &outer, &inner})
        EXPECT_EQ(GetDrawingContainer(document_, story->GetId())->GetIndex(), 1);
    EXPECT_EQ(GetDrawingContainer(document_, note.GetId())->GetIndex(), 0);
    EXPECT_EQ(GetDrawingContainer(document_, -1)->GetIndex(), 0);
    EXPECT_EQ(GetDrawingContainer(document_, 9999)->GetIndex(), 0);
    EXPECT_EQ(
        GetDrawingContainerIndex({body_.GetRootNode(), header.GetRootNode(), inner.GetRootNode()}),
        1);
    EXPECT_EQ(GetDrawingContainerIndex(std::vector<qro_text::CompositeNode*>()), 0);

    WriteSelection selection;
    // A selection without ranges gives null, whereas an unknown story id gives the container with
    // index 0. Callers that pass a selection have to expect both.
    EXPECT_EQ(GetDrawingContainer(document_, selection), nullptr);
    auto* range = new Range;
    range->storyId = inner.GetId();
    selection.AddRange(range, true);
    EXPECT_EQ(GetDrawingContainer(document_, selection)->GetIndex(), 1);
}

TEST_F(StorySpansTest, OrdersShapesAsTheyAreStacked) {
    std::vector<ShapeNode> nodes;
    // Shapes with -1 get no wrap type and come first, although -7 is the smaller number. The
    // others follow by rising order: -7, 3, 5.
    for (const int z : {5, -1, 3, -1, -7}) {
        ShapePosition position;
        position.SetZOrder(z);
        if (z != -1)
            position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
        nodes.emplace_back(0, static_cast<int>(nodes.size()), &position);
    }
    std::vector<const ShapeNode*> ordered;
    // Pointers are taken only once all nodes are in place, because a growing vector moves its
    // elements.
    for (const ShapeNode& node : nodes)
        ordered.push_back(&node);
    // The two shapes with -1 compare as equal, so the sort has to be stable for nodes 1 and 3 to
    // keep their order.
    std::stable_sort(ordered.begin(), ordered.end(), ZIndexComparator);
    EXPECT_EQ(ordered, (std::vector<const ShapeNode*>{&nodes[1], &nodes[3], &nodes[4], &nodes[2],
                                                      &nodes[0]}));
}

TEST_F(StorySpansTest, TellsTheTextOfAGroupItsAnchor) {
    Story& text = builder_.AddStory(qro_text::NODE_TEXTBOX, u"text");
    builder_.BeginParagraph();
    builder_.AddShape(100, 100);
    builder_.EndParagraph();
    qro_drawing::GroupShape group;
    group.AddChild(new qro_drawing::AutoShape);
    auto* member = new qro_drawing::AutoShape;
    member->SetClientTextbox(new qro_write::WriteTextBox(text.GetId()));
    group.AddChild(member);
    ShapeNode& node = *GetShapeNode(body_, 0);
    // The first member of the group has no text box, so the walk has to pass over it and still
    // reach the second. The text then belongs to the body, and its root points to the anchoring
    // node.
    SetTextboxParentNode(group, node, document_);
    EXPECT_EQ(text.GetOwnerStory(), &body_);
    EXPECT_EQ(static_cast<qro_text::TextBoxNode*>(text.GetRootNode())->GetShapeNode(), &node);
}

}  // namespace

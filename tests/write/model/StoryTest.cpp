/*
 * Builds a header story of one paragraph with shapes, a field and a bookmark, then looks into its
 * list of shapes and into a clone of it. Shapes, field marks and text share one run of positions:
 * the text is at 0 to 3, the first shape at 4, the field from 5 to 12, the second shape at 13 and
 * the paragraph break at 14. The numbers in the tests rest on this layout, so a change to the
 * constructor moves them.
 */
#include <gtest/gtest.h>

#include "support/StoryNodes.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write;
using test_support::MakeParagraph;

namespace {

using ShapeNodes = std::vector<ShapeNode*>;

// "text" and then a shape, a field around "result", and another shape.
class StoryTest : public testing::Test {
protected:
    StoryTest() {
        auto* paragraph = MakeParagraph(u"text", false);
        story_->GetRootNode()->Append(paragraph, nullptr);
        first_ = AppendShape(*paragraph, 100);
        auto* begin = new BeginFieldNode(0, field_);
        auto* end = new EndFieldNode(0, field_);
        qro_write::NodeUtils::AppendBeginFieldNode(*paragraph, *begin, nullptr);
        qro_write::NodeUtils::AppendTextNode(*paragraph, u"result", nullptr, 0);
        qro_write::NodeUtils::AppendEndFieldNode(*paragraph, *end, nullptr);
        // The nodes know their field from their making, but the field has to be told of its nodes,
        // since these can't exist before it.
        field_->SetBeginNode(begin);
        field_->SetEndNode(end);
        story_->GetFieldManager().Add(field_);
        second_ = AppendShape(*paragraph, 200);
        qro_write::NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, 0);
        // The shapes are added out of order and one of them twice, so UpdateShapeNodeList has both
        // sorting and duplicates to deal with.
        for (ShapeNode* node : {second_, first_, second_})
            story_->AddShapeNode(*node, false);

        auto* bookmark = new Bookmark(u"mark");
        // The range runs from 2 to 8, from inside "text" over the first shape into the field, so
        // its ends lie in different nodes.
        qro_write::NodeUtils::MakeNodeRange(*story_->GetRootNode(), 2, 8, bookmark->GetRange());
        bookmark->SetLastColumn(3);
        story_->ConfirmBookmarkManager().AddBookmark(bookmark);
    }

    static ShapeNode* AppendShape(qro_text::ParagraphNode& paragraph, int id) {
        return qro_write::NodeUtils::AppendShapeNode(paragraph, nullptr, 0, id, nullptr);
    }

    std::unique_ptr<Story> story_ = std::make_unique<Story>(4, qro_text::NODE_HEADER);
    Field* field_ = new Field(64);
    ShapeNode* first_;
    ShapeNode* second_;
};

TEST_F(StoryTest, ListsShapesInTextOrder) {
    story_->UpdateShapeNodeList();
    EXPECT_EQ(story_->GetShapeNodeList(), (ShapeNodes{first_, second_}));
    EXPECT_EQ(*story_->FindShapeNodes(4, 1), ShapeNodes{first_});
    // The arguments are a start and a length: 14 positions from 0 reach the second shape at 13,
    // while 8 from 5 end at 12, just before it. Where there is no shape the answer is null, not an
    // empty list.
    EXPECT_EQ(*story_->FindShapeNodes(0, 14), (ShapeNodes{first_, second_}));
    EXPECT_EQ(story_->FindShapeNodes(4, 0), nullptr);
    EXPECT_EQ(story_->FindShapeNodes(5, 8), nullptr);
    EXPECT_EQ(story_->FindShapeNode(200), second_);
    EXPECT_EQ(story_->FindShapeNode(300), nullptr);
    story_->ClearShapeNodes({first_});
    // The shape is already out of the list, and clearing it once more changes nothing.
    story_->ClearShapeNode(*first_);
    EXPECT_EQ(story_->GetShapeNodeList(), ShapeNodes{second_});
}

TEST_F(StoryTest, CopiesStandOnTheirOwn) {
    story_->SetCopiedInstance(true);
    const std::unique_ptr<Story> copy(story_->Clone());
    // The original is gone before the first question, so the clone is asked by position, id and
    // name instead of through the fixture's node pointers.
    story_.reset();

    EXPECT_EQ(copy->GetId(), 4);
    EXPECT_EQ(copy->GetType(), qro_text::NODE_HEADER);
    EXPECT_TRUE(copy->GetCopiedInstance());
    const Field* field = copy->GetFieldManager().FindInnerField(7);
    ASSERT_TRUE(field);
    // The begin node has to point to the clone's field, not to the one it was copied from.
    EXPECT_EQ(static_cast<BeginFieldNode*>(field->GetBeginNode())->GetField(), field);
    EXPECT_EQ(field->GetBeginPos(), 5);
    EXPECT_EQ(field->GetEndPos(), 12);
    EXPECT_EQ(field->GetSeparatorNode(), nullptr);
    EXPECT_EQ(copy->FindShapeNode(200)->GetStart(), 13);
    const Bookmark* bookmark = copy->GetBookmarkManager()->Find(u"mark");
    EXPECT_EQ(bookmark->GetRange().GetStart(), 2);
    EXPECT_EQ(bookmark->GetRange().GetEnd(), 8);
    EXPECT_EQ(bookmark->GetLastColumn(), 3);
}

TEST(StoryTypesTest, EveryTypeHasItsRoot) {
    // The loop counts on the story types being consecutive numbers from NODE_BODY to
    // NODE_ENDNOTE_STORY.
    for (int type = qro_text::NODE_BODY; type <= qro_text::NODE_ENDNOTE_STORY; ++type)
        EXPECT_EQ(Story(0, type).GetType(), type);
    EXPECT_EQ(Story::CreateRootNode(7), nullptr);
}

}  // namespace

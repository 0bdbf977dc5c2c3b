#include "write/ctrl/editing/clipboard/ClipContents.h"

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/NodeIterator.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Story.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write_ctrl;
using qro_write::NodeUtils;
using qro_write::Note;
using qro_write::Story;

namespace {

// A footnote, a shape with text and a field, each behind a letter.
std::unique_ptr<ClipContents> makeClip() {
    auto clip = std::make_unique<ClipContents>(ClipContents::TEXT, false);
    auto* paragraph = NodeUtils::CreateParagraphNode(u"a", false, 0, -1);
    auto* note = new Note(7, Note::FOOTNOTE);
    note->SetNoteRefNode(NodeUtils::AppendFootnoteRefNode(*paragraph, nullptr, 0, note, false));
    NodeUtils::AppendTextNode(*paragraph, u"b", nullptr, 0);
    clip->GetShapeNodes().push_back(NodeUtils::AppendShapeNode(*paragraph, nullptr, 0, 3, nullptr));
    NodeUtils::AppendTextNode(*paragraph, u"c", nullptr, 0);
    auto field = std::make_unique<qro_write::Field>();
    auto* begin = new qro_write::BeginFieldNode(0, field.get());
    auto* end = new qro_write::EndFieldNode(0, field.get());
    NodeUtils::AppendBeginFieldNode(*paragraph, *begin, nullptr);
    NodeUtils::AppendEndFieldNode(*paragraph, *end, nullptr);
    field->SetBeginNode(begin);
    field->SetEndNode(end);
    auto content = std::make_unique<qro_text::ContentNode>(1, -1);
    content->AppendChildNode(paragraph);
    clip->SetContent(std::move(content));
    clip->GetFields().push_back(std::move(field));
    EXPECT_TRUE(clip->PutFootnote(note, new Story(7, qro_text::NODE_FOOTNOTE_STORY)));
    auto* shape = new qro_drawing::AutoShape;
    shape->SetShapeId(3);
    EXPECT_TRUE(clip->PutShape(3, shape));
    EXPECT_TRUE(clip->PutTextboxStory(3, new Story(8, qro_text::NODE_TEXTBOX)));
    return clip;
}

TEST(ClipContentsTest, APartBorrowsWhatItHolds) {
    const std::unique_ptr<ClipContents> clip = makeClip();
    const auto getPart = [&](int start, int end) {
        return clip->Subclip(Range(0, start, end, Range::FORWARD, Range::FORWARD, -1, -1));
    };
    {
        const auto part = getPart(1, 4);
        EXPECT_EQ(part->GetContent()->GetSize(), 3u);
        ASSERT_EQ(part->GetFootnotes().size(), 1u);
        EXPECT_EQ(part->GetFootnotes()[0].record->GetPos(), 0);
        EXPECT_EQ(part->GetFootnotes()[0].story.get(), clip->GetFootnotes()[0].story.get());
        ASSERT_EQ(part->GetShapeNodes().size(), 1u);
        EXPECT_EQ(NodeUtils::GetAbsStart(*part->GetShapeNodes()[0]), 2);
        EXPECT_EQ(part->GetShape(3), clip->GetShape(3));
        EXPECT_EQ(part->GetTextboxStory(3), clip->GetTextboxStory(3));
        EXPECT_TRUE(part->GetFields().empty());
        EXPECT_FALSE(part->HasFloatingDrawings());
    }
    const auto part = getPart(4, 7);
    ASSERT_EQ(part->GetFields().size(), 1u);
    EXPECT_EQ(part->GetFields()[0]->GetBeginPos(), 1);
    EXPECT_EQ(part->GetFields()[0]->GetEndPos(), 2);
    EXPECT_EQ(part->GetShape(3), nullptr);
    EXPECT_TRUE(part->GetFootnotes().empty());
    EXPECT_EQ(clip->GetShape(3)->GetShapeId(), 3);
}

TEST(ClipContentsTest, WhatIsThereStays) {
    const std::unique_ptr<ClipContents> clip = makeClip();
    qro_drawing::AutoShape other;
    const qro_drawing::Shape* shape = clip->GetShape(3);
    EXPECT_FALSE(clip->PutShape(3, &other));
    EXPECT_EQ(clip->GetShape(3), shape);
}

TEST(NodeIteratorTest, GoesThroughTheTextInOrder) {
    const std::unique_ptr<ClipContents> clip = makeClip();
    NodeIterator nodes(*clip->GetContent());
    std::vector<int> types;
    while (const qro_text::Node* node = nodes.Next())
        types.push_back(node->GetNodeType());
    EXPECT_EQ(types, (std::vector<int>{qro_text::NODE_PARAGRAPH, qro_text::NODE_TEXT,
                                       qro_text::NODE_FOOTNOTE_REF, qro_text::NODE_TEXT,
                                       qro_text::NODE_SHAPE, qro_text::NODE_TEXT,
                                       qro_text::NODE_BEGIN_FIELD, qro_text::NODE_END_FIELD}));
}

}  // namespace

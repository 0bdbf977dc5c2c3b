/*
 * Tests how a document keeps its stories and what its copies take over, share or leave out. The
 * fixture builds a source whose body leads to other stories through a footnote, a comment and a
 * shape. Where the stories are copied too, the test destroys the source before it looks at the
 * copy, so the copy can't lean on nodes, notes or comments of the source. The remaining tests
 * cover lookup by id and root node and the default width of characters.
 */
#include <gtest/gtest.h>

#include "support/StoryNodes.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/TextBoxNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write;
using test_support::GetLeafText;
using test_support::MakeParagraph;

namespace {

using NodeUtils = qro_write::NodeUtils;

// A body with a footnote, a comment and a text box, and a header with a copy made for one page.
class DocumentTest : public testing::Test {
protected:
    // Ids follow the order of adding, and the tests rely on them: 0 is the body, 1 the footnote, 2
    // the comment, 3 the text box, 4 the header and 5 its copy for one page. In the body, "body"
    // takes 0 to 3, the footnote's mark 4, the comment's mark 5, the shape 6 and the break 7.
    DocumentTest() {
        Story* main = document_->GetMainStory();
        // Made without its break, because the marks and the shape have to come before it; the
        // break is appended after them.
        auto* paragraph = MakeParagraph(u"body", false);
        main->GetRootNode()->Append(paragraph, nullptr);

        auto* note = new Note(AddStory(qro_text::NODE_FOOTNOTE_STORY)->GetId(), Note::FOOTNOTE);
        // Note and mark refer to each other: the mark is created with the note, and only then can
        // the note be told of its mark. The comment below is tied to its mark in the same way.
        note->SetNoteRefNode(NodeUtils::AppendFootnoteRefNode(*paragraph, nullptr, 0, note, false));
        document_->GetNoteManager().AddFootNote(*note);

        auto* comment = new Comment(AddStory(qro_text::NODE_COMMENT_STORY)->GetId());
        comment->SetReferenceNode(NodeUtils::AppendCommentRefNode(*paragraph, nullptr, 0, comment));
        comment->SetAuthor(u"author");
        NodeUtils::MakeNodeRange(*main->GetRootNode(), 1, 3, comment->GetRange());
        document_->GetCommentManager().AddComment(comment);

        ShapeNode* anchor = NodeUtils::AppendShapeNode(*paragraph, nullptr, 0, 1025, nullptr);
        main->AddShapeNode(*anchor, true);
        Story* textBox = AddStory(qro_text::NODE_TEXTBOX);
        textBox->SetOwnerStory(main);
        // The cast relies on the story having been made with the type NODE_TEXTBOX.
        static_cast<qro_text::TextBoxNode*>(textBox->GetRootNode())->SetShapeNode(anchor);
        NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, 0);

        AddStory(qro_text::NODE_HEADER);
        AddStory(qro_text::NODE_HEADER)->SetCopiedInstance(true);
    }

    // The document takes the story over, so the returned pointer is good only until the story is
    // deleted or replaced, or the document goes.
    Story* AddStory(int type) {
        auto* story = new Story(document_->IncreaseLastStoryId(), type);
        story->GetRootNode()->Append(MakeParagraph(u"story", true), nullptr);
        document_->AddStory(story);
        return story;
    }

    // Held by a pointer so that a test can destroy it halfway and go on with the copy.
    std::unique_ptr<Document> document_ = std::make_unique<Document>();
};

TEST_F(DocumentTest, StoriesAreFoundByIdAndRoot) {
    Story* main = document_->GetMainStory();
    EXPECT_EQ(main->GetId(), 0);
    EXPECT_EQ(main->GetType(), qro_text::NODE_BODY);
    EXPECT_EQ(document_->GetMainStory(), main);
    // The id -1 also leads to the main story. An unknown id such as 99 gives null, and deleting it
    // changes nothing.
    EXPECT_EQ(document_->GetStory(-1), main);
    EXPECT_EQ(document_->GetStory(*main->GetRootNode()), main);
    EXPECT_EQ(document_->GetStory(99), nullptr);
    document_->DeleteStory(99);
    EXPECT_EQ(document_->GetStories().size(), 6u);

    // The header already has the id 4, so this story replaces it and the count by root node stays
    // at 6. Adding the same object once more must neither destroy nor double it.
    auto* replacement = new Story(4, qro_text::NODE_FOOTER);
    document_->AddStory(replacement);
    document_->AddStory(replacement);
    EXPECT_EQ(document_->GetStory(4), replacement);
    EXPECT_EQ(document_->GetStoriesByRootNode().size(), 6u);
    document_->DeleteStory(4);
    EXPECT_EQ(document_->GetStory(4), nullptr);
    EXPECT_EQ(document_->GetStoriesByRootNode().size(), 5u);

    // Once the main story is gone, GetMainStory returns a new one with the next free id, 5 + 1 =
    // 6.
    document_->DeleteStory(0);
    EXPECT_EQ(document_->GetMainStory()->GetId(), 6);
}

TEST_F(DocumentTest, CopiesOutliveTheirSource) {
    document_->SetZoom(2);
    document_->SetDefaultRunFormatIndex(5);
    // The last argument asks for the stories as well; with false the copy gets just an empty body.
    Document copy(*document_, false, true);
    document_.reset();

    EXPECT_EQ(copy.GetZoom(), 2);
    EXPECT_EQ(copy.GetDefaultRunFormatIndex(), 5);
    EXPECT_EQ(copy.GetLastStoryId(), 5);
    EXPECT_EQ(copy.GetStories().size(), 5u) << "without the header's copy for one page";
    // The index by root node starts out empty in a copy, although the stories themselves are
    // there.
    EXPECT_TRUE(copy.GetStoriesByRootNode().empty());
    EXPECT_EQ(copy.GetFormatManager().GetRunFormats().GetSize(), 1);

    Story* main = copy.GetMainStory();
    EXPECT_EQ(GetLeafText(*main->GetRootNode()), u"body\x2\x5\x1\n");
    const Note* note = copy.GetNoteManager().GetFootNote(1);
    EXPECT_EQ(note->GetPos(), 4);
    // The copied mark has to lead to the copied note, as the source's note is gone by now. The
    // same holds for the comment below.
    EXPECT_EQ(note->GetNoteRefNode()->GetNote(), note);
    const Comment* comment = copy.GetCommentManager().GetCommentFromIndex(0);
    EXPECT_EQ(comment->GetAuthor(), u"author");
    EXPECT_EQ(comment->GetReferenceNode()->GetComment(), comment);
    EXPECT_EQ(comment->GetPos(), 5);
    EXPECT_EQ(comment->GetRange().GetEnd(), 3);
    const Story* textBox = copy.GetStory(3);
    // Owner and shape must be the copy's own: the text box has to point at the shape node that the
    // copied body finds under 1025.
    EXPECT_EQ(textBox->GetOwnerStory(), main);
    EXPECT_EQ(static_cast<qro_text::TextBoxNode*>(textBox->GetRootNode())->GetShapeNode(),
              main->FindShapeNode(1025));
}

TEST_F(DocumentTest, CopiedCommentsStayInTheirStory) {
    qro_text::CompositeNode& footnote = *document_->GetStory(1)->GetRootNode();
    auto* paragraph = MakeParagraph(u"noted", false);
    footnote.Append(paragraph, nullptr);
    auto* comment = new Comment(AddStory(qro_text::NODE_COMMENT_STORY)->GetId());
    comment->SetReferenceNode(NodeUtils::AppendCommentRefNode(*paragraph, nullptr, 0, comment));
    // These are the same positions as those of the fixture's comment in the body, so only the root
    // node can tell whether the copied range lies in the right story.
    NodeUtils::MakeNodeRange(footnote, 1, 3, comment->GetRange());
    document_->GetCommentManager().AddComment(comment);

    const Document copy(*document_, false, true);
    document_.reset();
    // Index 1, because the fixture's own comment was added first.
    const Comment* copied = copy.GetCommentManager().GetCommentFromIndex(1);
    const qro_text::Node* root = copy.GetStory(1)->GetRootNode();
    ASSERT_TRUE(copied->GetRange().GetStartNode() && copied->GetReferenceNode());
    EXPECT_EQ(NodeUtils::GetRootNode(*copied->GetRange().GetStartNode()), root);
    EXPECT_EQ(NodeUtils::GetRootNode(*copied->GetReferenceNode()), root);
    EXPECT_EQ(copied->GetReferenceNode()->GetComment(), copied);
    EXPECT_EQ(copied->GetRange().GetEnd(), 3);
}

TEST_F(DocumentTest, CopiedNotesOfTextBoxesOutliveTheSource) {
    auto* paragraph = MakeParagraph(u"boxed", false);
    document_->GetStory(3)->GetRootNode()->Append(paragraph, nullptr);
    auto* note = new Note(AddStory(qro_text::NODE_FOOTNOTE_STORY)->GetId(), Note::FOOTNOTE);
    note->SetNoteRefNode(
        NodeUtils::AppendFootnoteRefNode(*paragraph, nullptr, 0, note, false));
    document_->GetNoteManager().AddFootNote(*note);
    // Read now, since the note can't be asked any more once its document is destroyed.
    const int id = note->GetId();

    const Document copy(*document_, false, true);
    document_.reset();
    const Note* copied = copy.GetNoteManager().GetFootNote(id);
    ASSERT_TRUE(copied);
    EXPECT_EQ(copied->GetNoteRefNode()->GetNote(), copied);
    // The mark must be found in the copied text box, not in the body, where the fixture's own
    // footnote has its mark.
    EXPECT_EQ(NodeUtils::GetRootNode(*copied->GetNoteRefNode()), copy.GetStory(3)->GetRootNode());
    EXPECT_EQ(copied->GetNoteRefNode()->GetNodeType(), qro_text::NODE_FOOTNOTE_REF);
}

TEST_F(DocumentTest, EmptyCopiesHaveTheSourcesBody) {
    document_->SetDefaultRunFormatIndex(5);
    const Style style(Style::PARAGRAPH);
    document_->GetStyleManager().AddStyle(style);

    // With false as second argument the copy uses the very style manager of the source. With true,
    // as below, its styles are empty and the default run format is back at -1, while the format
    // manager is still the source's.
    const Document sharing(*document_, false, false);
    EXPECT_EQ(&sharing.GetStyleManager(), &document_->GetStyleManager());
    ASSERT_EQ(sharing.GetStories().size(), 1u);
    EXPECT_EQ(sharing.GetStory(0)->GetType(), qro_text::NODE_BODY);
    EXPECT_EQ(sharing.GetStory(0)->GetRootNode()->GetSize(), 0u);
    EXPECT_EQ(sharing.GetNoteManager().GetFootNoteCount(), 0);

    const Document styled(*document_, true, false);
    EXPECT_EQ(styled.GetStyleManager().GetStyleCount(), 0);
    EXPECT_EQ(styled.GetDefaultRunFormatIndex(), -1);
    EXPECT_EQ(&styled.GetFormatManager(), &document_->GetFormatManager());
}

TEST_F(DocumentTest, CharactersAreAsWideAsTheDefaultFontIsHigh) {
    // Widths are in twentieths of a point, so 200 is what a size of 10 gives. For the size 12 set
    // below, the height is 12 * 20 = 240; the width of 50 percent halves that to 120, and passing
    // true leaves this scaling out.
    EXPECT_EQ(GetDefaultCharWidth(*document_, false), 200);
    qro_text::RunFormat format;
    format.SetSize(12);
    format.SetWidth(50);
    Style style(Style::PARAGRAPH);
    style.SetRunFormatIndex(document_->GetFormatManager().GetRunFormats().Register(format));
    StyleManager& styles = document_->GetStyleManager();
    // The format takes effect only through this chain: its index goes into the style, and the
    // style's index becomes the default for paragraphs.
    styles.SetDefaultStyleIndex(Style::PARAGRAPH, styles.AddStyle(style));
    EXPECT_EQ(GetDefaultCharWidth(*document_, false), 120);
    EXPECT_EQ(GetDefaultCharWidth(*document_, true), 240);
}

}  // namespace

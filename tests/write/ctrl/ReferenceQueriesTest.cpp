/*
 * Checks what the host is told about comments and bookmarks: the index at the caret, the names,
 * the text and the order they are listed in. The fixture opens one document and asks through the
 * native interface of its module, passing the document id with each call. Comments are counted
 * across stories, while a caret finds just those of its own story.
 */
#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentInfo.h"
#include "write/model/annotations/CommentManager.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;

namespace {

class ReferenceQueriesTest : public testing::Test {
protected:
    WriteNativeInterface& host() {
        return static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    }

    EditedDocument document;
    // Members are initialised in the order they are declared, so this has to stay below the
    // document it reads from.
    const int id = document.session.GetDocumentId();
};

TEST_F(ReferenceQueriesTest, CommentsAreFoundAtTheCaret) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"one two");
    document.builder.AddComment(u"first", 3).SetInitials(u"A");  // at 4, its mark at 7
    document.builder.AddText(u" three");
    document.builder.AddComment(u"second", 5).SetInitials(u"B");  // at 9, its mark at 14
    // A text box has offsets of its own.
    const qro_write::Story& box =
        document.builder.AddTextBox(document.builder.AddShape(2000, 1000), u"");
    document.builder.EndParagraph();
    document.builder.BeginStory(box);
    document.builder.BeginParagraph();
    document.builder.AddText(u"box");
    document.builder.AddComment(u"boxed", 3).SetInitials(u"C");
    document.builder.EndParagraph();
    document.builder.EndStory();
    document.Open();
    // A comment is found from its first character on: 4 and 6 give the first one. Behind its mark,
    // at 8, there is none. At 0 there is none either, although the comment in the text box covers
    // 0 to 3 of its own story.
    const struct {
        int position;
        int index;
    } cases[] = {{0, -1}, {4, 0}, {6, 0}, {8, -1}, {9, 1}};
    for (const auto& [position, index] : cases) {
        document.Select(position, position);
        EXPECT_EQ(host().GetCommentIndex(id), index) << position;
        EXPECT_EQ(host().IsComment(id), index >= 0) << position;
    }
    EXPECT_EQ(host().GetCommentNames(id), std::vector<std::u16string>({u"A", u"B", u"C"}));
    qro_write::CommentInfo info;
    // The total is 3 because the comment in the text box counts too, so index 3 is the first one
    // out of range.
    EXPECT_TRUE(host().GetCommentInfo(id, 1, info));
    EXPECT_EQ(std::tuple(info.total, info.index, info.initial, info.data),
              std::tuple(3, 1, u"B", u"second"));
    EXPECT_FALSE(host().GetCommentInfo(id, 3, info));
    EXPECT_EQ(host().GetCommentIndex(-1), -1);
}

TEST_F(ReferenceQueriesTest, CommentsAreAboutTheWordBeforeTheCaret) {
    document.builder.AddParagraph(u"some words  ");
    document.builder.AddParagraph(u"");
    document.builder.AddParagraph(u"...");
    document.Open();
    // The caret is among the dots, which begin at 14 behind an empty paragraph. The search for a
    // word goes back over the dots, that paragraph and the two spaces, and ends at "words", 5 to
    // 10.
    document.Select(15, 15);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_COMMENT, std::u16string(u"author"),
                                       std::u16string(u"a"), std::u16string(u"text")));
    const auto& comments = document.session.GetDocument()->GetCommentManager().GetComments();
    ASSERT_EQ(comments.size(), 1u);
    EXPECT_EQ(std::tuple(comments[0]->GetRange().GetStart(), comments[0]->GetRange().GetEnd()),
              std::tuple(5, 10));
}

TEST_F(ReferenceQueriesTest, BookmarksAreListedByStory) {
    document.builder.AddParagraph(u"some text");
    const int header = document.builder.AddStory(qro_text::NODE_HEADER, u"header").GetId();
    document.builder.AddBookmark(u"z", 0, 2);
    document.builder.AddBookmark(u"_hidden", 3, 4);
    document.Open();
    document.Select(0, 1, header);
    document.Run(ActionId::INSERT_BOOKMARK, std::u16string(u"a"));
    using Names = std::vector<std::u16string>;
    // Without the flags, the names come body first and then header, and the one with the
    // underscore is left out. With both flags set it is listed, and the names are sorted across
    // the stories.
    EXPECT_EQ(host().GetBookmarkNames(id, false, false), Names({u"z", u"a"}));
    EXPECT_EQ(host().GetBookmarkNames(id, true, true), Names({u"_hidden", u"a", u"z"}));
}

TEST_F(ReferenceQueriesTest, CommentsKeepTheirLines) {
    document.builder.AddParagraph(u"one two");
    document.Open();
    document.Select(0, 3);
    // A pair of carriage return and line feed, and a carriage return alone, each end one line. The
    // comment gets three paragraphs, and its text is read back with plain line feeds between them.
    ASSERT_TRUE(document.RunReversibly(ActionId::INSERT_COMMENT, std::u16string(u"author"),
                                       std::u16string(u"A"), std::u16string(u"one\r\ntwo\rthree")));
    const auto getData = [&] {
        qro_write::CommentInfo info;
        EXPECT_TRUE(host().GetCommentInfo(id, 0, info));
        return info.data;
    };
    EXPECT_EQ(getData(), u"one\ntwo\nthree");
    // This reference is read again after MODIFY_COMMENT, so the comment object has to live through
    // a change of its text.
    const auto& comment =
        *document.session.GetDocument()->GetCommentManager().GetComments().front();
    const qro_text::CompositeNode& root =
        *document.session.GetDocument()->GetStory(comment.GetId())->GetRootNode();
    EXPECT_EQ(root.GetChildCount(), 3);
    ASSERT_TRUE(document.RunReversibly(ActionId::MODIFY_COMMENT, 0, std::u16string(u"a\tb\n")));
    EXPECT_EQ(getData(), u"a\tb\n");

    // Right behind its mark, no index is needed.
    const int behind = comment.GetPos() + 1;
    document.Select(behind, behind);
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_COMMENT, -1));
    EXPECT_EQ(document.GetText(), "one two\n");
}

}  // namespace

/*
 * Runs the commands for bookmarks and comments on small documents and checks the text, the places
 * and the selection they leave. The builder fills a document before Open, then Select sets where
 * the next command acts and the result is read back from the session. Offsets belong to one story,
 * and paragraph marks and comment marks each take one of them. Comments of different stories share
 * one manager and one list of indexes, and -1 in place of an index means the comment at the
 * selection. A command with nothing to act on is expected to return false.
 */
#include <gtest/gtest.h>

#include "common/DateUtil.h"
#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;

namespace {

TEST(ReferenceEditingTest, NamesAreGivenOnceInADocument) {
    EditedDocument document;
    document.builder.AddParagraph(u"some text");
    const int header = document.builder.AddStory(qro_text::NODE_HEADER, u"header").GetId();
    document.Open();
    // A story id of -1 stands for a name that isn't found, which keeps it apart from a bookmark at
    // the start of the body, story 0.
    const auto find = [&document](std::u16string_view name) {
        const auto found = findBookmark(*document.session.GetDocument(), name);
        return found ? std::tuple(found->storyId, found->start, found->end) : std::tuple(-1, 0, 0);
    };
    const std::u16string name = u"name";
    document.Select(1, 4, header);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_BOOKMARK, name));
    EXPECT_EQ(find(name), std::tuple(header, 1, 4));

    // It moves to the body, and stands before the mark that ends it.
    document.Select(10, 10);
    // The nine characters of the text take 0 to 8 and the paragraph mark is at 9, so a caret at 10
    // is moved back to 9. The same name then leads to the body and no longer to the header.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_BOOKMARK, name));
    EXPECT_EQ(find(name), std::tuple(0, 9, 9));

    EXPECT_FALSE(document.RunReversibly(ActionId::DELETE_BOOKMARK, std::u16string(u"other")));
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_BOOKMARK, name));
    EXPECT_EQ(find(name), std::tuple(-1, 0, 0));
}

TEST(ReferenceEditingTest, CommentsStandBehindTheirText) {
    EditedDocument document;
    document.builder.AddParagraph(u"one two");
    document.builder.AddParagraph(u"three");
    document.Open();
    const auto comment = [&document](int start, int end) {
        document.Select(start, end);
        EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_COMMENT, std::u16string(u"author"),
                                           std::u16string(u"a"), std::u16string(u"text")));
    };
    const auto places = [&document] {
        std::vector<std::tuple<int, int, int>> found;
        for (const auto* comment :
             document.session.GetDocument()->GetCommentManager().GetComments())
            found.emplace_back(comment->GetRange().GetStart(), comment->GetRange().GetEnd(),
                               comment->GetPos());
        return found;
    };
    using Places = std::vector<std::tuple<int, int, int>>;
    // The selection takes in the paragraph mark at 7, but the comment stops before it: it covers 0
    // to 7 and its own mark goes in at 7.
    comment(0, 8);  // with the mark of the paragraph
    EXPECT_EQ(places(), Places({{0, 7, 7}}));
    // The first comment's mark has moved the second paragraph from 8 to 9. A caret at 11 is
    // therefore inside "three", and the comment widens to that whole word, 9 to 14.
    comment(11, 11);  // in a word
    EXPECT_EQ(places(), Places({{0, 7, 7}, {9, 14, 14}}));

    // Others see when it was written.
    const int64_t now = qro_common::getCurrentTime();
    const auto* last = document.session.GetDocument()->GetCommentManager().GetComments().back();
    EXPECT_LE(last->GetDate(), now);
    EXPECT_GT(last->GetDate(), now - 3'600'000);
}

TEST(ReferenceEditingTest, CommentsChangeTheirTextAndGo) {
    EditedDocument document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"one two");
    // The length counts back from where the comment is added, so 3 covers "two", from 4 to 7. The
    // id of a comment is also the id of the story that holds its text, which is how GetText reads
    // it below.
    const int first = document.builder.AddComment(u"first", 3).GetId();
    document.builder.AddText(u" three");
    document.builder.AddComment(u"second", 5);
    document.builder.EndParagraph();
    document.Open();
    const std::u16string text = u"better";

    EXPECT_TRUE(document.RunReversibly(ActionId::MODIFY_COMMENT, 0, text));
    EXPECT_EQ(document.GetText(first), "better\n");
    // With two comments the indexes end at 1.
    EXPECT_FALSE(document.RunReversibly(ActionId::MODIFY_COMMENT, 2, text));

    document.Select(10, 12);
    // The removed mark was at 7, in front of the selection, so the start moves from 10 to 9. It is
    // still within "three", which lets the next command find the other comment by the selection.
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_COMMENT, 0));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 9);
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_COMMENT, -1));
    EXPECT_EQ(document.GetText(), "one two three\n");
    EXPECT_FALSE(document.RunReversibly(ActionId::DELETE_COMMENT, -1));
}

// What stands in the place of selected text leaves a comment to the words that stay.
TEST(ReferenceEditingTest, CommentsOnWordsBeforeInsertedFieldsStay) {
    using Insert = bool (*)(EditedDocument & document);
    // Lambdas without captures convert to plain function pointers, so the three commands can share
    // one constexpr table.
    constexpr std::pair<const char*, Insert> COMMANDS[] = {
        {"contents",
         [](EditedDocument& document) {
             return document.RunReversibly(ActionId::INSERT_FIELD_TOC, int(FieldType::TOC), false,
                                           true, true, 2, false, 1);
         }},
        {"title",
         [](EditedDocument& document) {
             return document.RunReversibly(ActionId::INSERT_FIELD_CHARACTER, int(FieldType::TITLE),
                                           true, 0);
         }},
        {"link",
         [](EditedDocument& document) {
             return document.RunReversibly(ActionId::INSERT_HYPERLINK, false, false,
                                           std::u16string(u"http://a.b"), std::u16string(),
                                           std::u16string(u"link"));
         }},
    };
    for (const auto& [name, insert] : COMMANDS) {
        SCOPED_TRACE(name);
        EditedDocument document;
        for (const char16_t* text : {u"one two", u"three four", u"five six"})
            document.builder.AddParagraph(text);
        document.Open();
        // From "two" at 4 to the end of "three" at 13, across a paragraph mark. The comment's own
        // mark then goes in at 13.
        document.Select(4, 13);
        const std::u16string remark = u"remark";
        ASSERT_TRUE(document.Run(ActionId::INSERT_COMMENT, remark, remark, remark));
        // This takes "three", the comment's mark at 13, the rest of that paragraph and "five" of
        // the next. The comment has to outlive the removal of its mark because "two" stays, so its
        // range must still start at 4.
        document.Select(8, 24);
        ASSERT_TRUE(insert(document));
        const auto& comments = document.session.GetDocument()->GetCommentManager();
        ASSERT_EQ(comments.GetCommentCount(), 1);
        EXPECT_EQ(comments.GetComments().front()->GetRange().GetStart(), 4);
        EXPECT_EQ(document.GetText().substr(0, 7), "one two");
        EXPECT_EQ(document.GetText().find("three"), std::string::npos);
    }
}

// What is typed in front of a comment's mark parts it from its text.
TEST(ReferenceEditingTest, ACommentWithoutItsTextComesBackToIt) {
    EditedDocument document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"one");
    document.builder.AddComment(u"comment", 3);
    document.builder.AddText(u" two");
    document.builder.EndParagraph();
    document.Open();
    const std::string before = document.Describe();
    document.Select(3, 3);
    const std::u16string typed = u"x";
    // The letter goes in at 3, between "one" and the mark, which moves to 4. The comment still
    // covers 0 to 3, so its text and its mark no longer touch.
    EXPECT_TRUE(document.Run(ActionId::REPLACE_TEXT, 3, 3, typed, 1, 0, false, true));
    // Removes the mark at 4 and the space behind it, but none of the commented word, and the
    // comment goes all the same.
    document.Select(4, 6);
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    EXPECT_EQ(document.session.GetDocument()->GetCommentManager().GetCommentCount(), 0);
    document.Select(0, 3);
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    // Takes back the typing and both removals. The word and the mark return in separate steps, and
    // the comment must end up covering "one" again.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 3, true));
    EXPECT_EQ(document.Describe(), before);
}

// A mark is where its own story has it.
TEST(ReferenceEditingTest, DeletesACommentInATextBox) {
    EditedDocument document;
    document.builder.AddParagraph(u"body text");
    document.builder.BeginParagraph();
    auto& shape = document.builder.AddShape(3000, 2000);
    document.builder.EndParagraph();
    const qro_write::Story& box = document.builder.AddTextBox(shape, u"boxed");
    document.builder.BeginStory(box);
    document.builder.BeginParagraph();
    document.builder.AddText(u"more");
    // "boxed" and its paragraph mark take 0 to 5 of the box, so the comment covers 6 to 10 there
    // and its mark is at 10.
    document.builder.AddComment(u"comment", 4);
    document.builder.EndParagraph();
    document.builder.EndStory();
    document.Open();
    const std::string body = document.GetText();
    // Its offsets are those of some text in the body.
    document.Select(7, 9);
    // 7 to 9 would lie within the comment if offsets were compared without their stories. The
    // selection is in the body, so there is no comment to delete.
    EXPECT_FALSE(document.RunReversibly(ActionId::DELETE_COMMENT, -1));
    document.Select(2, 2);
    // An index reaches a comment in any story, wherever the selection is. The mark leaves the box
    // and not the body, so the caret stays at 2.
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_COMMENT, 0));
    EXPECT_EQ(document.GetText(), body);
    EXPECT_EQ(document.GetText(box.GetId()), "boxed\nmore\n");
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 2);
}

TEST(ReferenceEditingTest, CommentsOfADeletedTextBoxComeBackInTheirOrder) {
    EditedDocument document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"text");
    document.builder.AddComment(u"first", 4);
    auto& shape = document.builder.AddShape(3000, 2000);
    document.builder.AddText(u"text");
    document.builder.AddComment(u"last", 4);
    document.builder.EndParagraph();
    const qro_write::Story& box = document.builder.AddTextBox(shape, u"");
    document.builder.BeginStory(box);
    document.builder.BeginParagraph();
    document.builder.AddText(u"boxed");
    document.builder.AddComment(u"second", 5);
    document.builder.EndParagraph();
    document.builder.EndStory();
    document.Open();
    // The first "text" takes 0 to 3 and its comment mark 4, which leaves 5 for the shape. Deleting
    // that one character takes the box and the comment in it, the middle one of three.
    document.Select(5, 6);
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    EXPECT_EQ(document.session.GetDocument()->GetCommentManager().GetCommentCount(), 2);
}

TEST(ReferenceEditingTest, ListsOfAnOldCommentNoLongerCount) {
    EditedDocument document;
    qro_text::ParagraphFormat format;
    format.SetNumberingRefIndex(
        document.builder.AddNumberingRef(document.builder.AddList({{}}), 0));
    document.builder.BeginParagraph();
    document.builder.AddText(u"one");
    const int text = document.builder.AddComment(u"first", 3).GetId();
    document.builder.EndParagraph();
    // Opens the comment's own story again to put a list paragraph behind its first one. The list
    // is then used nowhere but in the comment.
    document.builder.BeginStory(*document.session.GetDocument()->GetStory(text));
    document.builder.AddParagraph(u"item", document.builder.Add(format));
    document.builder.EndStory();
    document.Open();
    EXPECT_NE(document.Describe().find("list 0"), std::string::npos);
    // The new text replaces both paragraphs, and with the list paragraph goes the last use of the
    // list, so the description no longer names it.
    EXPECT_TRUE(document.RunReversibly(ActionId::MODIFY_COMMENT, 0, std::u16string(u"new")));
    EXPECT_EQ(document.Describe().find("list 0"), std::string::npos);
}

}  // namespace

/*
 * Inserts, updates, toggles and removes fields and checks the text, the list of fields, and the
 * comments and bookmarks that hang on them. Most tests build a document, open it, select a range
 * and run an action, then compare describeFields, which gives a field as its code, a bar and its
 * result. The selection decides where an action works, including the story, so it has to be set
 * before the action. One test works on the edits below the actions instead, to see the list after
 * each step.
 */
#include <gtest/gtest.h>

#include "common/RunLanguage.h"
#include "support/EditedDocument.h"
#include "support/FieldTexts.h"
#include "write/ctrl/editing/edits/DeleteFieldEdit.h"
#include "write/ctrl/editing/edits/InsertFieldEdit.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/settings/DocumentSummaryProperties.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;

namespace {

// Story -1 is the main text. Headers and notes are asked for by their own id, as each story keeps
// its own fields.
std::vector<std::string> describeFields(EditedDocument& document, int storyId = -1) {
    return test_support::DescribeFields(*document.session.GetDocument()->GetStory(storyId));
}

using Fields = std::vector<std::string>;

TEST(FieldActionsTest, FieldsTakeThePlaceOfSelectedText) {
    EditedDocument document;
    document.builder.AddParagraph(u"one two three");
    const int header = document.builder.AddStory(qro_text::NODE_HEADER, u"page ").GetId();
    document.Open();
    const std::u16string title = u"My \"new\" title";

    // A selection made backwards: it runs from 7 to 4 and covers "two" all the same.
    document.Select(7, 4);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FIELD_CHARACTER, int(FieldType::TITLE),
                                       true, 50, title));
    // Quotes within the title are escaped in the code, or they would end the argument early. The
    // upper case is a matter of the result alone: the code and the title kept in the document stay
    // as they were typed.
    EXPECT_EQ(describeFields(document),
              Fields({" TITLE  \"My \\\"new\\\" title\" \\* Upper \\* MERGEFORMAT |"
                      "MY \"NEW\" TITLE"}));
    EXPECT_EQ(document.session.GetDocument()->GetSummaryProperties().GetTitle(), title);
    const auto& fields =
        document.session.GetDocument()->GetMainStory()->GetFieldManager().GetAllFields();
    // The caret ends up right behind the closing mark, so that typing goes on after the field and
    // not in it.
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start,
              fields.front()->GetEndPos() + 1);

    document.Select(5, 5, header);
    EXPECT_TRUE(
        document.RunReversibly(ActionId::INSERT_FIELD_NUMBER, int(FieldType::PAGE), false, 45));
    // The header has its own list of fields, so the title inserted above does not appear here.
    EXPECT_EQ(describeFields(document, header), Fields({" PAGE \\* roman |i"}));
}

// A reviewer asks about the name or the number that a reference shows.
TEST(FieldActionsTest, WhatHangsOnSelectedTextIsOnTheField) {
    EditedDocument document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"on some day");
    // The 8 reaches back over "some day", from 3 to 11, which is the same range as that of the
    // bookmark and the selection.
    const auto& comment = document.builder.AddComment(u"when?", 8).GetRange();
    document.builder.AddText(u" in May");
    document.builder.EndParagraph();
    document.builder.AddBookmark(u"day", 3, 11);
    document.Open();
    document.Select(3, 11);
    ASSERT_TRUE(
        document.RunReversibly(ActionId::INSERT_FIELD_NUMBER, int(FieldType::PAGE), false, 0));
    // The literal is split because a hexadecimal escape takes in all the digits that follow:
    // "\x141" would be a single character.
    EXPECT_EQ(document.GetText(),
              "on \x13 PAGE \x14"
              "1\x15\5 in May\n");
    const auto day = findBookmark(*document.session.GetDocument(), u"day");
    ASSERT_TRUE(day);
    // The opening mark stands at 3, the code fills 4 to 9, then come the separator at 10, the
    // result at 11 and the closing mark at 12. The range ends behind that, at 13, so both the
    // bookmark and the comment cover the whole field with its marks.
    const std::pair field(3, 13);
    EXPECT_EQ(std::pair(day->start, day->end), field);
    EXPECT_EQ(std::pair(comment.GetStart(), comment.GetEnd()), field);
}

TEST(FieldActionsTest, CommentsStayOnWhatIsUpdated) {
    EditedDocument document;
    document.builder.AddParagraph(u"Lund & Co");
    document.builder.AddBookmark(u"party", 0, 9);
    document.builder.BeginParagraph();
    document.builder.AddText(u"by ");
    document.builder.BeginField();
    document.builder.AddText(u" REF party ");
    document.builder.SeparateField();
    document.builder.AddText(u"Berg AS");
    // At first the comment covers just "AS", a part of the old result, and its mark stands in the
    // middle of that result.
    const auto& comment = document.builder.AddComment(u"who?", 2).GetRange();
    document.builder.AddText(u" old");
    document.builder.EndField();
    document.builder.EndParagraph();
    document.Open();
    const qro_write::FieldManager& fields =
        document.session.GetDocument()->GetMainStory()->GetFieldManager();
    // The second time, nothing is new.
    for (int round = 0; round < 2; ++round) {
        // The second paragraph begins at 10 and the field at 13. The range from 12 to 16 only
        // touches the first characters of the field, and this must be enough to update it.
        document.Select(12, 12 + 4);
        ASSERT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
        EXPECT_EQ(describeFields(document), Fields({" REF party |Lund & Co\5"}));
        const qro_write::Field& field = *fields.GetAllFields().front();
        // The words that carried the comment are gone, so it now covers the whole new result. Its
        // own mark is the last character before the end of the field, which is why the range stops
        // at the end position less one.
        EXPECT_EQ(std::pair(comment.GetStart(), comment.GetEnd()),
                  std::pair(field.GetSeparatorPos() + 1, field.GetEndPos() - 1));
    }
}

// The view may begin on an earlier one.
TEST(FieldActionsTest, PagesAreCountedToTheCaret) {
    EditedDocument document;
    qro_text::ParagraphFormat nextPage;
    nextPage.SetPageBreakBefore(true);
    document.builder.AddParagraph(u"first");
    document.builder.BeginParagraph(document.builder.Add(nextPage));
    document.builder.AddText(u"second");
    const int note = document.builder.AddFootnote(u"").GetId();
    document.builder.EndParagraph();
    document.Open();
    for (const int story : {-1, note}) {
        // "first" and its paragraph mark take up 0 to 5, so 6 is the start of the second page. The
        // footnote is empty and has its caret at 0.
        const int caret = story < 0 ? 6 : 0;
        document.Select(caret, caret, story);
        // Index 1 is the second page. The footnote has its mark there, so both rounds must give 2.
        document.session.GetSelection().SetAdjacentPageIndex(1);
        EXPECT_TRUE(
            document.RunReversibly(ActionId::INSERT_FIELD_NUMBER, int(FieldType::PAGE), false, 0));
        EXPECT_EQ(describeFields(document, story), Fields({" PAGE |2"}));
    }
}

TEST(FieldActionsTest, DatesFollowTheirPicture) {
    EditedDocument document;
    document.builder.AddParagraph(u"text");
    // 365 days after the start of 1970, in milliseconds, which falls into 1971. The LL matters:
    // the product is about 31.5 billion and would overflow an int of 32 bits.
    document.session.GetDocument()->GetSummaryProperties().SetCreated(1000LL * 86400 * 365);
    document.Open();
    document.Select(0, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FIELD_DATE_TIME, int(FieldType::CREATEDATE),
                                       false, std::u16string(u"yyyy")));
    EXPECT_EQ(describeFields(document), Fields({" CREATEDATE  \\@ \"yyyy\" |1971"}));
}

TEST(FieldActionsTest, DatesSpeakTheLanguageOfTheirText) {
    constexpr uint16_t GERMAN = 0x407;
    EditedDocument document;
    qro_text::RunFormat german;
    german.SetRunLanguageIndex(
        document.session.GetDocument()->GetFormatManager().GetRunLanguages().Register(
            qro_common::RunLanguage(GERMAN, 0, 0)));
    document.builder.BeginParagraph();
    document.builder.AddText(u"am ", document.builder.Add(german));
    document.builder.EndParagraph();
    // Day 280 after the first of January 1970 is the eighth of October, well away from both ends
    // of the month.
    document.session.GetDocument()->GetSummaryProperties().SetCreated(1000LL * 86400 * 280);
    document.Open();
    // The caret stands within the German text, and the new field has to take its language from
    // there: "Oktober", not "October".
    document.Select(1, 1);
    const Fields expected = {" CREATEDATE  \\@ \"MMMM\" |Oktober"};
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FIELD_DATE_TIME, int(FieldType::CREATEDATE),
                                       false, std::u16string(u"MMMM")));
    EXPECT_EQ(describeFields(document), expected);
    // The field now begins at 1, so this range touches it. Updating must find the language again
    // from the field itself.
    document.Select(1, 3);
    EXPECT_TRUE(document.Run(ActionId::UPDATE_FIELD));
    EXPECT_EQ(describeFields(document), expected);
}

TEST(FieldActionsTest, DatesKeepTheirLookWhenADocumentIsOpened) {
    EditedDocument document;
    qro_text::RunFormat bold;
    bold.SetBold(true);
    const int look = document.builder.Add(bold);
    document.builder.BeginParagraph();
    document.builder.BeginField();
    document.builder.AddText(u" DATE \\* MERGEFORMAT ");
    document.builder.SeparateField();
    document.builder.AddText(u"long ago", look);
    document.builder.EndField();
    document.builder.EndParagraph();
    // Opening alone renews the date: the test runs no action.
    document.session.OnDocumentOpenSuccessed();

    const qro_write::Story& story = *document.session.GetDocument()->GetMainStory();
    // Worked out from the separator after the update, as a new result may differ in length from
    // the old one.
    const int result = story.GetFieldManager().GetAllFields().front()->GetSeparatorPos() + 1;
    EXPECT_EQ(document.GetText().find("long ago"), std::string::npos);
    // The new characters must carry the format of the old result, here the bold one. The check
    // reads the node that holds the first of them.
    EXPECT_EQ(story.GetRootNode()->GetChildNode(result, qro_text::NODE_NONE)->GetFormatIndex(),
              look);
}

class FieldInTextTest : public testing::Test {
protected:
    // The field begins at 1 and ends at 9.
    FieldInTextTest() {
        document.builder.BeginParagraph();
        document.builder.AddText(u"a");
        document.builder.BeginField();
        document.builder.AddText(u"DATE");
        document.builder.SeparateField();
        document.builder.AddText(u"12");
        document.builder.EndField();
        document.builder.AddText(u"b");
        document.builder.EndParagraph();
        document.Open();
    }

    EditedDocument document;
};

TEST_F(FieldInTextTest, ShowsItsCode) {
    const auto showsCode = [this] {
        return findFieldAt(*document.session.GetDocument()->GetMainStory(), 1)
            ->HasFlag(qro_write::Field::FLAG_CODE_SHOWN);
    };
    // Covers the a and the whole field, but not the b.
    document.Select(0, 10);
    EXPECT_TRUE(document.RunReversibly(ActionId::TOGGLE_FIELD));
    EXPECT_TRUE(showsCode());
    // The focus now starts at 9, on the closing mark and so behind the code that has come into
    // view.
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 9);
    EXPECT_TRUE(document.RunReversibly(ActionId::TOGGLE_FIELD));
    EXPECT_FALSE(showsCode());
}

TEST_F(FieldInTextTest, LeavesTheListAndComesBack) {
    qro_write::Story& story = *document.session.GetDocument()->GetMainStory();
    const auto isListed = [&story] { return findFieldAt(story, 1) != nullptr; };
    {
        // The field is off the list once it has been taken and handed to the edit, which can put
        // it back on Undo.
        DeleteFieldEdit removal(document.session, -1, takeField(story, 1));
        EXPECT_FALSE(isListed());
        removal.Undo();
        EXPECT_TRUE(isListed());
        removal.Redo();
        EXPECT_FALSE(isListed());
        // Puts the field back before the edit goes out of scope, as the insertion below expects to
        // find it at 1.
        removal.Undo();
    }
    // The field is already in place, so this edit starts out as done. Undo therefore comes first
    // and takes the field away.
    InsertFieldEdit insertion(document.session, -1, 1);
    insertion.Undo();
    EXPECT_FALSE(isListed());
    insertion.Redo();
    // Stops the test on failure, because the next line uses the field that was found.
    ASSERT_TRUE(isListed());
    const auto* mark = static_cast<qro_write::FieldNode*>(findFieldAt(story, 1)->GetEndNode());
    // Being on the list is not enough: the closing mark in the text must also point to this same
    // field after it has come back.
    EXPECT_EQ(mark->GetField(), findFieldAt(story, 1));
}

TEST(FieldActionsTest, RefusesWhatNothingKnows) {
    EditedDocument document;
    document.builder.AddParagraph(u"text");
    document.Open();
    // Selects "te", which an accepted field would replace. A refusal has to come before that text
    // is removed.
    document.Select(0, 2);
    EXPECT_FALSE(
        document.RunReversibly(ActionId::INSERT_FIELD_NUMBER, int(FieldType::NUMWORDS), false, 0));
    EXPECT_FALSE(
        document.RunReversibly(ActionId::INSERT_FIELD_NUMBER, int(FieldType::FILESIZE), false, 0));
    // A title is no date, so the action for dates refuses it. The two calls above ask the action
    // for numbers for kinds that it does not take.
    EXPECT_FALSE(
        document.RunReversibly(ActionId::INSERT_FIELD_DATE_TIME, int(FieldType::TITLE), false));
    EXPECT_EQ(document.GetText(), "text\n");
}

}  // namespace

/*
 * Checks what typing, correcting, pasting and deleting do to a document, from the calls that a
 * phone's keyboard makes. The fixture builds a document, opens it, and then sends actions that
 * replace a range or the current selection; afterwards the tests read back the text, the bold
 * letters, and the ranges of the first bookmark and comment. Many tests also undo until nothing is
 * left and compare a description of the document with the one from before. Positions count the
 * anchors of shapes, notes and comments, field marks and paragraph marks as one character each.
 */
#include <functional>

#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "drawing/model/AutoShape.h"
#include "math/model/MathPlainNodes.h"
#include "support/EditedDocument.h"
#include "support/EquationWriter.h"
#include "support/SmallPicture.h"
#include "support/TemporaryFolder.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/references/Hyperlinks.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/ctrl/story/FindContext.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/Style.h"

using namespace qro_write_ctrl;

namespace {

// Types as the keyboard of a phone does: it sends whole words, and again for each letter.
class TypedWordsTest : public testing::Test {
protected:
    WriteNativeInterface& host() {
        return static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    }
    const Range& GetFocus() { return *document.session.GetSelection().GetFocusRange(); }
    const qro_write::Story& GetBody() { return *document.session.GetDocument()->GetMainStory(); }

    bool Replace(int start, int end, const std::u16string& text, bool composing = false) {
        return document.Run(ActionId::REPLACE_TEXT, start, end, text, static_cast<int>(text.size()),
                            int{TypedBreak::PARAGRAPH}, composing, !composing);
    }
    bool Type(const std::u16string& text, bool composing = false) {
        return Replace(GetFocus().GetLow(), GetFocus().GetHigh(), text, composing);
    }
    // As a long press does.
    std::string SelectWord(int position) {
        document.Select(position, position);
        document.Run(ActionId::SELECT_WORD);
        return GetText(GetFocus().GetLow(), GetFocus().GetHigh());
    }
    void Undo() { EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true)); }

    // Without a place there is no text.
    std::string GetText(int start, int end) {
        return start < 0 ? "" : qro_base::ToUtf8(host().GetText(id, start, end - start));
    }
    std::string GetBookmarked() {
        const auto& bookmarks = GetBody().GetBookmarkManager()->GetBookmarks();
        return bookmarks.empty() ? "none"
                                 : GetText(bookmarks.front()->GetRange().GetStart(),
                                           bookmarks.front()->GetRange().GetEnd());
    }
    std::string GetCommented() {
        const auto& comments = document.session.GetDocument()->GetCommentManager().GetComments();
        return comments.empty() ? "none"
                                : GetText(comments.front()->GetRange().GetStart(),
                                          comments.front()->GetRange().GetEnd());
    }
    bool HasShape() { return GetBody().FindShapeNodes(0, host().GetStoryLength(id)) != nullptr; }
    // A "b" for each bold letter of the body, and a "-" for others.
    std::string GetLooks() {
        std::string looks;
        auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
        for (int position = 0; position < host().GetStoryLength(id); ++position) {
            const int format =
                GetNode(GetBody(), qro_text::NODE_NONE, position, true)->GetFormatIndex();
            const bool isBold =
                format >= 0 && formats.Get(format)->GetBold() == qro_text::RunFormat::TOGGLE_ON;
            looks += isBold ? 'b' : '-';
        }
        return looks;
    }

    int AddBold() {
        qro_text::RunFormat bold;
        bold.SetBold(true);
        return document.builder.Add(bold);
    }
    void AddFloatingShape() {
        qro_write::ShapePosition position;
        position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
        document.builder.AddShape(500, 500, &position);
    }

    test_support::EditedDocument document;
    const int id = static_cast<int>(document.session.GetDocumentId());
};

TEST_F(TypedWordsTest, AWordLeavesWhatStandsBesideIt) {
    document.builder.BeginParagraph();
    AddFloatingShape();
    document.builder.AddText(u"Summer fair on Friday");
    document.builder.AddComment(u"really?", 9);
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"end");
    document.Open();
    const std::string before = document.Describe();

    for (const int position : {0, 1, 3})
        EXPECT_EQ(SelectWord(position), "Summer") << position;
    EXPECT_EQ(GetFocus().GetLow(), 1);
    EXPECT_TRUE(Type(u"Winter"));
    EXPECT_EQ(SelectWord(18), "Friday");
    EXPECT_EQ(GetFocus().GetHigh(), 22);
    EXPECT_TRUE(Type(u"Monday"));
    EXPECT_EQ(document.GetText(), "\x01Winter fair on Monday\x05\nend\n");
    EXPECT_EQ(GetCommented(), "on Monday");

    // The paragraph stays, and so does what is anchored there.
    document.Select(3, 3);
    document.Run(ActionId::SELECT_PARAGRAPH);
    EXPECT_TRUE(Type(u"Closed"));
    EXPECT_EQ(document.GetText(),
              "\x01"
              "Closed\x05\nend\n");
    EXPECT_TRUE(HasShape());
    while (document.session.GetUndoManager().CanUndo())
        Undo();
    EXPECT_EQ(document.Describe(), before);

    document.Select(0, 25);
    EXPECT_TRUE(Type(u"x"));
    EXPECT_FALSE(HasShape()) << "more than a paragraph was selected";
    EXPECT_EQ(GetCommented(), "none");
}

TEST_F(TypedWordsTest, ACommentThatBeginsInTheReplacedTextCoversTheNewOne) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"pay on Friday");
    document.builder.AddComment(u"really?", 6);
    document.builder.AddText(u" please");
    document.builder.EndParagraph();
    document.Open();
    const std::string before = document.Describe();
    ASSERT_EQ(GetCommented(), "Friday");

    EXPECT_TRUE(Replace(4, 13, u"tomorrow"));
    EXPECT_EQ(GetCommented(), "tomorrow");
    Undo();
    EXPECT_EQ(document.Describe(), before);
    EXPECT_TRUE(Replace(4, 13, u"on Monday"));
    EXPECT_EQ(GetCommented(), "Monday") << "the letters before it stay";
}

TEST_F(TypedWordsTest, ANewCommentStaysWhenTypingGoesOn) {
    document.builder.AddParagraph(u"until Friday");
    document.Open();
    document.Select(8, 8);
    EXPECT_TRUE(document.Run(ActionId::INSERT_COMMENT, std::u16string(u"a"), std::u16string(u"a"),
                             std::u16string(u"why?")));
    EXPECT_TRUE(Type(u"Monday"));
    EXPECT_EQ(GetCommented(), "Monday");
}

TEST_F(TypedWordsTest, CorrectionsKeepWhatHangsOnAWord) {
    const struct {
        std::u16string word;
        std::vector<std::u16string> texts;
    } cases[] = {
        {u"Prices", {u"Price", u"Prices"}},
        {u"Prices", {u"prices", u"rices", u"Rices"}},
        {u"Friday", {u"Monday"}},
        {u"I", {u"It", u"We"}},
        {u"\U0001F600", {u"\U0001F601", u"\U0001F601\U0001F601"}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(qro_base::ToUtf8(test.word));
        test_support::EditedDocument edited;
        const auto size = static_cast<int>(test.word.size());
        edited.builder.BeginParagraph();
        edited.builder.AddText(u"a ");
        edited.builder.AddText(test.word);
        edited.builder.AddComment(u"really?", size);
        edited.builder.AddText(u" b");
        edited.builder.EndParagraph();
        edited.builder.AddBookmark(u"mark", 2, 2 + size);
        edited.Open();
        edited.Select(3, 3);
        int end = 2 + size;
        for (const std::u16string& text : test.texts) {
            const std::string before = edited.Describe();
            const auto length = static_cast<int>(text.size());
            EXPECT_TRUE(edited.Run(ActionId::REPLACE_TEXT, 2, end, text, length,
                                   int{TypedBreak::PARAGRAPH}, true, false));
            end = 2 + length;
            qro_write::Document& content = *edited.session.GetDocument();
            const auto& bookmarks = content.GetMainStory()->GetBookmarkManager()->GetBookmarks();
            ASSERT_EQ(bookmarks.size(), 1u);
            EXPECT_EQ(bookmarks.front()->GetRange().GetStart(), 2);
            EXPECT_EQ(bookmarks.front()->GetRange().GetEnd(), end);
            const auto& comments = content.GetCommentManager().GetComments();
            ASSERT_EQ(comments.size(), 1u);
            EXPECT_EQ(comments.front()->GetRange().GetStart(), 2);
            EXPECT_EQ(comments.front()->GetRange().GetEnd(), end);
            EXPECT_EQ(edited.GetText(), "a " + qro_base::ToUtf8(text) + "\x05 b\n");
            if (edited.session.GetUndoManager().GetUndoCount() == 1)
                edited.ExpectReversible(before);
            edited.session.GetUndoManager().Clear();
        }
    }
}

// Keyboards count from where the selection began, whatever letters it has in common with the word.
TEST_F(TypedWordsTest, AWordTypedOverASelectionIsInOnePiece) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"Anna signs it");
    document.builder.AddComment(u"really?", 2);
    AddFloatingShape();
    document.builder.AddText(u" today.");
    document.builder.EndParagraph();
    document.Open();
    const std::string before = document.Describe();
    for (const std::u16string word : {u"yes", u"sold", u"Gone", u"today"}) {
        SCOPED_TRACE(qro_base::ToUtf8(word));
        document.Select(5, 21);
        int end = 21;
        for (size_t length = 1; length <= word.size(); ++length) {
            EXPECT_TRUE(Replace(5, end, word.substr(0, length), true));
            end = 5 + static_cast<int>(length);
            EXPECT_EQ(GetFocus().GetLow(), 5);
            EXPECT_EQ(GetFocus().GetHigh(), end);
        }
        EXPECT_TRUE(Replace(5, end, word + u" "));
        EXPECT_EQ(document.GetText(), "Anna " + qro_base::ToUtf8(word) + " \x05\x01.\n");
        while (document.session.GetUndoManager().CanUndo())
            Undo();
        EXPECT_EQ(document.Describe(), before);
    }
    // Words that stay keep what hangs on them.
    EXPECT_TRUE(Replace(5, 21, u"signed by her today"));
    EXPECT_EQ(document.GetText(), "Anna signed by her\x05\x01 today.\n");
}

// References show all of a name, and a comment asks about all of it.
TEST_F(TypedWordsTest, SeveralWordsTypedOverAnotherTextTakeItsPlace) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"for Meyer Ltd");
    document.builder.AddComment(u"still there?", 9);
    document.builder.AddText(u" only");
    document.builder.EndParagraph();
    document.builder.AddBookmark(u"client", 4, 13);
    document.Open();
    const std::string before = document.Describe();
    ASSERT_EQ(GetCommented(), "Meyer Ltd");

    document.Select(4, 13);
    for (const auto* word : {u"H", u"Hu", u"Huber", u"Huber "})
        EXPECT_TRUE(Type(word, word != std::u16string(u"Huber ")));
    for (const auto* word : {u"u", u"und", u"und "})
        EXPECT_TRUE(Type(word, word != std::u16string(u"und ")));
    EXPECT_TRUE(Type(u"Sohn"));
    EXPECT_EQ(GetBookmarked(), "Huber und Sohn");
    EXPECT_EQ(GetCommented(), "Huber und Sohn");
    const std::string typed = document.Describe();
    int steps = 0;
    for (; document.session.GetUndoManager().CanUndo(); ++steps)
        Undo();
    EXPECT_EQ(document.Describe(), before);
    EXPECT_TRUE(document.Run(ActionId::REDO, steps, true));
    EXPECT_EQ(document.Describe(), typed);

    // Whoever comes back to its end writes something else.
    document.Select(18, 18);
    EXPECT_TRUE(Type(u" of "));
    EXPECT_TRUE(Type(u"Ulm"));
    EXPECT_EQ(GetBookmarked(), "Huber und Sohn");
    EXPECT_EQ(GetCommented(), "Huber und Sohn");
}

TEST_F(TypedWordsTest, WordsPastedOverAnotherTextTakeItsPlace) {
    document.builder.AddParagraph(u"Huber AG");
    document.builder.BeginParagraph();
    document.builder.AddText(u"for Meyer Ltd");
    document.builder.AddComment(u"still there?", 9);
    document.builder.AddText(u" only");
    document.builder.EndParagraph();
    document.builder.AddBookmark(u"client", 13, 22);
    document.Open();
    const int plain = PasteContents::PLAIN_TEXT;
    document.Select(13, 22);
    EXPECT_TRUE(
        document.RunReversibly(ActionId::PASTE_CONTENTS, &plain, std::u16string(u"Moss"), 4));
    EXPECT_EQ(GetBookmarked(), "Moss");
    EXPECT_EQ(GetCommented(), "Moss");

    document.Select(0, 8);
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    document.Select(13, 17);
    const int copied = PasteContents::COPIED;
    EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &copied));
    EXPECT_EQ(GetBookmarked(), "Huber AG");
    EXPECT_EQ(GetCommented(), "Huber AG");
    EXPECT_EQ(GetFocus().GetLow(), 21);
}

TEST_F(TypedWordsTest, WhatFillsInAFormLooksLikeText) {
    qro_text::RunFormat pale;
    pale.SetStyleIndex(document.builder.AddStyle(qro_write::Style::CHARACTER, u"Placeholder Text"));
    document.builder.BeginParagraph();
    document.builder.AddText(u"Name: ");
    document.builder.AddText(u"Click here", document.builder.Add(pale));
    document.builder.EndParagraph();
    document.Open();
    const std::string before = document.Describe();
    const auto countPale = [&] {
        int count = 0;
        auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
        for (int position = 0; position < host().GetStoryLength(id) - 1; ++position) {
            const int format =
                GetNode(GetBody(), qro_text::NODE_NONE, position, true)->GetFormatIndex();
            count += format >= 0 && formats.Get(format)->HasStyleIndex();
        }
        return count;
    };
    // Who words the request anew still asks.
    EXPECT_TRUE(Replace(6, 11, u"Type"));
    EXPECT_EQ(countPale(), 9);
    Undo();
    EXPECT_EQ(countPale(), 10);

    document.Select(6, 16);
    for (const auto* word : {u"C", u"Ca", u"Carla"})
        EXPECT_TRUE(Type(word, true));
    EXPECT_TRUE(Type(u"Carla "));
    EXPECT_TRUE(Type(u"Meyer"));
    EXPECT_EQ(document.GetText(), "Name: Carla Meyer\n");
    EXPECT_EQ(countPale(), 0);
    while (document.session.GetUndoManager().CanUndo())
        Undo();
    EXPECT_EQ(document.Describe(), before);
}

TEST_F(TypedWordsTest, OnlyWhatIsTypedIntoALinkLooksLikeOne) {
    InitializeDocument(*document.session.GetDocument());
    qro_text::RunFormat link;
    link.SetStyleIndex(static_cast<int16_t>(
        getHyperlinkStyleIndex(document.session.GetDocument()->GetStyleManager())));
    const int format = document.builder.Add(link);
    document.builder.BeginParagraph();
    document.builder.BeginField().SetType(qro_write::FieldType::HYPERLINK);
    document.builder.AddText(u"HYPERLINK a");
    document.builder.SeparateField();
    document.builder.AddText(u"shop", format);
    document.builder.EndField();
    document.builder.EndParagraph();
    document.Open();
    // The field begins with a mark, its instruction and another mark.
    for (const auto& [position, isLink] : {std::pair(0, false), {15, true}, {18, false}}) {
        SCOPED_TRACE(position);
        EXPECT_TRUE(host().SetRange(id, position, position));
        EXPECT_TRUE(Type(u"x"));
        const int typed = GetNode(GetBody(), qro_text::NODE_NONE, position, true)->GetFormatIndex();
        const auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
        EXPECT_EQ(typed >= 0 && formats.Get(typed)->HasStyleIndex(), isLink);
        Undo();
    }

    // A link covers the colour of its words, and what is typed behind it shows that again.
    EXPECT_TRUE(host().SetRange(id, 0, 0));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_FONT_COLOR, false, 0xFF0000));
    EXPECT_TRUE(host().InsertHyperlinkInfo(id, false, u"a.org", u"", u"shop"));
    EXPECT_TRUE(Type(u"x"));
    const int typed =
        GetNode(GetBody(), qro_text::NODE_NONE, GetFocus().GetLow() - 1, true)->GetFormatIndex();
    EXPECT_TRUE(
        document.session.GetDocument()->GetFormatManager().GetRunFormats().Get(typed)->HasColor());
}

// Other programs colour links by hand, and equations have fonts of their own.
TEST_F(TypedWordsTest, TextBehindLinksAndEquationsLooksLikeTheTextBeforeThem) {
    qro_text::RunFormat link;
    link.SetBold(true);
    link.SetColor(qro_common::ColorValue::Rgb(0x11, 0x55, 0xCC));
    const int linkFormat = document.builder.Add(link);
    document.builder.BeginParagraph();
    document.builder.AddText(u"at ");
    document.builder.BeginField().SetType(qro_write::FieldType::HYPERLINK);
    document.builder.AddText(u"HYPERLINK a");
    document.builder.SeparateField();
    document.builder.AddText(u"shop", linkFormat);
    document.builder.EndField();
    document.builder.EndParagraph();
    qro_text::ParagraphNode& paragraph = document.builder.BeginParagraph();
    document.builder.AddText(u"Area ", linkFormat);
    test_support::EquationWriter equation(paragraph);
    equation.Begin<qro_math::MathNode>();
    equation.Add<qro_math::MathENode>(u"xy");
    equation.End();
    document.builder.EndParagraph();
    document.Open();
    const int lineEnd = static_cast<int>(document.GetText().find('\n'));
    const int textEnd = host().GetStoryLength(id) - 1;
    for (const auto& [position, isColored] : {std::pair(textEnd, true), {lineEnd, false}}) {
        EXPECT_TRUE(host().SetRange(id, position, position));
        EXPECT_TRUE(Type(u"x"));
        const int typed = GetNode(GetBody(), qro_text::NODE_NONE, position, true)->GetFormatIndex();
        ASSERT_GE(typed, 0);
        const qro_text::RunFormat& look =
            *document.session.GetDocument()->GetFormatManager().GetRunFormats().Get(typed);
        EXPECT_EQ(look.HasColor(), isColored) << position;
        EXPECT_TRUE(look.HasBold()) << position;
    }
}

TEST_F(TypedWordsTest, LettersKeepTheirLooks) {
    const int bold = AddBold();
    document.builder.BeginParagraph();
    document.builder.AddText(u"2");
    document.builder.AddText(u"nd", bold);
    document.builder.AddText(u" a");
    document.builder.AddText(u"word", bold);
    document.builder.EndParagraph();
    document.Open();
    document.Select(1, 1);
    document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                document.session.GetSelection());
    EXPECT_TRUE(Replace(0, 3, u"2nd", true));
    EXPECT_FALSE(document.session.GetUndoManager().CanUndo()) << "nothing has changed";
    EXPECT_TRUE(Replace(0, 3, u"2nds", true));
    EXPECT_EQ(GetLooks(), "-bbb--bbbb-");
    EXPECT_TRUE(Replace(0, 4, u"2rd", true));
    EXPECT_TRUE(Replace(0, 3, u"3rd", true));
    EXPECT_EQ(GetLooks(), "-bb--bbbb-");

    // The caret stands behind plain text, and the keyboard takes the bold word.
    EXPECT_TRUE(host().SetRange(id, 5, 5));
    EXPECT_TRUE(Replace(5, 9, u"Text", true));
    EXPECT_TRUE(Type(u"Texts"));
    EXPECT_TRUE(Type(u"x"));
    EXPECT_EQ(document.GetText(), "3rd aTextsx\n");
    EXPECT_EQ(GetLooks(), "-bb--bbbbbb-");
}

// Wherever the caret is, and whatever else is pressed before typing.
TEST_F(TypedWordsTest, AChosenFormatIsThatOfTheNextLetters) {
    document.builder.AddParagraph(u"Dear Bob");
    document.builder.AddParagraph(u"");
    document.Open();
    document.Select(8, 8);
    EXPECT_TRUE(Type(u" "));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    EXPECT_EQ(document.session.GetFormatContext().GetStatus().run.bold, 1);
    EXPECT_TRUE(document.Run(ActionId::CHANGE_PARAGRAPH_ALIGN, 1));
    EXPECT_TRUE(Type(u"B", true));
    EXPECT_TRUE(Type(u"By", true));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, false));
    // The keyboard may not know yet that the word has ended.
    EXPECT_TRUE(Replace(9, 11, u"Bye"));
    EXPECT_TRUE(Type(u"s"));
    EXPECT_EQ(document.GetText(), "Dear Bob Byes\n\n");
    EXPECT_EQ(GetLooks(), "---------bb----");

    // The mark decides in an empty line, and moving away forgets what was chosen.
    document.Select(14, 14);
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    EXPECT_TRUE(Type(u"b"));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, false));
    EXPECT_TRUE(host().SetRange(id, 13, 13));
    EXPECT_TRUE(host().SetRange(id, 15, 15));
    EXPECT_TRUE(Type(u"b"));
    EXPECT_EQ(GetLooks(), "---------bb---bbb");
}

TEST_F(TypedWordsTest, TypingGoesOnInTheLookOfItsPlace) {
    document.builder.AddParagraph(u"Title", -1, AddBold());
    document.builder.AddParagraph(u"hello there");
    document.Open();
    document.Select(2, 2);
    document.Run(ActionId::FIND, std::u16string(u"hello"), false, false, int{FindContext::FORWARD});
    EXPECT_TRUE(Type(u"bye"));
    EXPECT_TRUE(host().SetRange(id, 3, 3));
    EXPECT_TRUE(Type(u"x"));
    EXPECT_TRUE(host().SetRange(id, 12, 12));
    EXPECT_TRUE(Type(u"x"));
    EXPECT_EQ(document.GetText(), "Titxle\nbye txhere\n");
    EXPECT_EQ(GetLooks(), "bbbbbbb-----------");
}

// Whatever else is done before the next words come.
TEST_F(TypedWordsTest, ANewLineLooksLikeTheTextBeforeTheCaret) {
    document.builder.AddParagraph(u"");
    document.Open();
    document.Select(0, 0);
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    EXPECT_TRUE(Type(u"Title"));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, false));
    const std::string before = document.Describe();
    EXPECT_TRUE(Type(u"\n"));
    document.ExpectReversible(before);
    EXPECT_TRUE(document.Run(ActionId::CHANGE_PARAGRAPH_ALIGN, 1));
    EXPECT_TRUE(Type(u"text"));
    EXPECT_EQ(GetLooks(), "bbbbb------");

    // Enter within a line leaves the rest of it as it was.
    EXPECT_TRUE(host().SetRange(id, 3, 3));
    EXPECT_TRUE(Type(u"\n"));
    EXPECT_EQ(document.GetText(), "Tit\nle\ntext\n");
    EXPECT_EQ(GetLooks(), "bbbbbb------");
}

// The mark of a line looks like the words that it began with.
TEST_F(TypedWordsTest, WhatIsInsertedAtTheEndOfALineLooksLikeTypedText) {
    document.builder.SetSectionProperties({});
    document.builder.AddParagraph(u"");
    document.Open();
    const std::string opened = document.Describe();
    const test_support::TemporaryFolder folder;
    const std::string picture = folder.Write("picture.bmp", test_support::MakeSmallPicture());
    const auto insertPicture = [&] {
        return document.Run(ActionId::INSERT_PICTURE, picture, 500, 500) &&
               host().ChangeRangeForInputOnShape(id);
    };
    const std::pair<const char*, std::function<bool()>> insertions[] = {
        {"page break", [&] { return host().InsertPageBreak(id, false); }},
        {"section break", [&] { return host().InsertNextPageSectionBreak(id); }},
        {"table", [&] { return host().InsertTable(id, 1, 2); }},
        {"picture", insertPicture},
        {"date",
         [&] {
             return host().InsertFieldDateTime(id, qro_write::FieldType::DATE, false, nullptr);
         }},
        {"link", [&] { return host().InsertHyperlinkInfo(id, false, u"a.org", u"", u"shop"); }},
        {"typed page break",
         [&] {
             return document.Run(ActionId::REPLACE_TEXT, 5, 5, std::u16string(u"\n"), 1,
                                 int{TypedBreak::PAGE}, false, true);
         }},
    };
    for (const auto& [name, insert] : insertions) {
        for (const bool isChosen : {false, true}) {
            SCOPED_TRACE(std::string(name) + (isChosen ? ", bold again" : ""));
            document.Select(0, 0);
            EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
            EXPECT_TRUE(Type(u"To:"));
            EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, false));
            EXPECT_TRUE(Type(u"me"));
            if (isChosen)
                EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
            EXPECT_TRUE(insert());
            EXPECT_TRUE(Type(u"next"));
            const std::string looks = GetLooks();
            EXPECT_EQ(looks.substr(0, 5), "bbb--");
            const size_t typed = static_cast<size_t>(GetFocus().GetLow()) - 4;
            EXPECT_EQ(looks.substr(typed, 4), isChosen ? "bbbb" : "----") << looks;
            // What ends the paragraph or the story may be the old mark.
            const std::string inserted = looks.substr(5, typed - 5);
            EXPECT_EQ(inserted.find(isChosen ? '-' : 'b'), std::string::npos) << looks;
            while (document.session.GetUndoManager().CanUndo())
                Undo();
            EXPECT_EQ(document.Describe(), opened);
        }
    }
}

// The keyboard removes letters one by one and sends new ones.
TEST_F(TypedWordsTest, WhatIsTypedForDeletedTextLooksLikeIt) {
    const int bold = AddBold();
    document.builder.BeginParagraph();
    document.builder.AddText(u"Tilte", bold);
    document.builder.AddText(u" of it");
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"end", -1, bold);
    document.Open();
    const struct {
        const char* name;
        int caret;
        int deleted;  // with the Backspace key; below 0 with the Delete key
        std::string looks;
    } cases[] = {
        {"into the bold word", 11, 9, "bbb-bbbb"},
        {"up to the bold word", 11, 6, "bbbbb--bbbb"},
        {"a letter behind it", 5, -1, "bbbbbb------bbbb"},
        {"the start of a line", 12, 1, "bbbbb-------bbbb"},
    };
    for (const auto& [name, caret, deleted, looks] : cases) {
        SCOPED_TRACE(name);
        EXPECT_TRUE(host().SetRange(id, caret, caret));
        for (int count = 0; count < std::abs(deleted); ++count) {
            const int position = GetFocus().GetLow() - (deleted > 0);
            Replace(position, position + 1, u"");
        }
        EXPECT_TRUE(Type(u"x"));
        EXPECT_EQ(GetLooks(), looks);
        while (document.session.GetUndoManager().CanUndo())
            Undo();
    }

    // What was chosen stays chosen.
    EXPECT_TRUE(host().SetRange(id, 11, 11));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    Replace(10, 11, u"");
    EXPECT_TRUE(Type(u"x"));
    EXPECT_EQ(GetLooks(), "bbbbb-----b-bbbb");
}

TEST_F(TypedWordsTest, AnUndoTakesBackALine) {
    document.builder.AddParagraph(u"");
    document.Open();
    document.Select(0, 0);
    const auto typeWord = [&](const std::u16string& word) {
        for (size_t length = 1; length <= word.size(); ++length) {
            EXPECT_TRUE(Type(word.substr(0, length), true));
            // Where keyboards leave the caret.
            EXPECT_TRUE(host().SetRange(id, GetFocus().GetLow(), GetFocus().GetHigh()));
        }
        EXPECT_TRUE(Type(word));
    };
    typeWord(u"one");
    EXPECT_TRUE(Type(u" "));
    typeWord(u"two");
    EXPECT_TRUE(Type(u"\n"));
    typeWord(u"teh");
    EXPECT_TRUE(Replace(8, 11, u"the"));  // as an automatic correction
    EXPECT_TRUE(Type(u" "));
    typeWord(u"end");
    EXPECT_TRUE(host().SetRange(id, 0, 0));
    EXPECT_TRUE(Type(u"x"));
    for (const char* expected :
         {"one two\nthe end\n", "one two\nthe\n", "one two\nteh\n", "one two\n\n", "\n"}) {
        Undo();
        EXPECT_EQ(document.GetText(), expected);
    }
    EXPECT_FALSE(document.session.GetUndoManager().CanUndo());
}

// Before its first change, a keyboard sends the word as it was.
TEST_F(TypedWordsTest, AWordTakenForComposingIsAStepOfItsOwn) {
    document.builder.AddParagraph(u"one two");
    document.Open();
    document.Select(0, 0);
    EXPECT_TRUE(Type(u"No "));
    document.Select(8, 8);
    EXPECT_TRUE(Replace(7, 10, u"two", true));
    EXPECT_TRUE(Type(u"tw", true));
    EXPECT_TRUE(Type(u"twi", true));
    // One that is sent again changes nothing, either.
    EXPECT_TRUE(Type(u"twi", true));
    EXPECT_TRUE(Type(u"twice"));
    for (const char* expected : {"No one two\n", "one two\n"}) {
        Undo();
        EXPECT_EQ(document.GetText(), expected);
    }
}

TEST_F(TypedWordsTest, NumbersAndHyphensArePartsOfWords) {
    document.builder.AddParagraph(u"for 1,210.00, or 3. Fig.4");
    qro_text::ParagraphNode& paragraph = document.builder.BeginParagraph();
    document.builder.AddText(u"op");
    qro_write::NodeUtils::AppendSoftHyphenNode(paragraph, nullptr, 0);
    document.builder.AddText(u"tion");
    document.builder.EndParagraph();
    document.Open();
    for (const int position : {4, 5, 9, 11})
        EXPECT_EQ(SelectWord(position), "1,210.00") << position;
    EXPECT_EQ(SelectWord(17), "3");
    EXPECT_EQ(SelectWord(20), "Fig");

    const std::string hyphened = document.GetText();
    EXPECT_EQ(SelectWord(27), "op\xC2\xADtion");
    EXPECT_TRUE(Type(u"op\u00ADtions"));
    EXPECT_EQ(document.GetText(), std::string(hyphened).insert(hyphened.size() - 1, "s"));
}

// They take what stands before the caret for a word when it comes there.
TEST_F(TypedWordsTest, KeyboardsLeaveEquationsAndNotesAlone) {
    qro_text::ParagraphNode& paragraph = document.builder.BeginParagraph();
    document.builder.AddText(u"Area ");
    test_support::EquationWriter equation(paragraph);
    equation.Begin<qro_math::MathNode>();
    equation.Add<qro_math::MathENode>(u"xy");
    equation.End();
    const auto end = static_cast<int>(paragraph.GetSize());
    document.builder.AddText(u", prise");
    document.builder.AddFootnote(u"note");
    document.builder.AddText(u" too");
    document.builder.EndParagraph();
    document.Open();
    const std::string text = document.GetText();
    const std::string before = document.Describe();
    const auto expectTyped = [&](const std::string& typed) {
        EXPECT_EQ(document.GetText(), std::string(text).insert(static_cast<size_t>(end), typed));
    };
    ASSERT_EQ(GetText(end - 2, end), "xy");
    document.Select(end, end);
    EXPECT_TRUE(Replace(end - 2, end, u"xy", true));
    EXPECT_FALSE(document.session.GetUndoManager().CanUndo());
    for (const auto& [word, typed] :
         {std::pair(u"xys", "s"), {u"xyst", "st"}, {u"xyt", "t"}, {u"xy", ""}, {u"xy", ""}}) {
        EXPECT_TRUE(Type(word, true));
        expectTyped(typed);
    }
    EXPECT_TRUE(Type(u"xy "));
    expectTyped(" ");
    while (document.session.GetUndoManager().CanUndo())
        Undo();
    EXPECT_EQ(document.Describe(), before);

    const std::u16string sentence = host().GetText(id, end + 2, 10);
    ASSERT_EQ(sentence, u"prise\x02 too");
    EXPECT_TRUE(Replace(end + 2, end + 12, u"price\x02 too"));
    EXPECT_EQ(document.GetText(), std::string(text).replace(text.find("prise"), 5, "price"));
    EXPECT_EQ(GetNode(GetBody(), qro_text::NODE_NONE, end + 7, true)->GetNodeType(),
              qro_text::NODE_FOOTNOTE_REF);
}

TEST_F(TypedWordsTest, BackspaceRemovesOneOfTwoEquations) {
    qro_text::ParagraphNode& paragraph = document.builder.BeginParagraph();
    for (const char16_t* letter : {u"x", u"y"}) {
        test_support::EquationWriter equation(paragraph);
        equation.Begin<qro_math::MathNode>();
        equation.Add<qro_math::MathENode>(letter);
        equation.End();
    }
    const auto end = static_cast<int>(paragraph.GetSize());
    document.builder.EndParagraph();
    document.Open();
    const std::string text = document.GetText();
    document.Select(end, end);
    EXPECT_FALSE(Replace(end - 1, end, u""));
    EXPECT_EQ(document.GetText(), text.substr(0, static_cast<size_t>(end / 2)) + "\n");
}

TEST_F(TypedWordsTest, TypingOverAllLeavesOneParagraph) {
    document.builder.AddParagraph(u"one");
    document.builder.AddParagraph(u"two");
    document.builder.AddParagraph(u"");
    document.Open();
    document.Select(0, 0);
    document.Run(ActionId::SELECT_ALL);
    const std::string before = document.Describe();
    EXPECT_TRUE(Type(u"x"));
    EXPECT_EQ(document.GetText(), "x\n");
    document.ExpectReversible(before);
}

}  // namespace

/*
 * Runs editing commands on small documents and compares the text, the selection or the format
 * status that results. Content is built first and then opened; after that a test selects a place
 * and runs actions by their id. Positions count characters, and where a table or a field puts
 * marks between the words, tests search the text for them. Selecting decides what the next command
 * and the next status refer to, so the order of these calls matters.
 */
#include <functional>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/text/InsertBreak.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write_ctrl;
using qro_text::RunFormat;

namespace {

// Buttons pressed where people press them: behind the word being typed, on a picture, in a table.
class ButtonPlacesTest : public testing::Test {
protected:
    // Refreshes first, so that the status fits the present document and selection. The result is a
    // reference into the context, which the next call changes, so tests that compare before and
    // after keep a copy.
    const WriteFormatStatus& GetStatus() {
        FormatContext& context = document.session.GetFormatContext();
        context.Refresh(*document.session.GetDocument(), document.session.GetSelection());
        return context.GetStatus();
    }
    // Replaces whatever is selected, or inserts at a bare caret. While composing, the word isn't
    // finished yet, and the last argument is the opposite of that flag.
    bool Type(const std::u16string& text, bool composing) {
        const Range focus = *document.session.GetSelection().GetFocusRange();
        return document.Run(ActionId::REPLACE_TEXT, focus.start, focus.end, text,
                            static_cast<int>(text.size()), 0, composing, !composing);
    }
    qro_write::CellNode& GetCell(int position) {
        return static_cast<qro_write::CellNode&>(*GetNode(
            *document.session.GetDocument()->GetMainStory(), qro_text::NODE_CELL, position, false));
    }
    // "a1", "b1", "a2" and "b2", from the start of the body on.
    void OpenTable() {
        document.builder.BeginTable(-1, {2000, 2000});
        for (const auto& [left, right] : {std::pair(u"a1", u"b1"), std::pair(u"a2", u"b2")}) {
            document.builder.BeginRow();
            document.builder.AddCell(left);
            document.builder.AddCell(right);
            document.builder.EndRow();
        }
        document.builder.EndTable();
        document.builder.AddParagraph(u"end");
        document.Open();
    }

    test_support::EditedDocument document;
};

TEST_F(ButtonPlacesTest, WhatIsInsertedComesBehindTheWordBeingTyped) {
    document.builder.AddParagraph(u"");
    document.Open();
    // Begins each case with a composed word and then undoes until nothing is left to undo, so that
    // the next case finds the empty paragraph again. The text has to be read before that.
    const auto insert = [&](const std::function<bool()>& command) {
        EXPECT_TRUE(Type(u"Anna", true));
        EXPECT_TRUE(command());
        const std::string text = document.GetText();
        while (document.Run(ActionId::UNDO, 1, true)) {
        }
        document.Select(0, 0);
        return text;
    };
    // The literal is split because \x14 followed by 1 would be read as one longer hex escape. The
    // three marks enclose a field: its code stands between the first two, its result, 1, after the
    // second.
    EXPECT_EQ(insert([&] {
                  return document.Run(ActionId::INSERT_FIELD_NUMBER, int(FieldType::PAGE), false,
                                      0);
              }),
              "Anna\x13 PAGE \x14"
              "1\x15\n");
    EXPECT_EQ(insert([&] {
                  return document.Run(ActionId::INSERT_FIELD_TOC, int(FieldType::TOC), false, true,
                                      true, 2, false, 0);
              }).substr(0, 4),
              "Anna");
    EXPECT_EQ(insert([&] { return document.Run(ActionId::INSERT_TABLE, 1, 1); }).substr(0, 5),
              "Anna\n");
    // A link's dialog has shown the word, and gives back what it becomes.
    const std::string link = insert([&] {
        return document.Run(ActionId::INSERT_HYPERLINK, false, false,
                            std::u16string(u"http://a.b/"), std::u16string(),
                            std::u16string(u"Anna Miller"));
    });
    // The first and the last place are the same if the word is there once, so the dialog's text
    // has replaced it and not been put beside it. They would also agree if the word was missing,
    // which the next line rules out.
    EXPECT_EQ(link.find("Anna"), link.rfind("Anna"));
    EXPECT_NE(link.find("Anna Miller"), std::string::npos);
}

TEST_F(ButtonPlacesTest, PicturesInLineMoveWithTheirParagraph) {
    document.builder.AddParagraph(u"text");
    document.builder.BeginParagraph();
    const auto& picture = document.builder.AddShape(500, 500);
    document.builder.EndParagraph();
    document.builder.BeginParagraph();
    auto& box = document.builder.AddShape(3000, 500);
    const int words = document.builder.AddTextBox(box, u"words").GetId();
    document.builder.EndParagraph();
    document.Open();
    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    const auto select = [&](const qro_drawing::Shape& shape) {
        selectShapes(document.session, {body.FindShapeNode(shape.GetShapeId())});
    };
    const auto getAlign = [&](int position, int storyId = -1) {
        document.Select(position, position, storyId);
        return GetStatus().paragraph.align;
    };
    // The first paragraph takes 0 to 4 with its end, so the picture's paragraph begins at 5 and
    // that of the box at 7.
    select(picture);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_ALIGN, 1));
    EXPECT_EQ(GetStatus().paragraph.align, 1);
    EXPECT_EQ(getAlign(5), 1);
    EXPECT_EQ(getAlign(0), 0);
    // In a shape with words, these are meant.
    select(box);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_ALIGN, 1));
    EXPECT_EQ(getAlign(7), 0);
    EXPECT_EQ(getAlign(0, words), 1);
}

TEST_F(ButtonPlacesTest, AColumnIsReadWithoutItsNeighbours) {
    OpenTable();
    // The text is ASCII, so an offset in the string can serve as a position in the document.
    const int below = static_cast<int>(document.GetText().find("a2"));
    SelectCells(document.session, GetCell(0), GetCell(below));
    ASSERT_EQ(document.session.GetSelection().GetType(), WriteSelection::CELLS);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_BOLD, true));
    // In the text, b1 lies between a1 and a2 and isn't bold, yet it mustn't turn the answer into
    // MIXED.
    EXPECT_EQ(GetStatus().run.bold, 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_ALIGN, 1));
    EXPECT_EQ(GetStatus().paragraph.align, 1);
    // Cells that differ among themselves are told as such.
    SelectCells(document.session, GetCell(0), GetCell(3));
    // Position 3 is in b1, after the two letters of a1 and the end of its cell. Of these two cells
    // only a1 is bold.
    EXPECT_EQ(GetStatus().run.bold, FormatStatusValue::MIXED);
}

TEST_F(ButtonPlacesTest, BreaksLeaveRowsWhole) {
    OpenTable();
    const int below = static_cast<int>(document.GetText().find("a2"));
    document.Select(below, below);
    // Neither a caret in a cell nor selected cells accept a page break, and the command answers
    // with false. Behind the table it succeeds.
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_BREAK, int{BREAK_SPEC::PAGE}, false));
    SelectCells(document.session, GetCell(below), GetCell(below + 3));
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_BREAK, int{BREAK_SPEC::PAGE}, false));
    const int behind = static_cast<int>(document.GetText().find("end"));
    document.Select(behind, behind);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_BREAK, int{BREAK_SPEC::PAGE}, false));
}

// Keyboards delete the character before the selection.
TEST_F(ButtonPlacesTest, BackspaceEmptiesSelectedCellsWhereverTheyBegin) {
    OpenTable();
    const std::string text = document.GetText();
    // From b1 the selection is a column, from a2 a row; both end in b2.
    for (const char* first : {"b1", "a2"}) {
        const int start = static_cast<int>(text.find(first));
        SelectCells(document.session, GetCell(start), GetCell(static_cast<int>(text.find("b2"))));
        const int told =
            getRange(document.session.GetSelection(), *document.session.GetDocument())->start;
        // The character named here lies before the selection, for b1 still in the first cell, and
        // yet it is the selected cells that have to be emptied.
        document.Run(ActionId::REPLACE_TEXT, told - 1, told, std::u16string(), 0, 0, false, true);
        EXPECT_EQ(document.GetText().find(first), std::string::npos) << first;
        EXPECT_EQ(document.GetText().find("b2"), std::string::npos) << first;
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    }
}

TEST_F(ButtonPlacesTest, TypingGoesOnBehindADropCapital) {
    RunFormat look;
    look.SetBold(true);
    look.SetColor(qro_common::Color(qro_common::ColorValue::Rgb(0xFF, 0, 0)));
    const int style =
        document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"Story", -1, {.run = look});
    qro_text::ParagraphFormat format;
    format.SetStyleIndex(style);
    document.builder.AddParagraph(u"Once upon a time", document.builder.Add(format));
    document.Open();
    document.Select(16, 16);
    const RunFormatStatus text = GetStatus().run;
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_PARAGRAPH_DROP_CAP, 1));
    EXPECT_TRUE(Type(u" there", false));
    // The capital has moved to a paragraph of its own. The caret stood at 16 and has to be at 17
    // now, one further for the new paragraph end, or the typed words would land before the last
    // letter.
    EXPECT_EQ(document.GetText(), "O\nnce upon a time there\n");
    document.Select(0, 1);
    const RunFormatStatus letter = GetStatus().run;
    EXPECT_EQ(letter.bold, 1);
    EXPECT_EQ(letter.fontIndex, text.fontIndex);
    EXPECT_TRUE(letter.color == text.color);
}

TEST_F(ButtonPlacesTest, AWordOfAHeadingLooksLikeItAgainWithoutItsLink) {
    RunFormat look;
    look.SetColor(qro_common::Color(qro_common::ColorValue::Rgb(0, 0, 0xFF)));
    qro_text::ParagraphFormat format;
    format.SetStyleIndex(
        document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"Head", -1, {.run = look}));
    document.builder.AddParagraph(u"blue words", document.builder.Add(format));
    document.Open();
    document.Select(0, 4);
    EXPECT_TRUE(document.Run(ActionId::INSERT_HYPERLINK, false, true,
                             std::u16string(u"http://a.b/"), std::u16string(), std::u16string()));
    const int word = static_cast<int>(document.GetText().find("blue"));
    // One letter of the link is enough to take all of it away.
    document.Select(word, word + 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_HYPERLINK));
    EXPECT_EQ(document.GetText(), "blue words\n");
    document.Select(0, 10);
    // This asks about all ten characters at once, so a word left with a colour of its own would be
    // noticed.
    EXPECT_TRUE(GetStatus().run.colorDecidable);
}

TEST_F(ButtonPlacesTest, AWordHasItsOwnColourAgainWithoutItsLink) {
    RunFormat red;
    red.SetColor(qro_common::Color(qro_common::ColorValue::Rgb(0xFF, 0, 0)));
    qro_write::Style link(qro_write::Style::CHARACTER);
    link.SetName(u"Hyperlink");
    link.SetBuiltIn(true);
    document.session.GetDocument()->GetStyleManager().AddStyle(link);
    document.builder.AddParagraph(u"red", -1, document.builder.Add(red));
    document.Open();
    document.Select(0, 3);
    const qro_common::Color colour = GetStatus().run.color;
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_HYPERLINK, false, true,
                                       std::u16string(u"http://a.b/"), std::u16string(),
                                       std::u16string()));
    const int word = static_cast<int>(document.GetText().find("red"));
    document.Select(word, word + 3);
    // Makes sure that the link did change the colour, or getting it back at the end would prove
    // nothing.
    EXPECT_FALSE(GetStatus().run.color == colour) << "links look like links";
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_HYPERLINK));
    document.Select(0, 3);
    EXPECT_TRUE(GetStatus().run.color == colour);
}

TEST_F(ButtonPlacesTest, TheWordJustTypedIsSelected) {
    document.builder.AddParagraph(u"one  two");
    document.Open();
    // The first word takes 0 to 3, the two spaces 3 to 5 and the second word 5 to 8. A caret right
    // behind a word takes that word (3), one right before a word takes the one ahead (5), and one
    // between the spaces takes just these (4).
    const struct {
        int caret;
        int start;
        int end;
    } cases[] = {{8, 5, 8}, {3, 0, 3}, {4, 3, 5}, {5, 5, 8}};
    for (const auto& test : cases) {
        document.Select(test.caret, test.caret);
        EXPECT_TRUE(document.Run(ActionId::SELECT_WORD));
        EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetLow(), test.start);
        EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetHigh(), test.end);
    }
}

// Whatever else is pressed before typing, and in the middle of a line, too.
TEST_F(ButtonPlacesTest, CentringLeavesTheChosenFormat) {
    document.builder.AddParagraph(u"Dear Bob and Ann");
    document.Open();
    document.Select(8, 8);
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_PARAGRAPH_ALIGN, 1));
    // Read without a refresh, to see what the session itself keeps: at a bare caret, bold isn't in
    // the text yet but only chosen for what is typed next.
    EXPECT_EQ(document.session.GetFormatContext().GetStatus().run.bold, 1);
    EXPECT_TRUE(Type(u"by", false));
    document.Select(8, 10);
    EXPECT_EQ(GetStatus().run.bold, 1);
}

}  // namespace

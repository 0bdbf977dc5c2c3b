/*
 * Checks the questions a host application asks of an open document through the native interface:
 * its text, where the selection is, which commands apply, the formats of table cells, what was
 * copied, what lies at a point, the pages and the document's properties. A test usually fills the
 * document through its builder, calls Open, sets a selection and compares what host() answers.
 * Most expected numbers are positions in the story, where a letter, a mark, a shape and the begin,
 * separator and end of a field take one place each. The selection belongs to the session, so an
 * answer can depend on the last Select or SetRange before it.
 */
#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "fonts/FontManager.h"
#include "support/EditedDocument.h"
#include "text/formats/RunFonts.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/DocumentInformation.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/settings/DocumentSummaryProperties.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;

namespace {

// A new fixture is built for each test, so neither the text nor the selection carries over from
// one test to the next.
class HostQueriesTest : public testing::Test {
protected:
    // The cast is not checked at run time, so module 0 has to be the one that implements
    // WriteNativeInterface.
    WriteNativeInterface& host() {
        return static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    }

    // A table of two rows with two cells each, which hold one letter.
    void AddTable() {
        // A row takes 5 positions: a letter and a mark for each of its two cells, and one for the
        // end of the row. The table therefore takes 10, which the positions in the tests below
        // rely on.
        document.builder.BeginTable(-1, {2000, 2000});
        for (const char16_t* row : {u"ab", u"cd"}) {
            document.builder.BeginRow();
            // Both views have length 1: row points at the first letter of the pair, row + 1 at the
            // second.
            document.builder.AddCell({row, 1});
            document.builder.AddCell({row + 1, 1});
            document.builder.EndRow();
        }
        document.builder.EndTable();
    }

    EditedDocument document;
    // Members are initialised in the order they are declared, so this has to stay below document,
    // whose session it reads.
    const int id = document.session.GetDocumentId();
};

// The first paragraph takes 15 positions: "ab" and the tab 0 to 2, the shape 3, the field's begin
// 4, its code 5 to 10, its separator 11, "3" 12, its end 13 and the paragraph's mark 14. The
// shape, the field's marks and its code are left out of the text that GetText returns.
TEST_F(HostQueriesTest, ReadsTextWithoutItsMarks) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"ab\t");
    document.builder.AddShape(100, 100);
    document.builder.BeginField();
    document.builder.AddText(u" PAGE ");
    document.builder.SeparateField();
    document.builder.AddText(u"3");
    document.builder.EndField();
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"more  blanks");
    document.Open();

    EXPECT_EQ(host().GetText(id, 0, std::numeric_limits<int>::max()), u"ab\t3\nmore  blanks\n");
    // The last argument is a count and not an end, or 1 to 1 would be empty. A start behind the
    // text or before it gives an empty string.
    EXPECT_EQ(host().GetText(id, 1, 1), u"b");
    EXPECT_EQ(host().GetText(id, 500, 1), u"");
    EXPECT_EQ(host().GetTextInBody(id, -1, 5), u"");
    // Selected backwards, from 3 to 0, the text still comes in reading order.
    document.Select(3, 0);
    EXPECT_EQ(host().GetSelectedText(id), u"ab\t");
    EXPECT_TRUE(host().IsModificableForSelectedText(id));
    document.Select(0, 4);
    EXPECT_FALSE(host().IsModificableForSelectedText(id));  // the shape

    const int length = host().GetStoryLength(id);
    // The second paragraph has 12 letters and a mark, so it starts 13 before the end: 28 - 13 =
    // 15.
    const int second = length - 13;
    std::u16string characters;
    // The first and the last position lie outside the story and read as a line break. Unlike
    // GetText, GetChar also tells of the shape at 3 (\x01) and the field's begin at 4 (\x13).
    for (int position : {-1, 0, 2, 3, 4, second - 1, second, length})
        characters += host().GetChar(id, position);
    EXPECT_EQ(characters, u"\na\t\x01\x13\nm\n");
    document.Select(second, second);
    // With true it is the character behind the caret, with false the one before it, here the mark
    // of the first paragraph.
    EXPECT_EQ(host().GetCharOnCaret(id, true), U'm');
    EXPECT_EQ(host().GetCharOnCaret(id, false), U'\n');

    document.session.GetDocumentView()->GetInformedSelection().SetCaret(-1, 0);
    // "more" takes second to second + 3, so the pair names the places of the two blanks. The end
    // of the searched range is exclusive: up to second + 4 no blank is found.
    EXPECT_EQ(host().GetWhitespaceRange(id, second, length), std::pair(second + 4, second + 5));
    EXPECT_EQ(host().GetWhitespaceRange(id, second, second + 4), std::nullopt);
}

// "text" and its mark take 0 to 4, the table 5 to 14, "end" 15 to 17 and the last mark 18, so the
// story is 19 long.
TEST_F(HostQueriesTest, TellsWhereTheSelectionIs) {
    document.builder.AddParagraph(u"text");
    AddTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    constexpr int TABLE = 5;
    constexpr int TABLE_SIZE = 10;

    document.Select(2, 2);
    EXPECT_TRUE(host().HasCaret(id) && host().IsCaretInBody(id) && !host().IsCaretInTable(id));
    // Made backwards, the range keeps its direction: its start is 4, where the selection began,
    // and not the lower position.
    document.Select(4, 2);
    EXPECT_TRUE(host().HasSelection(id));
    EXPECT_EQ(host().GetRange(id)->start, 4);
    document.Select(TABLE, TABLE);
    EXPECT_TRUE(host().IsCaretInTable(id));
    // The end is exclusive, so 5 to 15 is exactly the table. One position more takes in the "e" of
    // "end", and the selection no longer counts as inside the table.
    document.Select(TABLE, TABLE + TABLE_SIZE);
    EXPECT_TRUE(host().IsCaretInTable(id));
    EXPECT_TRUE(host().CanInsertRows(id, 4));
    EXPECT_FALSE(host().CanInsertRows(id, 3));
    document.Select(TABLE, TABLE + TABLE_SIZE + 1);
    EXPECT_FALSE(host().IsCaretInTable(id));

    // What the host sets stays in the story.
    EXPECT_TRUE(host().SetRange(id, -5, 1000));
    EXPECT_EQ(host().GetRange(id)->start, 0);
    EXPECT_EQ(host().GetRange(id)->end, host().GetStoryLength(id));
    // A range may end at 19, behind the last mark, but a caret is held at 18, since text has to go
    // before that mark.
    EXPECT_TRUE(host().SetRange(id, 1000, 1000));
    EXPECT_EQ(host().GetRange(id)->start, host().GetStoryLength(id) - 1) << "before the last mark";

    // Deleting forwards ends before the next cell, backwards at the paragraph's start.
    document.Select(TABLE, TABLE);
    // The caret is at the start of the range, so this deletes forwards. Of 5 to 8 only the "a" at
    // 5 remains, because 6 is the mark of the cell. The range 5 to 6 needs no change, which is
    // answered with nullopt.
    EXPECT_EQ(host().AdjustDeleteRange(id, TABLE, TABLE + 3), std::pair(TABLE, TABLE + 1));
    EXPECT_EQ(host().AdjustDeleteRange(id, TABLE, TABLE + 1), std::nullopt);
    // Now the caret is at the end of the range, so it deletes backwards: 5 to 15 shrinks to 14 to
    // 15, the one position before the caret.
    document.Select(TABLE + TABLE_SIZE, TABLE + TABLE_SIZE);
    EXPECT_EQ(host().AdjustDeleteRange(id, TABLE, TABLE + TABLE_SIZE),
              std::pair(TABLE + TABLE_SIZE - 1, TABLE + TABLE_SIZE));
}

// A keyboard may slide the caret on a step at a time.
TEST_F(HostQueriesTest, ACaretLeavesWhatFieldsHide) {
    // The begin of a field, its code and its separator take a place each.
    const auto addField = [&](std::u16string_view result) -> qro_write::Field& {
        qro_write::Field& field = document.builder.BeginField();
        document.builder.AddText(u"xy");
        document.builder.SeparateField();
        document.builder.AddText(result);
        document.builder.EndField();
        return field;
    };
    // The "a" is at 0. The link has its begin at 1, its code at 2 and 3, its separator at 4,
    // "link" at 5 to 8 and its end at 9. The field without a result has its begin at 10, its code
    // at 11 and 12, its separator at 13 and its end at 14. The "b" is at 15.
    document.builder.BeginParagraph();
    document.builder.AddText(u"a");
    qro_write::Field& link = addField(u"link");
    addField(u"");
    document.builder.AddText(u"b");
    document.builder.EndParagraph();
    document.Open();
    // A caret set into hidden text moves on in the direction it came from. From 1 to 2 it goes to
    // 5, before the shown "link"; from 5 to 4 it goes back to 1. With the code shown the result is
    // hidden instead, so 1 to 6 ends at 10, and 10 to 9 at 4. Without a result, 10 to 11 runs on
    // to 15.
    const struct {
        int from, to;
        int shown, codeShown;
    } cases[] = {
        {1, 2, 5, 2},  {1, 4, 5, 4},     {5, 4, 1, 4},     {1, 6, 6, 10},    {9, 9, 9, 10},
        {10, 9, 9, 4}, {10, 11, 15, 15}, {15, 14, 14, 14}, {15, 12, 10, 10},
    };
    for (const auto& test : cases) {
        for (const bool showsCode : {false, true}) {
            // Only the first field changes, so the cases in the second one expect the same place
            // both times.
            link.SetFlag(qro_write::Field::FLAG_CODE_SHOWN, showsCode);
            document.Select(test.from, test.from);
            EXPECT_TRUE(host().SetRange(id, test.to, test.to));
            EXPECT_EQ(host().GetRange(id)->start, showsCode ? test.codeShown : test.shown)
                << test.from << " to " << test.to << (showsCode ? ", code" : "");
        }
    }
}

// Keyboards set what they were told, and then the place where they want to write.
TEST_F(HostQueriesTest, SelectsTextInPlaceOfCells) {
    document.builder.AddParagraph(u"text");
    AddTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    const auto findCell = [&](int offset) -> qro_write::CellNode& {
        return static_cast<qro_write::CellNode&>(*GetNode(body, qro_text::NODE_CELL, offset, true));
    };
    WriteSelection& selection = document.session.GetSelection();
    for (const auto type : {WriteSelection::CELLS, WriteSelection::TABLE}) {
        // With 13 the "d" of the last cell gets selected, with 12 there is only a caret before it.
        for (const int end : {13, 12}) {
            if (type == WriteSelection::CELLS)
                SelectCells(document.session, findCell(5), findCell(12));
            else
                selectRange(selection, Range(-1, 5, 15, Range::FORWARD, Range::BACKWARD, -1, -1),
                            type);
            // Position 5 is where the selection of cells already starts, so setting it leaves the
            // type alone. Only the next, different place turns it into text.
            EXPECT_TRUE(host().SetRange(id, 5, 5));
            EXPECT_EQ(host().GetSelectionType(id), type);
            EXPECT_TRUE(host().SetRange(id, 12, end));
            EXPECT_EQ(host().GetSelectionType(id), WriteSelection::TEXT);
            // A single range has to be left, or a later action would still work on the cells.
            EXPECT_EQ(selection.GetRanges(selection.GetFocusRange()->storyId)->size(), 1u);
            EXPECT_EQ(host().GetRange(id)->start, 12);
            EXPECT_EQ(host().GetRange(id)->end, end);
        }
    }
    EXPECT_TRUE(
        document.Run(ActionId::REPLACE_TEXT, 12, 12, std::u16string(u"x"), 1, 0, false, true));
    EXPECT_EQ(document.GetText(), "text\na\nb\n\nc\nxd\n\nend\n");
}

// "text" and its mark take 0 to 4, the empty paragraph 5, the table 6 to 15, and "behind" starts
// at 16.
TEST_F(HostQueriesTest, KnowsWhichCommandsMakeSense) {
    document.builder.AddParagraph(u"text");
    document.builder.AddParagraph(u"");
    AddTable();
    document.builder.AddParagraph(u"behind");
    document.Open();
    using enum ColumnExtent;

    document.Select(1, 1);
    EXPECT_TRUE(host().CanApplyDropCap(id) && host().CanInsertTable(id) &&
                host().CanInsertTextbox(id));
    // The lists are compared with their order. A caret offers the document first, a selection the
    // selected text, and only a caret offers the part from here on.
    EXPECT_EQ(host().GetChangeColumnApplyToList(id), std::vector({DOCUMENT, FROM_HERE_ON}));
    document.Select(1, 2);
    EXPECT_FALSE(host().CanInsertTable(id));
    EXPECT_EQ(host().GetChangeColumnApplyToList(id), std::vector({SELECTED_TEXT, DOCUMENT}));
    document.Select(5, 5);
    EXPECT_FALSE(host().CanApplyDropCap(id));  // an empty paragraph
    document.Select(6, 6);
    EXPECT_FALSE(host().CanApplyDropCap(id));  // a cell
    document.Select(16, 16);
    EXPECT_FALSE(host().CanInsertTable(id));  // two tables would become one
    // One letter further the "b" stays between the two tables and keeps them apart.
    document.Select(17, 17);
    EXPECT_TRUE(host().CanInsertTable(id));
}

TEST_F(HostQueriesTest, TellsTheDialogsOfTables) {
    qro_write::TableFormat tableFormat;
    // The margins are given as left, top, right, bottom, as the 50 and 60 expected below show.
    tableFormat.SetMargins({50, 0, 60, 0});
    tableFormat.SetIndent(300);
    qro_write::TableLook look;
    look.SetFlag(qro_write::TableLook::FIRST_ROW, true);
    look.SetFlag(qro_write::TableLook::NO_VERTICAL_BANDING, true);
    tableFormat.SetLook(look);
    qro_write::CellFormat cellFormat;
    cellFormat.SetAlign(qro_write::CellFormat::ALIGN_CENTER);
    cellFormat.SetNoWrap(true);
    // Added before the margins are set, so this format has none of its own and its cell falls back
    // on those of the table.
    const int plain = document.builder.Add(cellFormat);
    cellFormat.SetMargins({50, 10, 80, 0});
    const int own = document.builder.Add(cellFormat);
    document.builder.BeginTable(document.builder.Add(tableFormat), {2000, 2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"a", plain);
    document.builder.AddCell(u"b", own);
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();

    document.Select(0, 0);
    host().RefreshFormatStatus(id);
    std::optional<CellFormatStatus> cell = host().GetCellFormatStatus(id);
    ASSERT_TRUE(cell);
    EXPECT_EQ(cell->cellAlignment, 3);  // in the middle of the left side
    EXPECT_FALSE(cell->cellMarginEnabled);
    EXPECT_EQ(cell->tcMarRight, 60);
    EXPECT_EQ(cell->noWrap, 1);
    const std::optional<TableFormatStatus> table = host().GetTableFormatStatus(id);
    ASSERT_TRUE(table);
    // The look is a sum of flags: 0x0020 for the first row and 0x0400 for no vertical banding.
    EXPECT_EQ(table->tblLook, 0x0420);
    EXPECT_EQ(table->indent, 300);
    EXPECT_EQ(table->tcMarLeft, 50);
    EXPECT_FALSE(table->tablePosition);

    // Where the cells differ, nothing is said.
    document.Select(0, 5);
    // Both cells are covered now: 0 to 3 are their letters and marks, 4 is the end of the row.
    // Left is 50 in both and is told. Top is 0 and 10, right 60 and 80, so both come out as -1.
    document.session.GetSelection().SetType(WriteSelection::TABLE);
    cell = host().GetCellFormatStatus(id);
    EXPECT_TRUE(cell->cellMarginEnabled);
    EXPECT_EQ(cell->tcMarLeft, 50);
    EXPECT_EQ(cell->tcMarTop, -1);
    EXPECT_EQ(cell->tcMarRight, -1);
    EXPECT_TRUE(host().CanInsertCols(id, 5));
    EXPECT_FALSE(host().CanInsertCols(id, 4));
    document.Select(6, 6);
    EXPECT_FALSE(host().GetCellFormatStatus(id) || host().GetTableFormatStatus(id));
}

// The paragraph has 41 positions before its mark: 3 for "ab ", one each for the footnote, the
// symbol, the soft hyphen and the arrow, 10 for the page field, 23 for the button and one for the
// shape.
TEST_F(HostQueriesTest, OffersWhatWasCopied) {
    qro_text::ParagraphNode& paragraph = document.builder.BeginParagraph();
    document.builder.AddText(u"ab ");
    document.builder.AddFootnote(u"note");
    qro_write::NodeUtils::AppendSymbolNode(paragraph, -1, u'\u2713', -1, nullptr);
    qro_write::NodeUtils::AppendSoftHyphenNode(paragraph, nullptr, -1);
    const int font = qro_common::FontManager::instance->Register("Wingdings");
    qro_text::RunFormat arrows;
    arrows.SetRunFontsIndex(
        document.session.GetDocument()->GetFormatManager().GetRunFonts().Register(
            {font, font, font, font, 0, 0}));
    // The character is from the private use area and means something only in its font. The copied
    // text has the ordinary arrow U+2192 for it.
    document.builder.AddText(u"\uF0E0", document.builder.Add(arrows));
    document.builder.BeginField();
    document.builder.AddText(u" PAGE ");
    document.builder.SeparateField();
    document.builder.AddText(u"3");
    document.builder.EndField();
    // This field has no separator and so no result; what it shows, "Ada", is the end of its own
    // instruction.
    document.builder.BeginField().SetType(qro_write::FieldType::MACROBUTTON);
    document.builder.AddText(u" MACROBUTTON None Ada");
    document.builder.EndField();
    const int shapeId = document.builder.AddShape(2880, 1440).GetShapeId();
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"end");
    document.Open();
    EXPECT_FALSE(host().HasClipContents(id) || host().GetCopiedShapeInfo(id));
    document.Select(0, 41);
    ASSERT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    EXPECT_TRUE(host().HasClipContents(id));
    EXPECT_EQ(host().GetClipContents(id), u"ab \u2713\u21923Ada");
    const std::optional<ShapeInfo> shape = host().GetCopiedShapeInfo(id);
    ASSERT_TRUE(shape);
    EXPECT_EQ(shape->id, shapeId);
    EXPECT_EQ(shape->bounds.width,
              document.session.GetDocumentView()->ToScreen({0, 0, 2880, 0}).width);
}

TEST_F(HostQueriesTest, FindsWhatLiesAtAPoint) {
    document.builder.AddParagraph(u"text");
    AddTable();
    document.builder.BeginParagraph();
    const int shapeId = document.builder.AddShape(1440, 720).GetShapeId();
    document.builder.EndParagraph();
    document.Open();
    // Moves the selection as a side effect. The point is one unit right of the caret and at half
    // its height, which puts it on what follows the position.
    const auto center = [&](int position) {
        document.Select(position, position);
        const qro_graphics::Rect caret = host().ModelToScreen(id, true);
        EXPECT_GT(caret.height, 0) << position;
        return qro_graphics::Point(caret.x + 1, caret.y + caret.height / 2);
    };

    const qro_graphics::Point text = center(1);
    EXPECT_EQ(host().ScreenToModel(id, text.x, text.y)->start, 1);
    EXPECT_EQ(host().CheckSelectionType(id, text.x, text.y), WriteSelection::TEXT);
    EXPECT_FALSE(host().CheckHyperlink(id, text.x, text.y));
    EXPECT_FALSE(host().CheckShape(id, text.x, text.y));
    EXPECT_GT(host().GetLineContentWidth(id, 1), 0);
    const qro_graphics::Point cell = center(7);
    EXPECT_EQ(host().CheckSelectionType(id, cell.x, cell.y), WriteSelection::TABLE);

    // "text" and its mark take 5 positions and the table 10, so the shape is at 15.
    const qro_graphics::Point shape = center(15);
    const std::optional<ShapeInfo> info = host().CheckShape(id, shape.x, shape.y);
    ASSERT_TRUE(info);
    EXPECT_EQ(info->id, shapeId);
    EXPECT_FLOAT_EQ(info->bounds.width, 2 * info->bounds.height);
    EXPECT_FALSE(host().GetSelectedShapeInfo(id));  // a caret
    WriteSelection& selection = document.session.GetSelection();
    // The range is copied first, since clearing the selection drops the ranges it had.
    Range range = *host().ScreenToModel(id, shape.x, shape.y);
    selection.ClearAllRanges();
    selection.SetType(WriteSelection::SHAPES);
    selection.AddRange(new Range(range), true);
    EXPECT_EQ(host().GetSelectedShapeInfo(id)->id, shapeId);
    EXPECT_FALSE(host().CanDoGroupingShapes(id));    // only one
    EXPECT_FALSE(host().CanDoUngroupingShapes(id));  // in line with the text
    EXPECT_TRUE(host().ChangeRangeForInputOnShape(id));
    // The shape is at 15, so input goes on right behind it.
    EXPECT_EQ(host().GetRange(id)->start, 16);
}

// The text after each of the three section breaks starts on a new page, which makes four.
TEST_F(HostQueriesTest, ShowsThePagesInTheView) {
    for (int page = 0; page < 3; ++page) {
        document.builder.AddParagraph(u"text");
        document.builder.BeginSection({});
    }
    document.builder.AddParagraph(u"end");
    document.Open();
    WriteDocumentView& view = *document.session.GetDocumentView();
    ASSERT_EQ(host().GetTotalPageCount(id), 4);
    const float height = view.ToScreen(host().GetPageBounds(id, 1)).height;

    // One and a half page heights down, the top of the view cuts through a page. Its visible part
    // starts at 0 and is lower than a whole page.
    view.MoveTo(0, static_cast<int>(height * 1.5f));
    const std::vector<qro_graphics::Rect> pages = host().GetPageBoundsListInScreen(id, false);
    ASSERT_FALSE(pages.empty());
    EXPECT_EQ(pages.front().y, 0);
    EXPECT_LT(pages.front().height, height);
    float bottom = 0;
    for (const qro_graphics::Rect& page : pages)
        bottom = std::max(bottom, page.y + page.height);
    EXPECT_LE(bottom, 800);
    // With true the last page is not cut off at the bottom of the view as it is with false.
    EXPECT_GT(host().GetPageBoundsListInScreen(id, true).back().height, pages.back().height);
    EXPECT_EQ(host().GetCurrentPage(id), view.GetFirstVisiblePageIndex());
}

TEST_F(HostQueriesTest, ReadsAndWritesWhatTheDocumentSaysOfItself) {
    document.Open();
    host().SetDocInfo(id, DocumentInfo::TITLE, u"\u00FCber");
    EXPECT_EQ(host().GetDocInfo(id, DocumentInfo::TITLE), u"\u00FCber");
    // The title comes back as UTF-8. The literal is in two parts because a \x escape takes all hex
    // digits that follow, and "be" would be read as some.
    EXPECT_STREQ(document.interface.GetTitle(0, id),
                 "\xC3\xBC"
                 "ber");
    EXPECT_EQ(host().GetDocInfo(id, DocumentInfo::AUTHOR), u"");
    EXPECT_EQ(host().GetDocInfo(id, DocumentInfo::LAST_PRINTED), u"");  // never
    host().SetDocInfo(id, DocumentInfo::CREATED, u"2024-05-06T07:08:09Z");
    EXPECT_EQ(host().GetDocInfo(id, DocumentInfo::CREATED), u"2024-05-06T07:08:09Z");
    // A text that is no date clears the property instead of keeping the earlier value.
    host().SetDocInfo(id, DocumentInfo::CREATED, u"yesterday");
    EXPECT_EQ(host().GetDocInfo(id, DocumentInfo::CREATED), u"");
    // A number that names no property is ignored on writing and reads as empty.
    host().SetDocInfo(id, 15, u"nothing");
    EXPECT_EQ(host().GetDocInfo(id, 15), u"");
}

}  // namespace

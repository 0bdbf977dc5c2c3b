/*
 * Edits a table of sixty rows through the actions of a session and checks how many of its rows the
 * layout had to build again. Open fills the document, GetCellStart turns a row and a cell into a
 * text position, and Type or Run makes the edit there. Rows are told apart by the addresses of
 * their RowLayout objects: the same address means that the row was kept, and another TableLayout
 * counts as sixty new rows. Run also checks the pages after the edit and after its undo, then
 * redoes it, so the later edits of a test build on the earlier ones.
 */
#include "write/ctrl/layout/table/TableLayoutUpdater.h"

#include <gtest/gtest.h>

#include <functional>
#include <utility>
#include <vector>

#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

using namespace qro_write_ctrl;
using qro_text::CompositeNode;
using qro_write::TableNode;

namespace {

// Sixty rows of two lines each on pages with room for ten.
class TableLayoutUpdaterTest : public testing::Test {
protected:
    static constexpr int ROW_COUNT = 60;

    // Adds the cells of a row; without a filler each has two lines.
    void Open(const std::function<void(int row)>& fill = {},
              std::vector<float> widths = {3000, 3000}, int format = -1) {
        auto& builder = document.builder;
        builder.SetSectionProperties(test_support::MakeSmallPage());
        // Set before the loop, because AddCell reads it for its paragraphs. A test that does
        // without Open has to set it itself.
        lines = builder.Add(test_support::MakeExactLines());
        builder.AddParagraph(u"above", lines);
        builder.BeginTable(format, std::move(widths));
        for (int row = 0; row < ROW_COUNT; ++row) {
            // A filler stands in for the whole row, so it has to call BeginRow and EndRow itself.
            if (fill) {
                fill(row);
                continue;
            }
            builder.BeginRow();
            AddCell({u"one", u"two"});
            AddCell({u"three"});
            builder.EndRow();
        }
        builder.EndTable();
        builder.AddParagraph(u"below", lines);
        document.Open();
    }
    void AddCell(std::vector<std::u16string> paragraphs, int format = -1) {
        document.builder.BeginCell(format);
        for (const std::u16string& text : paragraphs)
            document.builder.AddParagraph(text, lines);
        document.builder.EndCell();
    }

    // Looks in the middle of the body, which belongs to the table as long as there is just a short
    // paragraph on either side of it.
    TableNode& GetTable() {
        const CompositeNode& body = *document.session.GetDocument()->GetMainStory()->GetRootNode();
        return static_cast<TableNode&>(
            *body.GetChildNode(static_cast<int>(body.GetSize()) / 2, qro_text::NODE_TABLE));
    }
    TableLayout* GetLayout() {
        return document.session.GetDocumentView()->GetTableLayouts().Find(&GetTable());
    }
    // Asks the model at each call, so the position is right even after earlier edits have moved
    // the text.
    int GetCellStart(int row, int cell) {
        auto& node = static_cast<CompositeNode&>(*GetTable().GetChildNode(row));
        return qro_text::NodeUtils::GetAbsStart(*node.GetChildNode(cell));
    }
    // Runs a command, and answers how many rows were laid out again; all of them for another
    // layout.
    template <typename... Values>
    int Run(int position, unsigned int actionId, const Values&... values) {
        TableLayout* const before = GetLayout();
        // Noted before the edit and later compared as mere addresses, never read through, since a
        // row that was replaced may be gone by then.
        std::vector<const RowLayout*> rows;
        for (int row = 0; row < ROW_COUNT; ++row)
            rows.push_back(before->GetRow(row));
        // INSERT_FOOTNOTE is given no position, so the caret has to stand at the place first.
        document.Select(position, position);
        EXPECT_TRUE(document.Run(actionId, values...));
        int changed = ROW_COUNT;
        // The old layout is asked for its rows again only if it is still the current one.
        // Otherwise the pointer may dangle, and the count stays at ROW_COUNT.
        if (GetLayout() == before) {
            changed = 0;
            for (int row = 0; row < ROW_COUNT; ++row)
                changed += before->GetRow(row) != rows[row];
        }
        document.ExpectFreshPages();
        // The undo has to leave fresh pages too. The redo puts the edit back, and the next call of
        // a test starts from that text.
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
        document.ExpectFreshPages();
        EXPECT_TRUE(document.Run(ActionId::REDO, 1, true));
        return changed;
    }
    // The range from position to position is empty, so the text is inserted and nothing is
    // replaced.
    int Type(int position, const std::u16string& text) {
        return Run(position, ActionId::REPLACE_TEXT, position, position, text,
                   static_cast<int>(text.size()), 0, false, true);
    }

    test_support::EditedDocument document;
    int lines = -1;
};

TEST_F(TableLayoutUpdaterTest, TypingRedoesOneRowAndThePagesFromThere) {
    Open();
    const PageFlowLayout& pages = *document.session.GetDocumentView()->GetPageFlowLayout();
    // Sixty rows on more than ten pages are fewer than six to a page, so row 40 comes after the
    // sixth page, and the pages compared below lie before the edit.
    ASSERT_GT(pages.GetChildCount(), 10);
    const PageLayout* first = pages.GetPage(0);
    const PageLayout* sixth = pages.GetPage(5);
    const int position = GetCellStart(40, 1);
    document.Select(position, position);
    EXPECT_TRUE(document.Run(ActionId::REPLACE_TEXT, position, position, std::u16string(u"x"), 1, 0,
                             false, true));
    EXPECT_EQ(pages.GetPage(0), first);
    EXPECT_EQ(pages.GetPage(5), sixth);

    // The first row, two around the end of the first page, one in the middle and the last. The
    // line above the table and rows 0 to 3 fill nine of ten lines, so row 4 meets the end of the
    // page.
    for (int row : {0, 4, 5, 29, ROW_COUNT - 1}) {
        SCOPED_TRACE(row);
        EXPECT_EQ(Type(GetCellStart(row, 0), u"x"), 1);
        // Three breaks within "three" make four lines of one, so the row grows from two lines to
        // four. The rows below have to move, yet keep their layouts.
        EXPECT_EQ(Type(GetCellStart(row, 1) + 2, u"higher\nand\nhigher\nand higher"), 1);
    }
}

// All pages of the table show the heading rows.
TEST_F(TableLayoutUpdaterTest, HeadingRowsLeaveTheOthers) {
    qro_write::RowFormat heading;
    heading.SetHeader(true);
    const int format = document.builder.Add(heading);
    Open([&](int row) {
        document.builder.BeginRow(row < 2 ? format : -1);
        AddCell({u"one"});
        AddCell({u"two"});
        document.builder.EndRow();
    });
    for (int row : {0, 1}) {
        SCOPED_TRACE(row);
        EXPECT_EQ(Type(GetCellStart(row, 0), u"x"), 1);
        EXPECT_EQ(Type(GetCellStart(row, 1) + 2, u"higher\nand higher"), 1);
        EXPECT_EQ(GetLayout()->GetRepeatedRowCount(), 2);
    }
    // The first row that is no heading; its growth must not touch the repeated ones.
    EXPECT_EQ(Type(GetCellStart(2, 0), u"x\ny"), 1);
    // No page has room to repeat them.
    EXPECT_EQ(Type(GetCellStart(0, 0), std::u16string(12, u'\n')), 1);
}

TEST_F(TableLayoutUpdaterTest, MergedCellsAreRedoneAsAWhole) {
    qro_write::CellFormat format;
    format.SetVMerge(CellLayoutInfo::MERGE_RESTART);
    const int first = document.builder.Add(format);
    format.SetVMerge(CellLayoutInfo::MERGE_CONTINUE);
    const int next = document.builder.Add(format);
    Open([&](int row) {
        document.builder.BeginRow();
        // Rows 1 to 3, 5 to 7 and so on each share a merged first cell; rows 0, 4, 8 and so on
        // stand alone between them.
        AddCell({u"merged", u"from here"}, row % 4 == 1 ? first : row % 4 == 0 ? -1 : next);
        AddCell({u"text"});
        document.builder.EndRow();
    });
    // 31 % 4 is 3, the last row of the group from 29 to 31. The edited cell is not merged itself,
    // but its row takes the other two with it.
    EXPECT_EQ(Type(GetCellStart(31, 1), u"x\ny\nz\n"), 3);
    EXPECT_EQ(Type(GetCellStart(29, 0), u"a\nb\nc\nd\ne\nf"), 3);
    // 32 % 4 is 0, so this row is in no group, although it follows one directly.
    EXPECT_EQ(Type(GetCellStart(32, 0), u"x"), 1);
}

TEST_F(TableLayoutUpdaterTest, NestedTablesAreUpdatedInTheirRow) {
    Open([&](int row) {
        auto& builder = document.builder;
        builder.BeginRow();
        builder.BeginCell();
        builder.AddParagraph(u"around", lines);
        builder.BeginTable(-1, {1000, 1000});
        builder.BeginRow();
        AddCell({u"in"});
        AddCell({row % 2 ? u"side" : u"sides"});
        builder.EndRow();
        builder.EndTable();
        builder.AddParagraph(u"it", lines);
        builder.EndCell();
        AddCell({u"text"});
        builder.EndRow();
    });
    // "around" and its paragraph mark take the places 0 to 6 of the cell, so 8 lies in the first
    // nested cell. The outer row alone is counted.
    EXPECT_EQ(Type(GetCellStart(30, 0) + 8, u"x\ny\n"), 1);
}

TEST_F(TableLayoutUpdaterTest, WordsThatWidenTheirColumnRedoTheTable) {
    Open(
        [&](int row) {
            document.builder.BeginRow();
            AddCell({row == 7 ? u"considerably" : u"a"});
            AddCell({u"text"});
            document.builder.EndRow();
        },
        {700, 5300});
    // "ba" is far shorter than "considerably" in row 7, which sets the width of the narrow column,
    // so the widths stay.
    EXPECT_EQ(Type(GetCellStart(40, 0), u"b"), 1);
    EXPECT_EQ(Type(GetCellStart(40, 1), u"wonderfully long words"), 1);
    // The new word has 22 letters with the "ba" already there, more than the 12 of "considerably".
    // The column grows, and with it the whole table changes.
    EXPECT_EQ(Type(GetCellStart(40, 0), u"uncharacteristically"), ROW_COUNT);
    EXPECT_EQ(Type(GetCellStart(40, 0), u"un"), ROW_COUNT);
    // "inconsiderably" has 14 letters and row 40 now holds a word of 24, so the column keeps its
    // width although this row has changed.
    EXPECT_EQ(Type(GetCellStart(7, 0), u"in"), 1);
}

// The second column of the page is nearer to the edge of the paper, and the table is too wide
// there.
TEST_F(TableLayoutUpdaterTest, TablesFitThePlaceWhereTheyComeTo) {
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.GetCols().SetCount(2);
    page.GetCols().SetSpace(400);
    document.builder.SetSectionProperties(page);
    lines = document.builder.Add(test_support::MakeExactLines());
    document.builder.AddParagraph(u"above", lines);
    // Wider than one of the two columns. Open is not used here, as it would set the page to a
    // single column and build the long table.
    document.builder.BeginTable(-1, {5000});
    document.builder.BeginRow();
    AddCell({u"as many words as fit into a line of this cell"});
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"below", lines);
    document.Open();

    // Ten empty paragraphs fill a column of ten lines and push the table into the next one; the
    // undo brings it back to the first.
    const std::u16string marks(10, u'\n');
    EXPECT_TRUE(document.Run(ActionId::REPLACE_TEXT, 0, 0, marks, static_cast<int>(marks.size()), 0,
                             false, true));
    document.ExpectFreshPages();
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    document.ExpectFreshPages();
}

TEST_F(TableLayoutUpdaterTest, RowsWithNumbersStayUntilTheNumbersChange) {
    auto& builder = document.builder;
    qro_text::ParagraphFormat item = test_support::MakeExactLines();
    item.SetNumberingRefIndex(builder.AddNumberingRef(builder.AddList({{}, {}}), 0));
    const int items = builder.Add(item);
    Open([&](int row) {
        builder.BeginRow();
        builder.BeginCell();
        builder.AddParagraph(u"item", items);
        builder.EndCell();
        builder.BeginCell();
        builder.BeginParagraph(lines);
        builder.AddText(u"text");
        // Rows 0, 10, 20, 30, 40 and 50 have a note, which the count for the inserted one below
        // relies on.
        if (row % 10 == 0)
            builder.AddFootnote(u"note");
        builder.BeginField();
        builder.AddText(u" DATE ");
        builder.SeparateField();
        builder.AddText(u"today");
        builder.EndField();
        builder.EndParagraph();
        builder.EndCell();
        builder.EndRow();
    });
    EXPECT_EQ(Type(GetCellStart(31, 0), u"x"), 1);
    EXPECT_EQ(Type(GetCellStart(31, 0) + 2, u"x"), 1);
    EXPECT_EQ(Type(GetCellStart(31, 1), u"x\ny"), 1);
    // Position 0 is in the paragraph above the table, so the rows move at most and none is built
    // again.
    EXPECT_EQ(Type(0, u"x"), 0);
    // From this note to the last one.
    EXPECT_EQ(Run(GetCellStart(15, 1), ActionId::INSERT_FOOTNOTE), 36);
    // The break splits a numbered paragraph into two items and so shifts the numbers behind it.
    // Here the rows above count as redone as well.
    EXPECT_EQ(Type(GetCellStart(31, 0) + 2, u"\n"), ROW_COUNT);
}

TEST_F(TableLayoutUpdaterTest, ShapesInRowsBelowMoveAlong) {
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    position.SetXOffset(200);
    position.SetYOffset(100);
    Open([&](int row) {
        auto& builder = document.builder;
        builder.BeginRow();
        builder.BeginCell();
        builder.BeginParagraph(lines);
        builder.AddText(u"text beside a shape, and more of it");
        if (row % 3 == 0) {
            builder.AddShape(800, 300, &position)
                .SetLineFormatIndex(document.session.GetDocument()
                                        ->GetDrawingGroupContainer()
                                        .GetDefaultLineFormatIndex());
        }
        builder.EndParagraph();
        builder.EndCell();
        AddCell({u"text"});
        builder.EndRow();
    });
    // Row 31 has no shape, as 31 % 3 is 1, but rows 33, 36 and so on have one that must move down
    // with its row, without a new layout of the row.
    EXPECT_EQ(Type(GetCellStart(31, 1), u"x\ny\nz\nhigher"), 1);
}

TEST_F(TableLayoutUpdaterTest, OtherChangesRedoTheTable) {
    Open();
    // Kept, so that no other one takes its place in memory.
    const auto share = [&] {
        return document.session.GetDocumentView()->GetTableLayouts().Share(&GetTable());
    };
    auto before = share();
    const auto run = [&](unsigned int action) {
        document.Select(GetCellStart(40, 0), GetCellStart(40, 0));
        // The position is worked out anew for each action, since the one before has changed the
        // table.
        EXPECT_TRUE(document.RunReversibly(action));
        EXPECT_NE(before, share());
        before = share();
    };
    run(ActionId::INSERT_ROW_BELOW);
    run(ActionId::DELETE_ROW);
    run(ActionId::INSERT_COLUMN_LEFT);
}

}  // namespace

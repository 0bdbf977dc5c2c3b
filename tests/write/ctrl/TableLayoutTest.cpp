/*
 * Lays out whole documents with tables and checks the places, sizes and text that come out.
 * TestLayout supplies the builder and runs the layout; the fixture sets a small page, lines of
 * exact height and cells without margins, so that many expected values are plain multiples of
 * LINE. ShownText walks the finished pages and counts how often they show each character, which
 * ExpectComplete uses to find text that is lost, doubled or cut off. SplitTableTest repeats its
 * tests with 0 to 9 lines before the table, so that page breaks meet it at different places.
 */
#include "write/ctrl/layout/table/TableLayout.h"

#include <map>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "support/SmallPage.h"
#include "support/TestLayout.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossCellLayout.h"
#include "write/ctrl/layout/table/CrossRowLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/model/Story.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

using namespace qro_write_ctrl;
using qro_ctrl::LayoutType;
using qro_text::ParagraphFormat;
using qro_write::CellFormat;
using qro_write::Margins;
using qro_write::RowFormat;
using qro_write::RowHeight;
using qro_write::SectionProperties;
using qro_write::TableFormat;
using test_support::MakeSmallPage;
using test_support::TestLayout;

namespace {

// The height in twips of a line with lineFormat_. The text area of the small page has room for ten
// of them and is 6000 wide.
constexpr float LINE = 400;

// What the pages show of the text: how often each character, and whether a line is cut off.
class ShownText {
public:
    // Descends through a layout and adds up positions: y is the place of the parent on the page,
    // and bottom is the lowest place where something is still visible. Types that refer to a table
    // or to rows go on with what they refer to. A type without a case of its own has to be a
    // composite, because it is cast to one.
    void Add(const qro_ctrl::AbstractLayout& layout, float y, float bottom) {
        y += layout.GetY();
        switch (layout.GetType()) {
            case LayoutType::PARAGRAPH:
                for (int index = 0; const LineLayout* line =
                                        static_cast<const ParagraphLayout&>(layout).GetLine(index);
                     ++index) {
                    // GetPos is a position in the document, so a character that is shown on two
                    // pages raises the same counter twice.
                    for (int offset = 0; offset < line->GetSize(); ++offset)
                        ++counts[line->GetPos() + offset];
                    // The comparison adds 0 or 1. One twip is allowed for rounding: with a bottom
                    // of 4000, a line from 3600 to 4000 is whole.
                    cutLines += y + line->GetY() + line->GetHeight() > bottom + 1;
                }
                break;
            case LayoutType::TABLE_REF:
                AddChildren(static_cast<const TableLayoutRef&>(layout).GetTableLayout(), y, bottom);
                break;
            case LayoutType::FLOATING_TABLE:
                Add(*static_cast<const FloatingTableLayout&>(layout).GetReference(), y, bottom);
                break;
            case LayoutType::ROWS_REF: {
                const auto& rows = static_cast<const RowsLayoutRef&>(layout);
                // Adds one for each piece that repeats the header. The text of such a piece is
                // left out below, as it would count as doubled.
                repeatedHeaders += rows.GetRepeatedHeader();
                const TableLayout& table = rows.GetTableLayout();
                // Rows keep their y within the whole table. Taking off that of the first row puts
                // this row at the top of the piece: with a first row at 1200 and the piece at 0,
                // the offset is -1200.
                const float offset = y - table.GetRow(rows.GetFirstRow())->GetY();
                for (int row = rows.GetFirstRow(); row <= rows.GetLastRow(); ++row) {
                    if (!rows.GetRepeatedHeader())
                        AddRow(*table.GetRow(row), rows, offset, bottom);
                }
                break;
            }
            case LayoutType::CELL:
            case LayoutType::CROSS_CELL:
                // A cell shows nothing below its own end, which matters in rows of exact height,
                // so the nearer of the two limits applies. The cell's own y is already part of y
                // here.
                AddChildren(static_cast<const qro_ctrl::CompositeLayout&>(layout), y,
                            std::min(bottom, y + layout.GetHeight()));
                break;
            default:
                AddChildren(static_cast<const qro_ctrl::CompositeLayout&>(layout), y, bottom);
        }
    }

    std::map<int, int> counts;
    int cutLines = 0;
    int repeatedHeaders = 0;

private:
    void AddChildren(const qro_ctrl::CompositeLayout& layout, float y, float bottom) {
        for (int index = 0; index < layout.GetChildCount(); ++index)
            Add(*layout.GetChild(index), y, bottom);
    }
    // The piece of a row beside the rows shows the merged cells that reach into it.
    void AddRow(const RowLayout& row, const RowsLayoutRef& rows, float y, float bottom) {
        // GetCell gives null after the last cell, which ends the loop. A merged cell that goes on
        // below the last row of this piece is passed over, or its text would be counted twice.
        for (int index = 0; const CellLayout* cell = row.GetCell(index); ++index) {
            if (cell->lastRowIndex <= rows.GetLastRow())
                Add(*cell, y + row.GetY(), bottom);
        }
    }
};

class TableLayoutTest : public testing::Test {
protected:
    TableLayoutTest() {
        builder_.SetSectionProperties(MakeSmallPage());
        lineFormat_ = builder_.Add(test_support::MakeExactLines());
        TableFormat table;
        // Without margins, text starts at the column edges and a row without borders is just as
        // high as its lines.
        table.SetMargins(Margins(0, 0, 0, 0));
        tableFormat_ = builder_.Add(table);
    }

    void AddLines(int count) {
        for (int line = 0; line < count; ++line)
            builder_.AddParagraph(u"line", lineFormat_);
    }
    // With 0 lines the cell gets no paragraph from here, which suits cells that continue a merge.
    void AddCell(int lines, int format = -1) {
        builder_.BeginCell(format);
        AddLines(lines);
        builder_.EndCell();
    }
    // Both values are cut down to a byte, so a span has to stay within 255.
    int AddSpan(int columns, int vMerge = CellFormat::MERGE_NONE) {
        CellFormat format;
        format.SetGridSpan(static_cast<uint8_t>(columns));
        format.SetVMerge(static_cast<uint8_t>(vMerge));
        return builder_.Add(format);
    }
    // Takes the number of lines for each cell: {1, 2, 1} makes three cells and a row that is two
    // lines high.
    void AddRow(const std::vector<int>& lines, int format = -1) {
        builder_.BeginRow(format);
        for (const int count : lines)
            AddCell(count);
        builder_.EndRow();
    }

    // Reads the one column of each page and takes its lower end to be at ten lines. The layout has
    // to have run before.
    ShownText ReadPages() {
        ShownText shown;
        for (int page = 0; page < layout_.GetPageCount(); ++page)
            shown.Add(GetColumn(page), 0, 10 * LINE);
        return shown;
    }
    // Every character has to stand on one page, whole.
    void ExpectComplete(const char* what) {
        const ShownText shown = ReadPages();
        const qro_text::CompositeNode& root =
            *layout_.session.GetDocument()->GetMainStory()->GetRootNode();
        // Two checks work together here. A count of 1 rules out doubled characters, and the number
        // of positions found, compared with the size of the text, rules out missing ones.
        for (const auto& [position, count] : shown.counts)
            EXPECT_EQ(count, 1) << what << ", position " << position;
        EXPECT_EQ(static_cast<int>(shown.counts.size()), GetTextSize(root)) << what;
        EXPECT_EQ(shown.cutLines, 0) << what;
    }
    // Adds up paragraphs only and descends into everything that has children, nested tables
    // included. Other leaves are left out, because ShownText counts characters of lines and would
    // not find them.
    static int GetTextSize(const qro_text::CompositeNode& node) {
        int size = 0;
        for (int index = 0; index < node.GetChildCount(); ++index) {
            const qro_text::Node& child = *node.GetChildNode(index);
            if (child.GetNodeType() == qro_text::NODE_PARAGRAPH)
                size += static_cast<int>(child.GetSize());
            else if (!child.IsLeaf())
                size += GetTextSize(static_cast<const qro_text::CompositeNode&>(child));
        }
        return size;
    }

    const ColumnLayout& GetColumn(int page = 0) const { return layout_.GetColumn(page); }
    // Works only for a table that stands whole on the first page, since the child is cast to
    // TableLayoutRef. The parts of a split table are of type CrossTableLayoutRef.
    const TableLayout& GetTable(int index = 0) const {
        return static_cast<const TableLayoutRef&>(*GetColumn().GetChild(index)).GetTableLayout();
    }

    TestLayout layout_;
    // Refers to a member of layout_, which therefore has to be declared before it.
    test_support::DocumentBuilder& builder_ = layout_.builder;
    int lineFormat_ = -1;
    int tableFormat_ = -1;
};

TEST_F(TableLayoutTest, SizesRowsAndCells) {
    builder_.BeginTable(tableFormat_, {1000, 2000, 3000});
    AddRow({1, 2, 1});
    builder_.BeginRow();
    AddCell(1, AddSpan(2));
    AddCell(3);
    builder_.EndRow();
    builder_.EndTable();
    AddLines(1);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    const TableLayout& table = GetTable();
    // The rows are as high as their longest cells, 2 and 3 lines. The cell over two columns is
    // 1000 + 2000 = 3000 wide and takes the full height of its row, although it has just one line.
    EXPECT_FLOAT_EQ(table.GetWidth(), 6000);
    EXPECT_FLOAT_EQ(table.GetHeight(), 5 * LINE);
    EXPECT_FLOAT_EQ(table.GetRow(0)->GetHeight(), 2 * LINE);
    EXPECT_FLOAT_EQ(table.GetRow(1)->GetY(), 2 * LINE);
    EXPECT_FLOAT_EQ(table.GetRow(0)->GetCell(1)->GetX(), 1000);
    EXPECT_FLOAT_EQ(table.GetRow(1)->GetCell(0)->GetWidth(), 3000);
    EXPECT_FLOAT_EQ(table.GetRow(1)->GetCell(0)->GetHeight(), 3 * LINE);
    EXPECT_FLOAT_EQ(GetColumn().GetChild(1)->GetY(), 5 * LINE);
    ExpectComplete("table");
}

TEST_F(TableLayoutTest, GivesEveryCellAColumn) {
    struct Case {
        std::vector<float> grid;
        std::vector<int> spans;
        std::vector<float> widths;
    };
    // The tables have 6000 to share. A missing or zero grid gives equal columns. With {1000} and
    // spans of 1, 1 and 2, the remaining 5000 goes to three columns, so the last cell gets 10000 /
    // 3. Of 400 columns only 255 are kept, which leaves 55 for the second cell. A single cell does
    // not take the width of a grid column that it does not cover.
    const Case cases[] = {
        {{}, {1, 1, 1}, {2000, 2000, 2000}},
        {{0, 0}, {1, 1}, {3000, 3000}},
        {{1000}, {1, 1, 2}, {1000, 5000 / 3.0f, 10000 / 3.0f}},
        {{6000}, {1, 1}, {3000, 3000}},  // nothing is left for the second column
        {{3000}, {200, 200}, {200 * 6000 / 255.0f, 55 * 6000 / 255.0f}},
        {{1000, 2000}, {1}, {1000}},
    };
    for (const Case& test : cases) {
        builder_.BeginTable(tableFormat_, test.grid);
        builder_.BeginRow();
        for (const int span : test.spans)
            AddCell(0, AddSpan(span));
        builder_.EndRow();
        builder_.EndTable();
    }
    layout_.Layout();
    // The tables are the children of the column in the order of the cases, so one index serves for
    // both.
    for (size_t index = 0; index < std::size(cases); ++index) {
        const RowLayout& row = *GetTable(static_cast<int>(index)).GetRow(0);
        ASSERT_EQ(row.GetChildCount(), static_cast<int>(cases[index].widths.size()));
        for (int cell = 0; cell < row.GetChildCount(); ++cell)
            EXPECT_NEAR(row.GetCell(cell)->GetWidth(), cases[index].widths[cell], 1) << index;
    }
}

// The first one is just wide enough.
TEST_F(TableLayoutTest, NoColumnGivesRoomThatItNeeds) {
    builder_.BeginTable(tableFormat_, {2000, 300});
    builder_.BeginRow();
    builder_.AddCell(u"a");
    builder_.AddCell(u"incomprehensible");
    builder_.EndRow();
    builder_.EndTable();
    layout_.Layout();
    // The long word does not fit into 300 twips, yet the edges stay where the grid puts them, the
    // last one at 2000 + 300.
    EXPECT_EQ(GetTable().GetColumnEdges(), (std::vector<float>{0, 2000, 2300}));
}

TEST_F(TableLayoutTest, FollowsHeightRules) {
    struct Case {
        int rule;
        int value;
        int lines;
        float height;
    };
    // Two lines need 800: a minimum of 500 gives way to them, an exact 500 does not. An automatic
    // height ignores its value, and an exact height of 0 counts as none. All rows together are
    // 3100 high and so stay on the first page, where GetTable looks.
    const Case cases[] = {{RowHeight::AT_LEAST, 500, 1, 500},  {RowHeight::AT_LEAST, 500, 2, 800},
                          {RowHeight::EXACT, 500, 2, 500},     {RowHeight::EXACT, 500, 1, 500},
                          {RowHeight::AUTOMATIC, 500, 1, 400}, {RowHeight::EXACT, 0, 1, 400}};
    builder_.BeginTable(tableFormat_, {6000});
    for (const Case& test : cases) {
        RowFormat format;
        format.SetHeight(RowHeight(test.rule, test.value));
        AddRow({test.lines}, builder_.Add(format));
    }
    builder_.EndTable();
    layout_.Layout();
    for (int row = 0; row < static_cast<int>(std::size(cases)); ++row) {
        EXPECT_FLOAT_EQ(GetTable().GetRow(row)->GetHeight(), cases[row].height) << row;
        EXPECT_FLOAT_EQ(GetTable().GetRow(row)->GetCell(0)->GetHeight(), cases[row].height) << row;
    }
}

TEST_F(TableLayoutTest, PlacesBordersBetweenOrAroundCells) {
    qro_write::FormatManager& formats = layout_.session.GetDocument()->GetFormatManager();
    qro_text::BorderLine line;
    line.SetStyle(qro_text::BORDER_STYLE::SINGLE);
    line.SetWidth(20);
    qro_text::Border border;
    // One line of width 20 serves the four sides and both inner directions, so that there is a
    // border at every edge of the grid.
    for (const auto side :
         {qro_text::BORDER_TYPE::LEFT, qro_text::BORDER_TYPE::RIGHT, qro_text::BORDER_TYPE::TOP,
          qro_text::BORDER_TYPE::BOTTOM, qro_text::BORDER_TYPE::INSIDE_VERTICAL,
          qro_text::BORDER_TYPE::INSIDE_HORIZONTAL})
        border.SetBorderIndex(side, formats.GetBorderLines().Register(line));
    TableFormat combined;
    combined.SetMargins(Margins(100, 0, 100, 0));
    combined.SetBorderIndex(formats.GetBorders().Register(border));
    TableFormat separated;
    separated.SetMargins(Margins(100, 0, 100, 0));
    separated.SetCellSpacing(20);
    for (const TableFormat& format : {combined, separated}) {
        builder_.BeginTable(builder_.Add(format), {1000, 1000, 1000});
        AddRow({1, 1, 1});
        AddRow({1, 1, 1});
        builder_.EndTable();
    }
    builder_.BeginTable(builder_.Add(combined), {3000});
    for (const auto merge : {CellFormat::MERGE_RESTART, CellFormat::MERGE_CONTINUE,
                             CellFormat::MERGE_RESTART, CellFormat::MERGE_CONTINUE}) {
        builder_.BeginRow();
        AddCell(1, AddSpan(1, merge));
        builder_.EndRow();
    }
    builder_.EndTable();
    layout_.Layout();
    const RowLayout& shared = *GetTable(0).GetRow(0);
    // A shared border lies astride the column edge, 10 on either side, so the middle cell runs
    // from 990 to 2010. The inset of 110 brings its text to 1100, which is the edge at 1000 plus
    // the margin of 100.
    EXPECT_FLOAT_EQ(shared.GetCell(1)->GetX(), 990);
    EXPECT_FLOAT_EQ(shared.GetCell(1)->GetWidth(), 1020);
    EXPECT_FLOAT_EQ(shared.GetCell(1)->leftInset, 110);
    // The border above takes its full width within the row, which makes 400 + 20.
    EXPECT_FLOAT_EQ(shared.topInset, 20);
    EXPECT_FLOAT_EQ(shared.GetHeight(), 420);
    const RowLayout& spaced = *GetTable(1).GetRow(0);
    // At the outer edges a cell gives up the whole spacing of 20, between cells each gives up
    // half. The cells run from 20 to 990, 1010 to 1990 and 2010 to 2980, so every gap is 20.
    const float places[][2] = {{20, 970}, {1010, 980}, {2010, 970}};
    for (int cell = 0; cell < 3; ++cell) {
        EXPECT_FLOAT_EQ(spaced.GetCell(cell)->GetX(), places[cell][0]);
        EXPECT_FLOAT_EQ(spaced.GetCell(cell)->GetWidth(), places[cell][1]);
        EXPECT_FLOAT_EQ(spaced.GetCell(cell)->GetY(), 20);
    }
    // Merged cells reach over the border below them, but not over the text below the table.
    const TableLayout& merged = GetTable(2);
    // A cell that starts a merge has the height of all its rows, so this is where the merge ends
    // and not the row.
    const auto getEnd = [&](int row) {
        return merged.GetRow(row)->GetY() + merged.GetRow(row)->GetCell(0)->GetHeight();
    };
    EXPECT_FLOAT_EQ(getEnd(0), merged.GetRow(2)->GetY() + 20);
    EXPECT_FLOAT_EQ(getEnd(2), merged.GetHeight());
}

TEST_F(TableLayoutTest, ClosesABoxWhereItsCellIsSplit) {
    const int boxed = builder_.Add(
        test_support::MakeBoxedLines(layout_.session.GetDocument()->GetFormatManager()));
    builder_.BeginTable(tableFormat_, {3000});
    builder_.BeginRow();
    builder_.BeginCell();
    // Fifteen lines do not fit on a page of ten, so the cell has to be split.
    for (int line = 0; line < 15; ++line)
        builder_.AddParagraph(u"line", boxed);
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    AddLines(1);
    layout_.Layout();
    ASSERT_EQ(layout_.GetPageCount(), 2);
    for (int page = 0; page < 2; ++page) {
        const auto& part = static_cast<const CrossTableLayoutRef&>(*GetColumn(page).GetChild(0));
        const CrossCellLayout& cell =
            *static_cast<const CrossRowLayout&>(*part.GetChild(0)).GetCell(0);
        const int last = cell.GetChildCount() - 1;
        for (int index = 0; index <= last; ++index) {
            const auto& paragraph = static_cast<const ParagraphLayout&>(*cell.GetChild(index));
            // Paragraphs in one box share its frame, so only the outer ones draw the top and the
            // bottom. At a page break the last paragraph before it has to close the box, and the
            // first one after it has to open it again.
            EXPECT_EQ(paragraph.HasFlag(ParagraphLayout::OPENS_BORDER), index == 0) << page;
            EXPECT_EQ(paragraph.HasFlag(ParagraphLayout::CLOSES_BORDER), index == last) << page;
        }
    }
    ExpectComplete("box");
}

TEST_F(TableLayoutTest, RunsFromRightToLeft) {
    TableFormat format;
    format.SetMargins(Margins(0, 0, 0, 0));
    format.SetLogicalBidi(true);
    RowFormat shifted;
    shifted.SetGridBefore(1);
    builder_.BeginTable(builder_.Add(format), {1000, 2000, 3000});
    AddRow({1, 1, 1});
    AddRow({1, 1}, builder_.Add(shifted));
    builder_.EndTable();
    layout_.Layout();
    // Edges are listed from left to right but the widths in the order of the text, so the last
    // column with 3000 comes first.
    EXPECT_EQ(GetTable().GetColumnEdges(), (std::vector<float>{0, 3000, 5000, 6000}));
    // The cells of the layout are ordered from the left as well, so index 0 is the cell that comes
    // last in the text.
    EXPECT_GT(GetTable().GetRow(0)->GetCell(0)->GetPos(),
              GetTable().GetRow(0)->GetCell(1)->GetPos());
    // The column that the row leaves free is the one at the right, 1000 wide, and 2000 + 3000
    // remain.
    EXPECT_FLOAT_EQ(GetTable().GetRow(1)->GetWidth(), 5000);
}

TEST_F(TableLayoutTest, AlignsCellsAndMergedCells) {
    const auto add = [&](int lines, int align, int merge) {
        CellFormat format;
        format.SetAlign(static_cast<uint8_t>(align));
        format.SetVMerge(static_cast<uint8_t>(merge));
        AddCell(lines, builder_.Add(format));
    };
    builder_.BeginTable(tableFormat_, {1500, 1500, 1500, 1500});
    builder_.BeginRow();
    add(5, CellFormat::ALIGN_TOP, CellFormat::MERGE_NONE);
    add(1, CellFormat::ALIGN_CENTER, CellFormat::MERGE_NONE);
    add(1, CellFormat::ALIGN_BOTTOM, CellFormat::MERGE_RESTART);
    // These 8 lines do not raise the row in which the merge starts. It stays at 5 lines, and the
    // next row has to make up for the other 3.
    add(8, CellFormat::ALIGN_TOP, CellFormat::MERGE_RESTART);
    builder_.EndRow();
    builder_.BeginRow();
    add(1, CellFormat::ALIGN_TOP, CellFormat::MERGE_NONE);
    add(1, CellFormat::ALIGN_BOTTOM, CellFormat::MERGE_NONE);
    add(0, CellFormat::ALIGN_TOP, CellFormat::MERGE_CONTINUE);
    add(0, CellFormat::ALIGN_TOP, CellFormat::MERGE_CONTINUE);
    builder_.EndRow();
    builder_.EndTable();
    layout_.Layout();
    TableLayout& table = const_cast<TableLayout&>(GetTable());
    const auto getTextY = [&](int row, int cell) {
        return table.GetRow(row)->GetCell(cell)->GetChild(0)->GetY();
    };
    // A centred line in a row of five has (5 - 1) / 2 = 2 lines above it.
    EXPECT_FLOAT_EQ(getTextY(0, 1), 2 * LINE);
    EXPECT_FLOAT_EQ(table.GetRow(1)->GetHeight(), 3 * LINE);
    EXPECT_FLOAT_EQ(table.GetRow(0)->GetCell(2)->GetHeight(), 8 * LINE);
    EXPECT_EQ(table.GetRow(0)->GetCell(2)->lastRowIndex, 1);
    // The merged cell is 5 + 3 = 8 lines high, so a single line at its bottom starts at 7.
    EXPECT_FLOAT_EQ(getTextY(0, 2), 7 * LINE);
    EXPECT_FLOAT_EQ(getTextY(1, 1), 2 * LINE);

    // Nothing has changed.
    LayoutContext context(layout_.session, LayoutContext::ORDINARY);
    // A second update must neither stretch the last row by the missing lines again nor move text
    // that is already aligned.
    for (int row = 0; row < 2; ++row)
        table.GetRow(row)->UpdateRowHeight(context, table);
    EXPECT_FLOAT_EQ(table.GetRow(0)->GetHeight(), 5 * LINE);
    EXPECT_FLOAT_EQ(table.GetRow(1)->GetHeight(), 3 * LINE);
    EXPECT_FLOAT_EQ(getTextY(0, 2), 7 * LINE);
}

// The text of the second cell takes its own room, whether or not another cell gives the row a
// height.
TEST_F(TableLayoutTest, ShowsUprightText) {
    CellFormat format;
    format.SetTextFlow(qro_text::TextDirectionValue::TB_RL);
    const int upright = builder_.Add(format);
    for (const int lines : {0, 6}) {
        builder_.BeginTable(tableFormat_, {3000, 3000});
        builder_.BeginRow();
        AddCell(lines);
        builder_.BeginCell(upright);
        builder_.AddParagraph(u"some upright text in a cell", lineFormat_);
        builder_.AddParagraph(u"more", lineFormat_);
        builder_.EndCell();
        builder_.EndRow();
        builder_.EndTable();
    }
    layout_.Layout();
    for (int index = 0; index < 2; ++index) {
        const RowLayout& row = *GetTable(index).GetRow(0);
        const CellLayout& cell = *row.GetCell(1);
        // In the first table nothing but the upright text can give the row its height. In the
        // second the six lines of the other cell do, and the upright text must not add to them.
        EXPECT_GT(row.GetHeight(), 1000);
        EXPECT_LE(row.GetHeight(), 6 * LINE);
        ASSERT_EQ(cell.GetChildCount(), 2);
        const qro_ctrl::AbstractLayout& first = *cell.GetChild(0);
        // Upright lines follow each other from right to left: the first paragraph touches the
        // right edge at 3000, and the second ends where the first begins.
        EXPECT_NEAR(first.GetX() + first.GetWidth(), 3000, 1);
        EXPECT_NEAR(cell.GetChild(1)->GetX() + cell.GetChild(1)->GetWidth(), first.GetX(), 1);
        EXPECT_LE(first.GetHeight(), row.GetHeight() + 1);
    }
}

TEST_F(TableLayoutTest, LeavesOutHiddenRows) {
    RowFormat hidden;
    hidden.SetHidden(1);
    RowFormat header;
    header.SetHeader(true);
    builder_.BeginTable(tableFormat_, {6000});
    AddRow({1}, builder_.Add(header));
    qro_text::RunFormat hiddenText;
    hiddenText.SetVanish(qro_text::RunFormat::TOGGLE_ON);
    const int hiddenRun = builder_.Add(hiddenText);
    builder_.BeginRow(builder_.Add(hidden));
    builder_.BeginCell();
    builder_.BeginParagraph(lineFormat_);
    builder_.AddText(u"line", hiddenRun);
    // The end of the paragraph is hidden as well as its text. The flag of the row is not enough,
    // since a row with visible text is shown in spite of it, as the next test checks.
    builder_.EndParagraph(hiddenRun);
    builder_.EndCell();
    builder_.EndRow();
    AddRow({1}, builder_.Add(header));
    AddRow({1});
    AddRow({1}, builder_.Add(header));
    builder_.EndTable();
    layout_.Layout();
    EXPECT_FLOAT_EQ(GetTable().GetHeight(), 4 * LINE);
    EXPECT_TRUE(GetTable().GetRow(1)->hidden);
    // Rows 0 to 2 are repeated, and the hidden row between the two headers counts among them. The
    // last header does not, because an ordinary row comes before it.
    EXPECT_EQ(GetTable().GetRepeatedRowCount(), 3);
}

// Other programs hide the end of the last row when hidden text follows the table.
TEST_F(TableLayoutTest, ShowsRowsWithVisibleText) {
    RowFormat hidden;
    hidden.SetHidden(1);
    builder_.BeginTable(tableFormat_, {6000});
    AddRow({1});
    AddRow({1}, builder_.Add(hidden));
    builder_.EndTable();
    layout_.Layout();
    EXPECT_FLOAT_EQ(GetTable().GetHeight(), 2 * LINE);
    EXPECT_FALSE(GetTable().GetRow(1)->hidden);
}

TEST_F(TableLayoutTest, AlignsTheTable) {
    struct Case {
        qro_common::JCValue::TYPE alignment;
        bool raw;
        float x;
    };
    // No table format is given here, so the zero margins of tableFormat_ do not apply.
    builder_.BeginTable(-1, {6000});
    AddRow({1});
    builder_.EndTable();
    layout_.Layout();
    // The call passes 200 and 9000 for a table that is 6000 wide. Centred, it stands at (9000 -
    // 6000) / 2 = 1500, and the 200 plays no part. When raw is false, a table at the left goes 108
    // further out, to 200 - 108 = 92, and one at the right goes to 3000 + 108.
    const Case cases[] = {{qro_common::JCValue::LEFT, false, 92},
                          {qro_common::JCValue::LEFT, true, 200},
                          {qro_common::JCValue::CENTER, false, 1500},
                          {qro_common::JCValue::RIGHT, true, 2900},
                          {qro_common::JCValue::RIGHT, false, 3108}};
    for (const Case& test : cases) {
        EXPECT_FLOAT_EQ(
            LayoutUtils::GetTableAlignedX(GetTable(), test.alignment, 200, 9000, test.raw), test.x);
    }
}

// A table stays as it is until it is declared invalid. Its page shows it even then, until the page
// is laid out again.
TEST_F(TableLayoutTest, IsLaidOutOnce) {
    builder_.BeginTable(tableFormat_, {6000});
    AddRow({1});
    builder_.EndTable();
    layout_.Layout();
    TableLayout& table = const_cast<TableLayout&>(GetTable());
    LayoutContext context(layout_.session, LayoutContext::ORDINARY);
    qro_text::CompositeNode* root = layout_.session.GetDocument()->GetMainStory()->GetRootNode();
    // Here the table is laid out by hand and not as part of a page, so the nodes around it have to
    // be pushed first. Both locals live until the end of the test and so cover both calls below.
    const auto pushedRoot = context.rootNodes.Push(root);
    const qro_filter::PushedNode pushed(context.GetFormatResolver(), &table.GetTableNode());
    qro_write::TableNode& node = table.GetTableNode();
    EXPECT_EQ(&LayoutUtils::MakeTableLayout(context, node, true, true), &table);
    table.Invalidate();
    EXPECT_FALSE(LayoutUtils::MakeTableLayout(context, node, true, false).IsInvalid());
    // The new layout takes the place of the old one, so the count stays at one. The page still
    // refers to the old object, which therefore has to outlive its replacement.
    EXPECT_EQ(layout_.session.GetDocumentView()->GetTableLayouts().GetCount(), 1);
    EXPECT_TRUE(GetTable().IsInvalid());
}

TEST_F(TableLayoutTest, WrapsTextAroundNestedTables) {
    builder_.BeginTable(tableFormat_, {6000});
    builder_.BeginRow();
    builder_.BeginCell();
    AddLines(3);
    auto* place = new qro_write::TablePosition;
    place->SetVerticalAnchor(qro_write::AnchorValue::MARGIN);
    builder_.BeginTable(tableFormat_, {2000}).SetTablePosition(place);
    AddRow({2});
    builder_.EndTable();
    AddLines(2);
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    const CellLayout& cell = *GetTable().GetRow(0)->GetCell(0);
    ASSERT_EQ(cell.GetFloatingTableLayouts().size(), 1u);
    // The place is measured from the margin, so the table stands at the top of the cell although
    // three lines come before it in the text.
    EXPECT_FLOAT_EQ(cell.GetFloatingTableLayouts()[0]->GetY(), 0);
    // The shift may sit in the paragraph, in the line or in the first piece of the line, so all
    // three are added.
    const auto getLineX = [&](int index) {
        const auto& paragraph = static_cast<const ParagraphLayout&>(*cell.GetChild(index));
        return paragraph.GetX() + paragraph.GetLine(0)->GetX() +
               paragraph.GetLine(0)->GetChild(0)->GetX();
    };
    // The nested table is 2000 wide and two lines high, so two lines move aside and the third
    // starts at the left again.
    EXPECT_NEAR(getLineX(0), 2000, 1);
    EXPECT_NEAR(getLineX(1), 2000, 1);
    EXPECT_LT(getLineX(2), 100);
    // These are the 3 + 2 lines of the cell; the floating table adds no height of its own.
    EXPECT_FLOAT_EQ(GetTable().GetHeight(), 5 * LINE);
    ExpectComplete("wrapped text");
}

TEST_F(TableLayoutTest, PutsFootnotesBelowTheirRows) {
    builder_.BeginTable(tableFormat_, {3000, 3000});
    for (int row = 0; row < 14; ++row) {
        builder_.BeginRow();
        builder_.BeginCell();
        builder_.BeginParagraph(lineFormat_);
        builder_.AddText(u"line");
        // Rows 0, 3, 6, 9 and 12 get a note.
        if (row % 3 == 0)
            builder_.AddFootnote(u"note");
        builder_.EndParagraph();
        builder_.EndCell();
        AddCell(1);
        builder_.EndRow();
    }
    builder_.EndTable();
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    int row = 0;
    for (int page = 0; page < layout_.GetPageCount(); ++page) {
        // first and row enclose the rows of this page. Each page has to go on where the one before
        // it ended, so that the sum is 14 in the end.
        const int first = row;
        row += static_cast<const CrossTableLayoutRef&>(*GetColumn(page).GetChild(0))
                   .GetReferencedRowCount();
        int noteCount = 0;
        for (const auto& area :
             layout_.GetPage(page).GetLastSectionLayout()->GetFootNoteLayouts()) {
            noteCount += area->GetNoteCount();
            EXPECT_GE(area->GetY(), GetColumn(page).GetHeight());
        }
        // The first n rows hold (n + 2) / 3 notes in whole numbers. For a page with rows 0 to 6
        // this gives 9 / 3 - 2 / 3 = 3 - 0, the notes of rows 0, 3 and 6.
        EXPECT_EQ(noteCount, (row + 2) / 3 - (first + 2) / 3) << page;
    }
    EXPECT_EQ(row, 14);
}

// Each table starts after different numbers of lines, so that the page ends everywhere in it.
class SplitTableTest : public TableLayoutTest, public testing::WithParamInterface<int> {
protected:
    // Adds a line behind the table, so that the text has to go on after its last part. The limit
    // on pages catches a layout that keeps moving rows on without placing them. If the assert
    // fails, only this method ends, and the calling test continues.
    void LayoutAfterLines(const char* what) {
        AddLines(1);
        ASSERT_EQ(layout_.Layout(), RESULT_END) << what;
        EXPECT_LT(layout_.GetPageCount(), 14) << what;
        ExpectComplete(what);
    }
    // With a height of 0 the row gets no height rule at all, and rule is ignored.
    int AddRowFormat(bool split, bool header, int rule = 0, int height = 0) {
        RowFormat format;
        format.SetSplit(split);
        format.SetHeader(header);
        if (height > 0)
            format.SetHeight(RowHeight(rule, height));
        return builder_.Add(format);
    }
    // The parts of rows that stand on several pages.
    std::vector<const CrossRowLayout*> FindSplitRows() {
        std::vector<const CrossRowLayout*> rows;
        for (int page = 0; page < layout_.GetPageCount(); ++page) {
            for (int index = 0; index < GetColumn(page).GetChildCount(); ++index) {
                const auto* part = GetColumn(page).GetChild(index);
                if (part->GetType() != LayoutType::CROSS_TABLE_REF)
                    continue;
                const auto& table = static_cast<const CrossTableLayoutRef&>(*part);
                for (int child = 0; child < table.GetChildCount(); ++child) {
                    // Rows that stand whole on a page come in other children and are passed over.
                    // A row that is spread over two pages gives two entries.
                    if (table.GetChild(child)->GetType() == LayoutType::CROSS_ROW)
                        rows.push_back(static_cast<const CrossRowLayout*>(table.GetChild(child)));
                }
            }
        }
        return rows;
    }
};

TEST_P(SplitTableTest, GoesOnWithWholeRows) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {3000, 3000});
    // Rows of 1, 2 and 3 lines in turn, 49 lines in all, so the table needs at least five pages.
    for (int row = 0; row < 25; ++row)
        AddRow({row % 3 + 1, 1});
    builder_.EndTable();
    LayoutAfterLines("rows");
}

TEST_P(SplitTableTest, SplitsRows) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {2000, 2000, 2000});
    AddRow({3, 1, 2});
    // A row of 25 lines needs three pages at least and the last row, with 31, four. The cells
    // beside the longest one may end earlier, so parts of the row can have cells with nothing left
    // to show.
    AddRow({25, 1, 12});
    AddRow({1, 7, 2});
    AddRow({30, 31, 29});
    builder_.EndTable();
    LayoutAfterLines("long rows");
}

TEST_P(SplitTableTest, RepeatsHeaderRows) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {3000, 3000});
    AddRow({1, 1}, AddRowFormat(true, true));
    AddRow({1, 1}, AddRowFormat(true, true));
    for (int row = 0; row < 10; ++row)
        AddRow({row == 5 ? 19 : 3, 1});
    // Below two header lines a page has room for 8 more. This row just fills it, the next with 9
    // fits only without the headers, and the one with 21 is longer than any page although it may
    // not split.
    AddRow({8, 8}, AddRowFormat(false, false));
    AddRow({9, 1}, AddRowFormat(false, false));
    AddRow({21, 1}, AddRowFormat(false, false));
    AddRow({1, 1});
    builder_.EndTable();
    LayoutAfterLines("headers");
    EXPECT_GE(ReadPages().repeatedHeaders, 5);
}

TEST_P(SplitTableTest, MovesRowsThatMayNotSplit) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {3000, 3000});
    const int whole = AddRowFormat(false, false);
    // 10 lines just fit on a page of their own. Only the row with 14 lines, at index 5, is longer
    // than a page, so it is the only one that may be found split.
    for (const int lines : {4, 7, 10, 3, 6, 14, 2})
        AddRow({lines, 1}, whole);
    builder_.EndTable();
    LayoutAfterLines("whole rows");
    for (const CrossRowLayout* row : FindSplitRows())
        EXPECT_EQ(row->GetRowIndex(), 5);
}

TEST_P(SplitTableTest, MovesWholeRowsBesideMergedCells) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {3000, 3000});
    const int whole = AddRowFormat(false, false);
    std::vector<int> ends;  // of each row's own text
    // The cell in the second column is merged through all three rows. ends is empty only while the
    // first row is built, so that row starts the merge and the others continue it.
    for (const int lines : {3, 6, 5}) {
        builder_.BeginRow(whole);
        AddCell(lines);
        AddCell(ends.empty() ? 2 : 0,
                AddSpan(1, ends.empty() ? CellFormat::MERGE_RESTART : CellFormat::MERGE_CONTINUE));
        builder_.EndRow();
        ends.push_back(lines);
    }
    builder_.EndTable();
    LayoutAfterLines("whole rows beside a merged cell");
    // A page break that passes through the merged cell makes its row a split one, even where the
    // row's own text is not divided. The first cell must still have all of its lines in that part.
    for (const CrossRowLayout* row : FindSplitRows())
        EXPECT_EQ(row->GetCell(0)->GetChildCount(), ends[row->GetRowIndex()]);
}

TEST_P(SplitTableTest, SplitsMergedCells) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {2000, 2000, 2000});
    const auto addRow = [&](int first, int merge, int second, int lastMerge, int third) {
        builder_.BeginRow();
        AddCell(first, AddSpan(1, merge));
        AddCell(second);
        AddCell(third, AddSpan(1, lastMerge));
        builder_.EndRow();
    };
    constexpr int NONE = CellFormat::MERGE_NONE;
    constexpr int CONTINUE = CellFormat::MERGE_CONTINUE;
    constexpr int RESTART = CellFormat::MERGE_RESTART;
    addRow(1, NONE, 2, NONE, 1);
    // The four rows of this merge have 3 + 4 + 2 + 5 = 14 lines in the second column, so its 17
    // lines have to stretch them by 3. The merge in the third column starts one row later and ends
    // in the same row.
    addRow(17, RESTART, 3, NONE, 1);
    addRow(0, CONTINUE, 4, RESTART, 6);
    addRow(0, CONTINUE, 2, CONTINUE, 0);
    addRow(0, CONTINUE, 5, CONTINUE, 0);
    addRow(2, NONE, 2, NONE, 1);
    // A merge of 25 lines over two rows that need one line each: the cell is longer than two
    // pages, while the text beside it is short.
    addRow(25, RESTART, 1, NONE, 1);
    addRow(0, CONTINUE, 1, NONE, 1);
    builder_.EndTable();
    LayoutAfterLines("merged cells");
}

// The first row holds nothing but the start of the merged cell, and has no height.
TEST_P(SplitTableTest, SplitsCellsThatBeginInRowsWithoutHeight) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {3000});
    builder_.BeginRow();
    AddCell(6, AddSpan(1, CellFormat::MERGE_RESTART));
    builder_.EndRow();
    // The merged cell needs 6 * 400 = 2400 twips. As the row before it has no height, this one has
    // to grow from its minimum of 900 to take all of them.
    builder_.BeginRow(AddRowFormat(true, false, RowHeight::AT_LEAST, 900));
    AddCell(0, AddSpan(1, CellFormat::MERGE_CONTINUE));
    builder_.EndRow();
    builder_.EndTable();
    LayoutAfterLines("merged cell");
}

TEST_P(SplitTableTest, SplitsNestedTables) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {3000, 3000});
    AddRow({1, 1}, AddRowFormat(true, true));
    builder_.BeginRow();
    AddCell(5);
    builder_.BeginCell();
    AddLines(2);
    builder_.BeginTable(tableFormat_, {1500, 1500});
    // Seven rows of 2 lines and one of 15 make 29, and with the 2 lines before and the 3 after
    // them the outer cell has 34. The row of 15 is itself longer than a page, so a break can split
    // the inner and the outer row at once.
    for (int row = 0; row < 8; ++row)
        AddRow({row == 4 ? 15 : 2, 1});
    builder_.EndTable();
    AddLines(3);
    builder_.EndCell();
    builder_.EndRow();
    AddRow({2, 2});
    builder_.EndTable();
    LayoutAfterLines("nested tables");
}

// Range leaves out its end, so this gives 0 to 9. As a page holds ten lines, the table starts at
// each line of the page once.
INSTANTIATE_TEST_SUITE_P(Lines, SplitTableTest, testing::Range(0, 10));

}  // namespace

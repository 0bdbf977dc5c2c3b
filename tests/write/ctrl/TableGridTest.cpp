/*
 * Checks the functions that relate table cells to grid columns: where a vertical merge starts and
 * how far it reaches, which cell is above or below, which columns a cell covers, and which table a
 * selection is in. Each test builds a document with DocumentBuilder, keeps the nodes that the
 * builder returns and compares them by address with what the functions find. Rows may leave
 * leading columns free and cells may span several, so a cell's index in its row can differ from
 * its column.
 */
#include "write/ctrl/story/TableGrid.h"

#include <gtest/gtest.h>

#include <vector>

#include "support/DocumentBuilder.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace {

using qro_write::CellFormat;
using qro_write::CellNode;

struct TestCell {
    int merge;
    int span = 1;
};

struct TestRow {
    std::vector<TestCell> cells;
    int gridBefore = 0;
};

TEST(TableGridTest, FindsWhereAVerticalMergeStarts) {
    constexpr int NONE = CellFormat::MERGE_NONE;
    constexpr int CONTINUE = CellFormat::MERGE_CONTINUE;
    constexpr int RESTART = CellFormat::MERGE_RESTART;
    // By grid column, row 0 has cells at 0, 1-2 and 3, row 1 at 0 and 1-2, row 2 leaves 0 free and
    // has cells at 1-2 and 3, and row 3 has one in each of 0 to 3. The expectations below rest on
    // these places, so a changed span or gridBefore shifts them.
    const std::vector<TestRow> rows{
        {{{RESTART}, {NONE, 2}, {CONTINUE}}},
        {{{CONTINUE}, {RESTART, 2}}},
        {{{CONTINUE, 2}, {CONTINUE}}, 1},
        {{{CONTINUE}, {NONE}, {CONTINUE}, {CONTINUE}}},
    };
    qro_write::Document document;
    test_support::DocumentBuilder builder(document);
    std::vector<std::vector<CellNode*>> cells;
    builder.BeginTable();
    for (const TestRow& row : rows) {
        qro_write::RowFormat rowFormat;
        rowFormat.SetGridBefore(row.gridBefore);
        qro_write::RowNode& node = builder.BeginRow(builder.Add(rowFormat));
        cells.emplace_back();
        for (const TestCell& cell : row.cells) {
            CellFormat format;
            format.SetVMerge(cell.merge);
            format.SetGridSpan(cell.span);
            cells.back().push_back(&builder.AddCell(u"", builder.Add(format)));
        }
        builder.EndRow();
        // The last cell of every row here is merged, yet the row's last child must report no
        // merge. That child is therefore not the last cell but what EndRow puts after the cells.
        EXPECT_EQ(qro_write_ctrl::GetVmerge(*node.GetChildNode(node.GetChildCount() - 1),
                                            document.GetFormatManager().GetCellFormats()),
                  NONE);
    }
    builder.EndTable();

    const auto getStart = [&](int row, int cell) {
        return qro_write_ctrl::GetRestartCellNode(*cells[row][cell], document);
    };
    EXPECT_EQ(getStart(0, 1), cells[0][1]);
    EXPECT_EQ(getStart(1, 0), cells[0][0]);
    EXPECT_EQ(getStart(2, 0), cells[1][1]);  // the same column, after one that is left free
    EXPECT_EQ(getStart(3, 0), cells[0][0]);  // past the free column
    // Column 2 lies inside the cell above, which covers 1-2, so cells can belong together without
    // starting at the same column.
    EXPECT_EQ(getStart(3, 2), cells[1][1]);
    EXPECT_EQ(getStart(0, 2), nullptr);
    EXPECT_EQ(getStart(2, 1), nullptr);  // the row above is too short

    using namespace qro_write_ctrl;
    // The count downwards includes the cell's own row and the row with the free column, which
    // gives 4. The count upwards leaves out the cell's own row, which gives 3. An unmerged cell
    // counts 1.
    EXPECT_EQ(CountVmergeBelow(*cells[0][0], document), 4);
    EXPECT_EQ(CountVmergeAbove(*cells[3][0], document), 3);
    EXPECT_EQ(CountVmergeBelow(*cells[0][1], document), 1);
    // With true the neighbour itself is returned, here a continuing cell; with false it is the
    // cell where that merge starts.
    EXPECT_EQ(GetUpperCellNode(*cells[3][2], document, true), cells[2][0]);
    EXPECT_EQ(GetUpperCellNode(*cells[3][2], document, false), cells[1][1]);
    EXPECT_EQ(GetUpperCellNode(*cells[3][0], document, true),
              cells[1][0]);  // not past the free one
    EXPECT_EQ(GetLowerCellNode(*cells[0][1], document, false), cells[1][1]);
    EXPECT_EQ(GetLowerCellNode(*cells[3][0], document, true), nullptr);
}

TEST(TableGridTest, TellsTheColumnsOfCells) {
    using namespace qro_write_ctrl;
    qro_write::Document document;
    test_support::DocumentBuilder builder(document);
    // The first cell covers columns 2 to 4 and the second column 5, since 2 + 3 = 5. The ends of
    // column ranges are exclusive.
    qro_write::RowFormat indented;
    indented.SetGridBefore(2);
    CellFormat wide;
    wide.SetGridSpan(3);
    builder.AddParagraph(u"before");
    const qro_write::TableNode& table = builder.BeginTable();
    const qro_write::RowNode& row = builder.BeginRow(builder.Add(indented));
    CellNode& first = builder.AddCell(u"", builder.Add(wide));
    CellNode& second = builder.AddCell(u"");
    builder.EndRow();
    builder.EndTable();
    builder.AddParagraph(u"");
    builder.BeginTable();
    builder.BeginRow();
    builder.AddCell(u"");
    builder.EndRow();
    builder.EndTable();

    EXPECT_EQ(GetGridIndex(second, document), 5);
    EXPECT_EQ(GetGridIndexRangeOfCell(first, document), std::pair(2, 5));
    // A column before the first cell gives index 0. Column 6 is past both cells, and there the
    // flag decides between 2 and 3.
    const int columns[][3] = {{0, 0, 0}, {4, 0, 0}, {5, 1, 1}, {6, 2, 3}};
    for (const auto& [column, index, pastEnd] : columns) {
        EXPECT_EQ(GetCellIndex(row, column, false, document), index) << column;
        EXPECT_EQ(GetCellIndex(row, column, true, document), pastEnd) << column;
    }
    // Columns 0 and 1 are free, so nothing is found. A cell that is only partly in the range
    // counts, like the first one in 4 to 6.
    EXPECT_EQ(GetCellsBetweenRange(row, 0, 2, document), std::vector<CellNode*>());
    EXPECT_EQ(GetCellsBetweenRange(row, 4, 6, document), (std::vector{&first, &second}));

    const auto at = [](int start, int end) {
        return Range(0, start, end, Range::FORWARD, Range::FORWARD, -1, -1);
    };
    const int start = qro_text::NodeUtils::GetAbsStart(table);
    const int end = start + static_cast<int>(table.GetSize());
    const qro_text::CompositeNode& root = *document.GetMainStory()->GetRootNode();
    bool adjacent = false;
    // The position before the table belongs to a paragraph without a table above it, while the
    // empty paragraph behind it has a table on both sides.
    EXPECT_FALSE(CheckBetweenTables(root, at(start - 1, start), adjacent));
    EXPECT_TRUE(CheckBetweenTables(root, at(end, end + 1), adjacent));
    EXPECT_TRUE(adjacent);

    struct Case {
        WriteSelection::Type type;
        Range range;
    };
    const int cell = qro_text::NodeUtils::GetAbsStart(second);
    const Case cases[] = {
        {WriteSelection::TABLE, at(start, end)},
        {WriteSelection::ROWS, at(start, end)},
        {WriteSelection::CELLS, at(cell, cell + 1)},
        {WriteSelection::TEXT, at(cell, cell)},
    };
    for (const Case& test : cases) {
        WriteSelection selection;
        selection.SetType(test.type);
        // A type without a range gives no table, so the lookup depends on the ranges.
        EXPECT_EQ(GetTableNode(selection, document), nullptr);
        selection.AddRange(new Range(test.range), true);
        EXPECT_EQ(GetTableNode(selection, document), &table) << test.type;
    }
}

}  // namespace

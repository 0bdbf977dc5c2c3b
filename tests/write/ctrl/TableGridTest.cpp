#include "write/ctrl/story/TableGrid.h"

#include <gtest/gtest.h>

#include <vector>

#include "support/DocumentBuilder.h"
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
    EXPECT_EQ(getStart(3, 2), cells[1][1]);
    EXPECT_EQ(getStart(0, 2), nullptr);
    EXPECT_EQ(getStart(2, 1), nullptr);  // the row above is too short
}

}  // namespace

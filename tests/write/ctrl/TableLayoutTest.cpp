#include "write/ctrl/layout/table/TableLayout.h"

#include <map>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "support/TestLayout.h"
#include "write/ctrl/layout/ColumnLayout.h"
#include "write/ctrl/layout/CrossCellLayout.h"
#include "write/ctrl/layout/CrossRowLayout.h"
#include "write/ctrl/layout/LineLayout.h"
#include "write/ctrl/layout/ParagraphLayout.h"
#include "write/ctrl/layout/SectionLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/model/CellNode.h"
#include "write/model/Story.h"
#include "write/model/TableNode.h"

using namespace qro_write_ctrl;
using qro_ctrl::LayoutType;
using qro_text::ParagraphFormat;
using qro_write::CellFormat;
using qro_write::Margins;
using qro_write::RowFormat;
using qro_write::RowHeight;
using qro_write::SectionProperties;
using qro_write::TableFormat;
using test_support::TestLayout;

namespace {

constexpr float LINE = 400;

// Its text area is 6000 twips wide, and ten lines high.
SectionProperties makePage() {
    SectionProperties properties;
    properties.SetPageWidth(8000);
    properties.SetPageHeight(6000);
    properties.SetLeftMargin(1000);
    properties.SetRightMargin(1000);
    properties.SetTopMargin(1000);
    properties.SetBottomMargin(1000);
    properties.SetHeaderDistance(300);
    properties.SetFooterDistance(300);
    return properties;
}

// What the pages show of the text: how often each character, and whether a line is cut off.
class ShownText {
public:
    void Add(const qro_ctrl::AbstractLayout& layout, float y, float bottom) {
        y += layout.GetY();
        switch (layout.GetType()) {
            case LayoutType::PARAGRAPH:
                for (int index = 0; const LineLayout* line =
                                        static_cast<const ParagraphLayout&>(layout).GetLine(index);
                     ++index) {
                    for (int offset = 0; offset < line->GetSize(); ++offset)
                        ++counts[line->GetPos() + offset];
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
                repeatedHeaders += rows.GetRepeatedHeader();
                const TableLayout& table = rows.GetTableLayout();
                const float offset = y - table.GetRow(rows.GetFirstRow())->GetY();
                for (int row = rows.GetFirstRow(); row <= rows.GetLastRow(); ++row) {
                    if (!rows.GetRepeatedHeader())
                        AddRow(*table.GetRow(row), rows, offset, bottom);
                }
                break;
            }
            case LayoutType::CELL:
            case LayoutType::CROSS_CELL:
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
        for (int index = 0; const CellLayout* cell = row.GetCell(index); ++index) {
            if (cell->lastRowIndex <= rows.GetLastRow())
                Add(*cell, y + row.GetY(), bottom);
        }
    }
};

class TableLayoutTest : public testing::Test {
protected:
    TableLayoutTest() {
        builder_.SetSectionProperties(makePage());
        ParagraphFormat format;
        format.SetSpacingRule(ParagraphFormat::RULE_EXACT);
        format.SetSpacingLine(static_cast<uint16_t>(LINE));
        lineFormat_ = builder_.Add(format);
        TableFormat table;
        table.SetMargins(Margins(0, 0, 0, 0));
        tableFormat_ = builder_.Add(table);
    }

    void AddLines(int count) {
        for (int line = 0; line < count; ++line)
            builder_.AddParagraph(u"line", lineFormat_);
    }
    void AddCell(int lines, int format = -1) {
        builder_.BeginCell(format);
        AddLines(lines);
        builder_.EndCell();
    }
    int AddSpan(int columns, int vMerge = CellFormat::MERGE_NONE) {
        CellFormat format;
        format.SetGridSpan(static_cast<uint8_t>(columns));
        format.SetVMerge(static_cast<uint8_t>(vMerge));
        return builder_.Add(format);
    }
    void AddRow(const std::vector<int>& lines, int format = -1) {
        builder_.BeginRow(format);
        for (const int count : lines)
            AddCell(count);
        builder_.EndRow();
    }

    ShownText ReadPages() {
        ShownText shown;
        for (int page = 0; page < layout_.GetPageCount(); ++page)
            shown.Add(GetColumn(page), 0, 10 * LINE);
        return shown;
    }
    // Every character has to stand on one page, whole.
    void ExpectComplete(const char* what) {
        const ShownText shown = ReadPages();
        const qro_text::CompositeNode& root = *layout_.session.GetDocument()->GetMainStory()
                                                   ->GetRootNode();
        for (const auto& [position, count] : shown.counts)
            EXPECT_EQ(count, 1) << what << ", position " << position;
        EXPECT_EQ(static_cast<int>(shown.counts.size()), GetTextSize(root)) << what;
        EXPECT_EQ(shown.cutLines, 0) << what;
    }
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

    const ColumnLayout& GetColumn(int page = 0) const {
        return *layout_.GetPage(page).GetLastSectionLayout()->GetColumn(0);
    }
    const TableLayout& GetTable(int index = 0) const {
        return static_cast<const TableLayoutRef&>(*GetColumn().GetChild(index)).GetTableLayout();
    }

    TestLayout layout_;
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

// Each table starts after different numbers of lines, so that the page ends everywhere in it.
class SplitTableTest : public TableLayoutTest, public testing::WithParamInterface<int> {
protected:
    void LayoutAfterLines(const char* what) {
        AddLines(1);
        ASSERT_EQ(layout_.Layout(), RESULT_END) << what;
        EXPECT_LT(layout_.GetPageCount(), 14) << what;
        ExpectComplete(what);
    }
    int AddRowFormat(bool split, bool header, int rule = 0, int height = 0) {
        RowFormat format;
        format.SetSplit(split);
        format.SetHeader(header);
        if (height > 0)
            format.SetHeight(RowHeight(rule, height));
        return builder_.Add(format);
    }
};

TEST_P(SplitTableTest, GoesOnWithWholeRows) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {3000, 3000});
    for (int row = 0; row < 25; ++row)
        AddRow({row % 3 + 1, 1});
    builder_.EndTable();
    LayoutAfterLines("rows");
}

TEST_P(SplitTableTest, SplitsRows) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {2000, 2000, 2000});
    AddRow({3, 1, 2});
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
    AddRow({8, 8}, AddRowFormat(false, false));
    AddRow({9, 1}, AddRowFormat(false, false));
    builder_.EndTable();
    LayoutAfterLines("headers");
    EXPECT_GE(ReadPages().repeatedHeaders, 5);
}

TEST_P(SplitTableTest, MovesRowsThatMayNotSplit) {
    AddLines(GetParam());
    builder_.BeginTable(tableFormat_, {3000, 3000});
    const int whole = AddRowFormat(false, false);
    for (const int lines : {4, 7, 10, 3, 6, 14, 2})
        AddRow({lines, 1}, whole);
    builder_.EndTable();
    LayoutAfterLines("whole rows");
    for (int page = 0; page < layout_.GetPageCount(); ++page) {
        for (int index = 0; index < GetColumn(page).GetChildCount(); ++index) {
            if (GetColumn(page).GetChild(index)->GetType() != LayoutType::CROSS_TABLE_REF)
                continue;
            const auto& part = static_cast<const CrossTableLayoutRef&>(*GetColumn(page).GetChild(index));
            for (int child = 0; child < part.GetChildCount(); ++child) {
                if (part.GetChild(child)->GetType() == LayoutType::CROSS_ROW)
                    EXPECT_EQ(static_cast<const CrossRowLayout&>(*part.GetChild(child)).GetRowIndex(), 5);
            }
        }
    }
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
    addRow(17, RESTART, 3, NONE, 1);
    addRow(0, CONTINUE, 4, RESTART, 6);
    addRow(0, CONTINUE, 2, CONTINUE, 0);
    addRow(0, CONTINUE, 5, CONTINUE, 0);
    addRow(2, NONE, 2, NONE, 1);
    addRow(25, RESTART, 1, NONE, 1);
    addRow(0, CONTINUE, 1, NONE, 1);
    builder_.EndTable();
    LayoutAfterLines("merged cells");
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

INSTANTIATE_TEST_SUITE_P(Lines, SplitTableTest, testing::Range(0, 10));

}  // namespace

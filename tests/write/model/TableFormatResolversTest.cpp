/*
 * Checks how the table, row and cell resolvers answer from stacks of formats, with a group listing
 * its formats from the lowest, the style's, upwards. One document supplies the resolvers and the
 * store that border indexes point into. The resolvers work on addresses of the tests' local
 * formats, so a setter called after a push still changes the answer, and a format must live as
 * long as it is being resolved.
 */
#include <gtest/gtest.h>

#include "text/formats/RunFormat.h"
#include "write/model/resolvers/CellFormatResolver.h"
#include "write/model/resolvers/RowFormatResolver.h"
#include "write/model/resolvers/TableFormatResolver.h"

namespace qro_write_filter {
namespace {

using qro_common::JCValue;
using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_write::CellFormat;
using qro_write::RowFormat;
using qro_write::TableFormat;

class TableFormatResolversTest : public testing::Test {
protected:
    // Registers a border with just the given sides set. An equal border is expected to get the
    // same index again, which lets a test compare indexes.
    int AddBorder(std::initializer_list<std::pair<BORDER_TYPE::Enum, int>> lines) {
        Border border;
        for (const auto& [side, line] : lines)
            border.SetBorderIndex(side, line);
        return borders_.Register(border);
    }

    qro_write::Document document_;
    qro_common::Storage<Border>& borders_ = document_.GetFormatManager().GetBorders();
    TableFormatResolver table_{document_};
    RowFormatResolver row_{document_};
    CellFormatResolver cell_{document_};
};

TEST_F(TableFormatResolversTest, EmptyStacksAnswerDefaults) {
    EXPECT_TRUE(table_.IsOverlap());
    EXPECT_EQ(table_.GetRowBandSize(), 0);
    EXPECT_EQ(table_.GetLook(), nullptr);
    EXPECT_EQ(table_.GetMargins(), qro_write::Margins());
    // With nothing pushed the table still gives an index that the store can look up, for a border
    // without lines, while the cell answers -1.
    EXPECT_TRUE(borders_.Get(table_.ResolveBorder(borders_))->IsEmpty());
    EXPECT_TRUE(row_.IsSplit());
    EXPECT_FALSE(row_.IsHidden());
    EXPECT_EQ(row_.GetHeight(), nullptr);
    EXPECT_EQ(cell_.GetGridSpan(), 1);
    EXPECT_EQ(cell_.GetBorderIndex(), -1);
    EXPECT_EQ(cell_.ResolveBorder(borders_), -1);
    EXPECT_EQ(cell_.ResolveBorderLine(BORDER_TYPE::TOP, borders_), -1);
}

TEST_F(TableFormatResolversTest, PhysicalSidesTurnRoundInTablesFromRightToLeft) {
    TableFormat style;
    TableFormat direct;
    table_.PushGroup({&style, &direct});
    EXPECT_EQ(table_.GetAlign(false), JCValue::LEFT);
    EXPECT_EQ(table_.GetAlign(true), JCValue::RIGHT);
    EXPECT_FALSE(table_.IsBidi(true));

    // A physical side is turned round when the argument is true, so RIGHT gives LEFT. A logical
    // one is not turned, and it holds even from the style, below the direct format's physical
    // value.
    direct.SetPhysicalAlign(JCValue::RIGHT);
    direct.SetPhysicalBidi(true);
    EXPECT_EQ(table_.GetAlign(true), JCValue::LEFT);
    EXPECT_TRUE(table_.IsBidi(false));
    EXPECT_FALSE(table_.IsBidi(true));

    style.SetLogicalAlign(JCValue::CENTER);
    style.SetLogicalBidi(true);
    EXPECT_EQ(table_.GetAlign(true), JCValue::CENTER);
    EXPECT_TRUE(table_.IsBidi(true));
}

TEST_F(TableFormatResolversTest, EachSideOfTheMarginsComesFromTheUppermostFormatThatSetsIt) {
    TableFormat style;
    style.SetMargins(qro_write::Margins(10, 20, 30, 40));
    qro_write::Margins top;
    top.SetTop(5);
    TableFormat direct;
    direct.SetMargins(top);
    const TableFormat exception;
    table_.PushGroup({&style, &direct, &exception});
    EXPECT_EQ(table_.GetMargins(), qro_write::Margins(10, 5, 30, 40));

    CellFormat cell;
    cell.SetMargins(top);
    cell_.PushGroup({&cell});
    EXPECT_EQ(cell_.GetMargins(), top);
}

// Each row is hidden by the formats of a style and by its own; -1 sets nothing.
TEST_F(TableFormatResolversTest, RowsAreHiddenByToggles) {
    using qro_text::RunFormat;
    // A direct 0 or 1 overrules the style, while -1 and 2 leave the style's answer.
    // TOGGLE_INVERTED turns that answer round, so a hidden row shows. Within a style two 3s cancel
    // out, but a single 3 above 0 or 1 hides the row.
    struct {
        std::vector<int> style;
        int direct;
        bool hidden;
    } const cases[] = {
        {{1}, 0, false},
        {{0}, 1, true},
        {{1}, -1, true},
        {{1, 3}, -1, true},
        {{3, 3}, -1, false},
        {{0, 3}, -1, true},
        {{1}, RunFormat::TOGGLE_INVERTED, false},
        {{1}, 2, true},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::PrintToString(test.style) + std::to_string(test.direct));
        row_.Reset();
        const auto format = [](int toggle) {
            RowFormat format;
            if (toggle >= 0)
                format.SetHidden(toggle);
            return format;
        };
        // Filled completely before an address is taken, because a growing vector moves its
        // elements and would leave the resolver with dangling pointers.
        std::vector<RowFormat> style;
        for (const int toggle : test.style)
            style.push_back(format(toggle));
        for (const RowFormat& each : style)
            row_.PushFormat(&each);
        // Closes the formats pushed singly into one group, so that the direct format forms another
        // above it.
        row_.PushGroup();
        const RowFormat direct = format(test.direct);
        row_.PushGroup({&direct});
        EXPECT_EQ(row_.IsHidden(), test.hidden);
    }
}

TEST_F(TableFormatResolversTest, CellsInheritTheSidesTheyLeaveOpen) {
    CellFormat style;
    style.SetBorderIndex(AddBorder({{BORDER_TYPE::LEFT, 1}, {BORDER_TYPE::RIGHT, 2}}));
    CellFormat direct;
    direct.SetBorderIndex(AddBorder({{BORDER_TYPE::LEFT, 3}}));
    // The null entry takes no part: left is 3 from the direct format, and right falls through to
    // the style's 2.
    cell_.PushGroup({&style, nullptr, &direct});
    EXPECT_EQ(cell_.ResolveBorderLine(BORDER_TYPE::LEFT, borders_), 3);
    EXPECT_EQ(cell_.ResolveBorderLine(BORDER_TYPE::RIGHT, borders_), 2);
    EXPECT_EQ(cell_.ResolveBorder(borders_),
              AddBorder({{BORDER_TYPE::LEFT, 3}, {BORDER_TYPE::RIGHT, 2}}));
}

}  // namespace
}  // namespace qro_write_filter

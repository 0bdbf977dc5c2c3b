/*
 * Checks that table, row and cell formats and table positions compare, reset and copy as plain
 * records. Two helpers ask == and < in both directions, so a comparison through them also tests
 * the strict order that sorted storage needs. The tests set a few values, compare the record with
 * a new one or a near twin, and clear or reset it.
 */
#include <gtest/gtest.h>

#include <limits>

#include "common/JCValue.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TablePosition.h"

using namespace qro_write;

namespace {

// Equal records are equal both ways, and exactly one of two different ones is less.
template <typename T>
void ExpectDifferent(const T& a, const T& b) {
    EXPECT_FALSE(a == b);
    EXPECT_NE(a < b, b < a);
}

template <typename T>
void ExpectEqual(const T& a, const T& b) {
    EXPECT_TRUE(a == b);
    EXPECT_FALSE(a < b);
    EXPECT_FALSE(b < a);
}

} // namespace

TEST(TableFormatsTest, ResetAndClearRestoreANewRecord) {
    TableFormat table;
    table.SetStyleIndex(3);
    table.SetLogicalAlign(qro_common::JCValue::CENTER);
    table.SetOverlap(false);
    table.SetMargins(Margins(1, 2, 3, 4));
    table.SetWidth(TableWidth(TableWidth::TWIPS, 5000));
    ExpectDifferent(table, TableFormat());
    table.ClearOverlap();
    EXPECT_TRUE(table.GetOverlap());
    table.Reset();
    ExpectEqual(table, TableFormat());

    RowFormat row;
    row.SetSplit(false);
    row.SetHidden(true);
    row.SetHeight(RowHeight(RowHeight::EXACT, 400));
    ExpectDifferent(row, RowFormat());
    row.Reset();
    ExpectEqual(row, RowFormat());
    EXPECT_FALSE(row.HasHeight());

    CellFormat cell;
    cell.SetGridSpan(2);
    cell.SetShadeIndex(1);
    cell.SetNoWrap(true);
    ExpectDifferent(cell, CellFormat());
    // Clearing has to drop the mark that a value is set along with the value, or the record would
    // still differ from a new one.
    cell.ClearGridSpan();
    cell.ClearShadeIndex();
    cell.ClearNoWrap();
    ExpectEqual(cell, CellFormat());
}

TEST(TableFormatsTest, SetAndUnsetValuesBothCount) {
    TableFormat indented;
    indented.SetIndent(0);
    ExpectDifferent(indented, TableFormat());

    CellFormat margins;
    margins.SetMargins(Margins(108, 0, 108, 20));
    CellFormat otherMargins;
    otherMargins.SetMargins(Margins(108, 0, 108, 40));
    ExpectDifferent(margins, otherMargins);

    CellFormat shaded;
    shaded.SetShadeIndex(4);
    // Even with the mask emptied the record differs from a new one, since the stored shade index 4
    // is compared too.
    shaded.SetMask(0);
    ExpectDifferent(shaded, CellFormat());
}

TEST(TableFormatsTest, NaNKeepsRecordsInOrder) {
    const float nan = std::numeric_limits<float>::quiet_NaN();
    CellFormat cell;
    cell.SetWidth(TableWidth(TableWidth::TWIPS, nan));
    cell.SetMargins(Margins(nan, nan, nan, nan));
    // A NaN is unequal even to itself, so comparing it plainly would make a record differ from
    // itself. As a margin it reads back as 0.
    ExpectEqual(cell, cell);
    EXPECT_EQ(cell.GetMargins().GetLeft(), 0);
}

TEST(TableFormatsTest, RowHeightsOrderAndCopy) {
    RowFormat none;
    RowFormat low;
    low.SetHeight(RowHeight(RowHeight::AT_LEAST, 200));
    RowFormat high;
    high.SetHeight(RowHeight(RowHeight::AT_LEAST, 300));
    RowFormat exact;
    exact.SetHeight(RowHeight(RowHeight::EXACT, 100));
    // The kind of height is compared before its value: at least 300 comes before exactly 100. A
    // row without a height comes before one of at least 200.
    EXPECT_TRUE(none < low);
    EXPECT_TRUE(low < high);
    EXPECT_TRUE(high < exact);

    // The height is reached through a pointer, so the copy needs one of its own; resetting it must
    // leave the 200 of the source alone.
    RowFormat copy = low;
    copy.Reset();
    ASSERT_NE(low.GetHeight(), nullptr);
    EXPECT_EQ(low.GetHeight()->GetValue(), 200);
}

TEST(TableFormatsTest, PositionsOrderByX) {
    TablePosition left;
    left.SetX(10);
    left.SetHorizontalAnchor(AnchorValue::PAGE);
    TablePosition right;
    right.SetX(20);
    EXPECT_TRUE(left < right);
    EXPECT_TRUE(right > left);
    left.Reset();
    EXPECT_TRUE(left == TablePosition());
    EXPECT_EQ(left.GetVerticalAnchor(), AnchorValue::MARGIN);
    EXPECT_EQ(left.GetXAlignment(), AnchorValue::X_NONE);
}

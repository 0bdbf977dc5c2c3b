/*
 * Checks the pools of formats that a FormatManager keeps. Register returns the index of an equal
 * record if there is one and otherwise adds the record at the end, so equality decides what is
 * shared. A new manager isn't empty, and its first entries have fixed meanings.
 */
#include "write/model/formats/FormatManager.h"

#include <gtest/gtest.h>

#include "math/model/MathRunFormat.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/RunFormat.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableFormat.h"

using namespace qro_write;
using qro_text::BORDER_TYPE;

TEST(FormatManagerTest, StartsWithTheDefaultBorder) {
    const FormatManager manager;
    EXPECT_EQ(manager.GetRunFormats().GetSize(), 1);
    // The default run format is already at index 0, so registering an equal one adds nothing.
    EXPECT_EQ(manager.GetRunFormats().Register(qro_text::RunFormat()), 0);

    ASSERT_EQ(manager.GetBorders().GetSize(), 1);
    const qro_text::Border& border = *manager.GetBorders().Get(0);
    for (const auto side : {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM,
                            BORDER_TYPE::RIGHT})
        EXPECT_EQ(border.GetBorderIndex(side), 0);
    EXPECT_EQ(border.GetBorderIndex(BORDER_TYPE::INSIDE_HORIZONTAL), -1);

    ASSERT_EQ(manager.GetBorderLines().GetSize(), 1);
    const qro_text::BorderLine& line = *manager.GetBorderLines().Get(0);
    EXPECT_EQ(line.GetStyle(), qro_text::BORDER_STYLE::SINGLE);
    EXPECT_EQ(line.GetWidth(), 20);
    EXPECT_TRUE(line.GetColor() == qro_common::ColorValue::Rgb(204, 204, 204));
}

TEST(FormatManagerTest, EqualRecordsShareAnIndex) {
    FormatManager manager;
    TableFormat format;
    format.SetIndent(100);
    const int index = manager.GetTableFormats().Register(format);
    EXPECT_EQ(manager.GetTableFormats().Register(format), index);
    // The pool has its own copy: changing the format after registering leaves the record at the
    // first index at 100, and the changed one gets the next index.
    format.SetIndent(200);
    EXPECT_EQ(manager.GetTableFormats().Register(format), index + 1);
    EXPECT_EQ(manager.GetTableFormats().Get(index)->GetIndent(), 100);

    // Also what is only carried along tells two records apart, or one of them would lose it.
    Shade shade(Shade::SOLID);
    const int shadeIndex = manager.GetShades().Register(shade);
    shade.SetThirdColor(qro_common::ColorValue::Rgb(1, 2, 3));
    EXPECT_NE(manager.GetShades().Register(shade), shadeIndex);

    // A property that is set to 0 differs from one that isn't set: bold is style 0.
    qro_math::MathRunFormat mathFormat;
    const int mathIndex = manager.GetMathRunFormats().Register(mathFormat);
    mathFormat.SetStyle(0);
    EXPECT_NE(manager.GetMathRunFormats().Register(mathFormat), mathIndex);
}

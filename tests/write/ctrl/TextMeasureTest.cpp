/*
 * Checks two calculations that need no document: which tab stop a position leads to, or how far
 * the next default stop is, and how thick a border is in twips for a style and a line width.
 */
#include "write/ctrl/layout/lines/TextMeasure.h"

#include <gtest/gtest.h>

#include "text/formats/BorderLine.h"
#include "write/ctrl/layout/BorderUtils.h"
#include "write/model/formats/TabsInfo.h"

using namespace qro_write_ctrl;
using qro_text::BORDER_STYLE;
using qro_write::Tab;
using qro_write::TabValue;

namespace {

TEST(TextMeasureTest, FindsTabStops) {
    qro_write_filter::TabsInfo tabs;
    tabs.GetTabs().AddTab({TabValue::LEFT, 720, TabValue::NONE});
    tabs.SetIndentPosition(720);
    const auto find = [&](float position, bool numberLabel, bool ignoreIndentStop) {
        const Tab* stop =
            TextMeasure::FindTabStop(&tabs, position, 500, numberLabel, ignoreIndentStop);
        return stop ? stop->GetPosition() : -1;
    };
    // Text passes a stop that it has reached, but for rounding; a list's number doesn't.
    EXPECT_EQ(find(719.4f, false, false), 720);
    // Less than a rounding error before the stop counts as being there, so no stop is left and the
    // null pointer shows as -1.
    EXPECT_EQ(find(719.98f, false, false), -1);
    EXPECT_EQ(find(720, true, false), 720);
    // As an exception, the indent must be nearer than the next default stop, and alone.
    EXPECT_EQ(find(300, true, true), -1);
    // From 600 the next default stop is at 1000, so the indent at 720 is nearer; from 300 it is at
    // 500, before the indent. With a real stop at 900 the indent gives way.
    EXPECT_EQ(find(600, true, true), 720);
    tabs.GetTabs().AddTab({TabValue::RIGHT, 900, TabValue::NONE});
    EXPECT_EQ(find(600, true, true), 900);

    EXPECT_FLOAT_EQ(TextMeasure::DefaultTabDistance(1300, 500), 200);
    // Exactly at a stop the distance is a whole step, not 0. An interval of 0 gives 0.
    EXPECT_FLOAT_EQ(TextMeasure::DefaultTabDistance(1000, 500), 500);
    EXPECT_FLOAT_EQ(TextMeasure::DefaultTabDistance(-300, 500), 300);
    EXPECT_FLOAT_EQ(TextMeasure::DefaultTabDistance(100, 0), 0);
}

TEST(BorderSizeTest, AddsUpTheLinesOfABorder) {
    const struct {
        BORDER_STYLE::Enum style;
        float width;
        int size;
    } cases[] = {
        {BORDER_STYLE::NIL, 10, 0},
        {BORDER_STYLE::SINGLE, 10.9f, 10},
        {BORDER_STYLE::DOUBLE, 10, 30},
        {BORDER_STYLE::THIN_THICK_SMALL_GAP, 40, 70},
        {BORDER_STYLE::THIN_THICK_THIN_LARGE_GAP, 10, 80},
        {BORDER_STYLE::WAVE, 4, 60},
        {BORDER_STYLE::WAVE, 10, 70},
        {BORDER_STYLE::DOUBLE_WAVE, 10, 110},
        {BORDER_STYLE::THREE_D_EMBOSS, 23, 53},
        {BORDER_STYLE::THREE_D_ENGRAVE, 24, 84},
    };
    for (const auto& [style, width, size] : cases)
        EXPECT_EQ(BorderUtils::CalcTwipBorderSize(style, width), size) << style;
}

}  // namespace

#include "drawing/ctrl/layout/GeoTextOutline.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "common/graphics/Path.h"
#include "drawing/model/GeoTextFormat.h"
#include "platform/StartUp.h"
#include "support/TestFonts.h"

namespace {

std::unique_ptr<qro_graphics::Path> makeOutline(const std::u16string& text) {
    qro_ni::StartUp();
    test_support::StartTestFonts();
    qro_drawing::GeoTextFormat format;
    format.SetText(text);
    return qro_drawing_ctrl::GeoTextOutline::Create(format);
}

float getWidth(const std::u16string& text) {
    const qro_graphics::Rect bounds = makeOutline(text)->GetBounds();
    return bounds.x + bounds.width;
}

// How far from the left the highest point is, as a part of the width.
float findTop(const std::u16string& text) {
    const std::vector<qro_graphics::Point> points = makeOutline(text)->GetPoints();
    const auto top = std::ranges::min_element(points, {}, &qro_graphics::Point::y);
    return top == points.end() ? -1 : top->x / getWidth(text);
}

TEST(GeoTextOutlineTest, LettersStandAsInParagraphs) {
    EXPECT_LT(findTop(u"lxxx"), 0.3f);
    EXPECT_GT(findTop(u"למממ"), 0.7f);
    EXPECT_LT(findTop(u"מממל"), 0.3f);
    EXPECT_GT(findTop(u"lxxx ממ"), 0);
    // Joined letters are narrower, and a sign may stand before its consonant.
    EXPECT_LT(getWidth(u"ببب"), 2.5f * getWidth(u"ب"));
    EXPECT_LT(getWidth(u"क्ष"), getWidth(u"क") + getWidth(u"ष"));
    EXPECT_EQ(getWidth(u"ab\r\nab"), getWidth(u"ab"));
}

}  // namespace

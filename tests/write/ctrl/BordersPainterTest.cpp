/*
 * Checks how the borders of a box are painted, either on a page whose pixels are read back or on a
 * recording canvas whose calls are compared. A test puts line styles on the sides of one border;
 * the fixture then measures the room they take and hands both to the painter. The fixture sets a
 * resolution at which widths can be written as pixels. That resolution belongs to a process-wide
 * object, so it is put back after each test.
 */
#include "write/ctrl/render/BordersPainter.h"

#include <algorithm>
#include <cstdio>
#include <map>

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "common/renderer/Attribute.h"
#include "support/RecordingCanvas.h"
#include "support/TestPage.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

using namespace qro_write_ctrl;
using qro_common::ColorValue;
using qro_graphics::Rect;
using qro_text::Border;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

namespace {

constexpr unsigned int BLACK = 0xFF000000;
constexpr unsigned int BLUE = 0xFF2040C0;
constexpr unsigned int WHITE = 0xFFFFFFFF;
constexpr unsigned int GRAY = 0xFF808080;
constexpr unsigned int LIGHT_GRAY = 0xFFD3D3D3;

class BordersPainterTest : public testing::Test {
protected:
    // A twip is a pixel.
    BordersPainterTest() { environment_.SetScreenResolution(1440); }
    ~BordersPainterTest() override { environment_.SetScreenResolution(oldResolution_); }

    // The border holds only an index, so the line is registered with the document's format manager
    // first. A second call for the same side replaces its line. The colour loses its alpha byte:
    // 0xFF2040C0 becomes red 0x20, green 0x40 and blue 0xC0.
    void SetSide(int side, int style, float width, unsigned int color = BLUE, bool shadow = false) {
        const ColorValue::Rgb rgb(static_cast<unsigned char>(color >> 16),
                                  static_cast<unsigned char>(color >> 8),
                                  static_cast<unsigned char>(color));
        const BorderLine line(static_cast<BORDER_STYLE::Enum>(style), width, 0, false, rgb, false,
                              shadow, false);
        border_.SetBorderIndex(static_cast<BORDER_TYPE::Enum>(side),
                               document_.GetFormatManager().GetBorderLines().Register(line));
    }
    void SetSides(int style, float width, unsigned int color = BLUE, bool shadow = false) {
        for (const int side :
             {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT})
            SetSide(side, style, width, color, shadow);
    }
    void Paint(qro_renderer::Canvas& canvas, const Rect& box) {
        const auto sides = BorderUtils::GetPixelBorderBounds(
            document_, border_, BorderUtils::INSIDE, box, true, true, false, 1);
        BordersPainter::Paint(document_, canvas, border_, nullptr, box, sides, 1);
    }

    qro_base::Environment& environment_ = *qro_base::Environment::GetInstance();
    // Members are initialised in the order of their declaration and before the constructor's body,
    // so this still sees the value from before 1440 is set.
    const uint16_t oldResolution_ = environment_.GetScreenResolution();
    qro_write::Document document_;
    Border border_;
};

// How many pixels of each colour a frame of one pixel has, so far inside the box.
std::map<unsigned int, int> CountFrame(const test_support::TestPage& page, int distance, int size) {
    std::map<unsigned int, int> counts;
    const int last = size - 1 - distance;
    // Each side leaves one corner to its neighbour, so no pixel is counted twice. With size 100
    // and distance 0, last is 99 and the 99 turns count 4 * 99 = 396 pixels; at distance 1 there
    // are 4 * 97 = 388.
    for (int along = distance; along < last; ++along) {
        ++counts[page.GetColor(along, distance)];
        ++counts[page.GetColor(last, along)];
        ++counts[page.GetColor(along + 1, last)];
        ++counts[page.GetColor(distance, along + 1)];
    }
    return counts;
}

}  // namespace

TEST_F(BordersPainterTest, JoinsParallelLinesToNestedFrames) {
    constexpr int SIZE = 100;
    const auto expectFrames = [&](const std::vector<unsigned int>& colors) {
        test_support::TestPage page(SIZE, SIZE);
        Paint(page.GetCanvas(), {0, 0, SIZE, SIZE});
        for (int distance = 0; distance < static_cast<int>(colors.size()); ++distance) {
            // A single colour with the full count means that the four sides meet in the corners
            // without a gap.
            const std::map<unsigned int, int> expected = {
                {colors[distance], 4 * (SIZE - 1 - 2 * distance)}};
            EXPECT_EQ(CountFrame(page, distance, SIZE), expected) << distance;
        }
    };
    SetSides(BORDER_STYLE::DOUBLE, 2);
    expectFrames({BLUE, BLUE, WHITE, WHITE, BLUE, BLUE, WHITE});

    // Mirrored styles on opposite sides.
    SetSides(BORDER_STYLE::THICK_THIN_MEDIUM_GAP, 2);
    // Top and left get the reversed style, and yet the same rings are expected on all sides: 2
    // pixels outside, a gap of 1, and 1 pixel inside.
    SetSide(BORDER_TYPE::TOP, BORDER_STYLE::THIN_THICK_MEDIUM_GAP, 2);
    SetSide(BORDER_TYPE::LEFT, BORDER_STYLE::THIN_THICK_MEDIUM_GAP, 2);
    expectFrames({BLUE, BLUE, WHITE, BLUE, WHITE});
}

TEST_F(BordersPainterTest, ColoursLinesByTheirStyle) {
    struct Case {
        int style;
        unsigned int color;
        // Those of the upper and the lower line, from the top.
        std::vector<unsigned int> top;
        std::vector<unsigned int> bottom;
    };
    // The shadow adds a black fill after those of the lower line only, and none for the art
    // border. The last case shows the shades in numbers: red 0x99 goes up by 0x55 to 0xEE and down
    // by 0x55 to 0x44. For black and white, where one of these steps would leave the range, grays
    // are expected.
    const Case cases[] = {
        {BORDER_STYLE::SINGLE, BLUE, {BLUE}, {BLUE, BLACK}},  // with a shadow
        {BORDER_STYLE::ART_FIRST, BLUE, {BLUE}, {BLUE}},
        {BORDER_STYLE::OUTSET, BLUE, {GRAY}, {LIGHT_GRAY, BLACK}},
        {BORDER_STYLE::INSET, BLUE, {LIGHT_GRAY}, {GRAY, BLACK}},
        {BORDER_STYLE::DOTTED, BLUE, {WHITE}, {WHITE, BLACK}},  // under the dots
        {BORDER_STYLE::THREE_D_EMBOSS,
         BLACK,
         {LIGHT_GRAY, GRAY, BLACK},
         {LIGHT_GRAY, GRAY, BLACK, BLACK}},
        {BORDER_STYLE::THREE_D_ENGRAVE,
         WHITE,
         {LIGHT_GRAY, LIGHT_GRAY, WHITE},
         {LIGHT_GRAY, LIGHT_GRAY, WHITE, BLACK}},
        {BORDER_STYLE::THREE_D_EMBOSS,
         0xFF990000,
         {0xFFEE0000, 0xFF990000, 0xFF440000},
         {0xFFEE0000, 0xFF990000, 0xFF440000, BLACK}},
    };
    for (const Case& test : cases) {
        for (const int side : {BORDER_TYPE::TOP, BORDER_TYPE::BOTTOM}) {
            border_.Reset();
            SetSide(side, test.style, 15, test.color, true);
            RecordingCanvas canvas;
            Paint(canvas, {0, 0, 200, 200});
            std::vector<unsigned int> colors;
            for (const RecordingCanvas::Call& call : canvas.GetCalls()) {
                if (call.text.starts_with("FillRect"))
                    colors.push_back(call.color);
            }
            EXPECT_EQ(colors, side == BORDER_TYPE::TOP ? test.top : test.bottom)
                << test.style << ", side " << side;
        }
    }
}

TEST_F(BordersPainterTest, DrawsPatternsAlongTheMiddleOfTheLine) {
    SetSide(BORDER_TYPE::TOP, BORDER_STYLE::DOT_DASH, 3);
    SetSide(BORDER_TYPE::RIGHT, BORDER_STYLE::DASHED, 4);
    SetSide(BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT, BORDER_STYLE::SINGLE, 2);
    SetSide(BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT, BORDER_STYLE::DOTTED, 2);  // not drawn
    RecordingCanvas canvas;
    qro_renderer::Attribute* attribute = canvas.GetAttribute();
    Paint(canvas, {10, 20, 100, 50});
    // The box reaches from 10 to 110 across and from 20 to 70 down. The right line, 4 wide, runs
    // at 110 - 2 = 108, and the top one, 3 wide, at 20 + 1.5 = 21.5. The diagonal stays between
    // the sides, from 20 + 3 = 23 down to 70 and across to 110 - 4 = 106.
    EXPECT_EQ(canvas.GetTexts("DrawLine"),
              (std::vector<std::string>{"DrawLine 108 20 108 70", "DrawLine 10 21.5 110 21.5",
                                        "DrawLine 10 23 106 70"}));
    EXPECT_EQ(canvas.GetAttribute(), attribute);
}

TEST_F(BordersPainterTest, DrawsOnlyVisibleWaves) {
    struct Case {
        int style;
        float height;
        float step;
        size_t count;
    };
    // The canvas shows 1000 pixels of a huge page.
    const Case cases[] = {{BORDER_STYLE::WAVE, 60, 60, 17},
                          {BORDER_STYLE::DOUBLE_WAVE, 110, 55, 38}};
    for (const Case& test : cases) {
        SetSide(BORDER_TYPE::TOP, test.style, 4);
        RecordingCanvas canvas;
        canvas.SetClip({0, 0, 1000, 1000});
        Paint(canvas, {0, 0, 1e9f, 1e9f});
        const std::vector<std::string> lines = canvas.GetTexts("DrawLine");
        // Steps of 60 need 17 lines to cross the clip of 1000 pixels. Steps of 55 need 19 for each
        // of the two waves, so 38. Over the whole width of 1e9 there would be millions.
        ASSERT_EQ(lines.size(), test.count);
        char first[64];
        std::snprintf(first, sizeof(first), "DrawLine 0 0 %g %g", test.step, test.step);
        EXPECT_EQ(lines.front(), first);
    }

    // Too thin for two waves, and cut off at its end.
    const Rect line(0, 0, 10.5f, 1);
    RecordingCanvas canvas;
    // The border still holds the double wave from the loop's last turn.
    BordersPainter::PaintSimple(document_, canvas, border_, nullptr, line);
    const std::vector<std::string> lines = canvas.GetTexts("DrawLine");
    // With steps of one pixel, each wave takes ten whole steps and a half one to cover 10.5, so 2
    // * 11 = 22. The half step is shortened both across and down.
    EXPECT_EQ(lines.size(), 22u);
    EXPECT_EQ(lines.back(), "DrawLine 10 1 10.5 1.5");
}

/*
 * Supplies the colours, angles and rectangles from which gradients and two-colour picture effects
 * are made, each picked by a number. The tables are constants except for the gradient stops, which
 * are built on first use and then kept. Indexes go through holds before a table is read; a bad one
 * gives null, zero or an empty value, but for duotones the first entry. Colour pairs are derived
 * from a base colour by effects and handed out as 32-bit numbers, the dark one first.
 */
#include "ctrl/shapes/ShapeUIUtil.h"

#include <iterator>

namespace qro_ctrl {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::GradientStop;

namespace {

constexpr int DEGREE = 60000;

// The constants have six digits, so their top byte, the place of the alpha, is zero. Going on to
// ToRgb drops it, so that the colours don't come out transparent.
Color makeColor(uint32_t rgb) {
    return ColorValue::ARgb::FromArgb32(rgb).ToRgb();
}

GradientStop stop(float position, uint32_t rgb) {
    return {makeColor(rgb), position};
}

// For the few stops that let something show through: 0.98824 is about 252 of 255.
GradientStop stop(float position, uint32_t rgb, float alpha) {
    Color color = makeColor(rgb);
    color.SetAlpha(alpha);
    return {color, position};
}

// clang-format off
std::vector<ShapeUIUtil::GradientStops> loadGradientStops() {
    // Within a row the positions rise, and new rows should keep to that. They needn't span the
    // whole range: the second row runs from 0.09 to 0.92.
    return {
        {stop(0, 0x000000), stop(0.29f, 0x000000), stop(0.77f, 0xFFFFFF), stop(1, 0x000000)},
        {stop(0.09f, 0x44014F), stop(0.35f, 0x970EFE), stop(0.83f, 0xFE1AA2),
         stop(0.92f, 0xE70B6F)},
        {stop(0, 0x740000), stop(0.34f, 0xE71919, 0.98824f), stop(0.73f, 0xFA2E77, 0.98824f),
         stop(0.98f, 0xB70101)},
        {stop(0, 0x000058), stop(0.39f, 0x0261D4), stop(0.74f, 0x09A9F1), stop(1, 0x024AA2)},
        {stop(0, 0x553F07), stop(0.23f, 0xD39C13), stop(0.75f, 0xE7BC75), stop(1, 0x4D3607)},
        {stop(0.01f, 0xFEBAEF, 0.98824f), stop(0.35f, 0xFECEEE), stop(1, 0xFEC6C7)},
        {stop(0, 0xA7E8FF), stop(0.64999f, 0xEFF9FF), stop(1, 0xB9EEFF)},
        {stop(0, 0xB1FDBE), stop(0.64999f, 0xF1FFCD), stop(1, 0xD0FDA3)},
        {stop(0, 0xFFFFAB), stop(0.64999f, 0xF9FFE1), stop(1, 0xF9FC78)},
        {stop(0.1f, 0xD2C6FE, 0.98824f), stop(0.67f, 0xEBDAFE), stop(1, 0xCFA3FB)},
        {stop(0, 0xD80C51), stop(0.45f, 0xE7727A), stop(0.91f, 0xFDECC1)},
        {stop(0, 0x018CC7), stop(0.39f, 0x17A3DB), stop(0.66f, 0x2878A9), stop(1, 0x154667)},
        {stop(0.14f, 0x2D7D7F), stop(0.6f, 0x99D0DF), stop(0.97f, 0xDADFD7)},
        {stop(0, 0xA11368), stop(0.17f, 0x891961), stop(1, 0xE8E294)},
        {stop(0.05f, 0xFFFFFF), stop(0.32f, 0xBCD3EE), stop(0.96f, 0x55261C)},
        {stop(0, 0x180204), stop(0.26f, 0xF80302), stop(0.64f, 0xFDFD02), stop(0.65f, 0xFDFEFF),
         stop(0.74f, 0xF2D102), stop(1, 0xEA0000)},
        {stop(0.04f, 0xEF3F3F), stop(0.24f, 0xFF7A71), stop(0.39f, 0xFF8133),
         stop(0.52f, 0xFFFFFF), stop(0.77f, 0xFF281D), stop(0.92f, 0xDB2D63), stop(1, 0x574C5A)},
        {stop(0, 0xF7E49F), stop(0.22f, 0xF9A662), stop(0.41f, 0xFFFF29), stop(0.75f, 0xFB6509),
         stop(1, 0xFFC000)},
        {stop(0.14f, 0xD7611F), stop(0.35f, 0xF7B38D), stop(0.71f, 0x461D0D), stop(1, 0xB7481B)},
        {stop(0.18f, 0x403930), stop(0.5f, 0x1AE0E0), stop(0.87f, 0x443D2C),
         stop(1, 0x3D3923, 0.99f)},
        {stop(0, 0x552534), stop(0.29f, 0xE6AFC2), stop(0.38f, 0x532031), stop(0.42f, 0x9C3D5B),
         stop(0.78f, 0x000700), stop(1, 0x4F1F2F)},
        {stop(0, 0xCBCBCB), stop(0.13f, 0x5F5F5F), stop(0.21001f, 0x5F5F5F), stop(0.27f, 0x292929),
         stop(0.48f, 0xFFFFFF), stop(0.67f, 0xB2B2B2), stop(0.82001f, 0x777777),
         stop(1, 0xEAEAEA)},
        {stop(0.06f, 0xFFFFFF), stop(0.1f, 0xFFFFFF), stop(0.24f, 0xE6E6E6), stop(0.32f, 0xFFFFFF),
         stop(0.51f, 0xE6E6E6), stop(0.56f, 0x7D8496), stop(0.81f, 0xE6E6E6)},
        {stop(0.24f, 0xAFCD65), stop(0.48f, 0x414E38), stop(0.8f, 0x739D4D), stop(0.98f, 0x45483D)},
        {stop(0, 0xDCCE1E), stop(0.28f, 0xFBE4AE), stop(0.44f, 0x4F3B09), stop(0.49f, 0xFFCE33),
         stop(0.79f, 0x8C712C), stop(0.87f, 0xFDF6E7), stop(0.9f, 0x6B4E13)},
        {stop(0, 0xD8C0BE), stop(0.25f, 0x830903), stop(0.73f, 0xDC0F0A), stop(1, 0x880205)},
        {stop(0.03f, 0xC7F1D4), stop(0.24f, 0x1BAE02), stop(0.82f, 0x37FB4E), stop(1, 0x2E8236)},
        {stop(0.03f, 0xC7E1F1), stop(0.24f, 0x0175AF), stop(0.82f, 0x1960FF), stop(1, 0x003D96)},
        {stop(0.03f, 0xF0CFC7), stop(0.28f, 0xCA4204), stop(0.83f, 0xF3A723), stop(1, 0xFFEFBE)},
        {stop(0, 0x3399FF), stop(0.2f, 0xFFFFFF), stop(0.35f, 0x00B0F0), stop(0.54f, 0xFFFFFF),
         stop(0.72f, 0x00B0F0), stop(0.82f, 0xFFFFFF), stop(0.85f, 0xFFFFFF),
         stop(0.95f, 0x00B0F0)},
    };
}

// To the bottom right, bottom left, bottom, top right, top left, top, right and left.
constexpr int ANGLES[] = {45, 135, 90, 315, 225, 270, 0, 180};

// Rectangles are measured in 1/100000 of a side, so HALF on all four sides shrinks one to the
// centre point.
constexpr float ALL = 100000;
constexpr float HALF = 50000;
// In the four corner rows each value of the second rectangle is the negative of the one two places
// away in the first: ALL in first place gives -ALL in third. The middle row, that of the centre,
// has zeros instead. A change to one rectangle of a corner row needs the matching change in the
// other.
constexpr ShapeUIUtil::GradientRects RECTS[] = {
    {{ALL, ALL, 0, 0}, {0, 0, -ALL, -ALL}},
    {{ALL, 0, 0, ALL}, {0, -ALL, -ALL, 0}},
    {{HALF, HALF, HALF, HALF}, {0, 0, 0, 0}},
    {{0, ALL, ALL, 0}, {-ALL, 0, 0, -ALL}},
    {{0, 0, ALL, ALL}, {-ALL, -ALL, 0, 0}},
};

// The colours of the shape styles: the light gradient of the second look, and the strong one of
// the next three.
struct StyleColors {
    // The colours at position 0 and at position 1, in this order.
    uint32_t light[2];
    uint32_t strong[2];
};
// One row for each accent, chosen by the tens of the style number.
constexpr StyleColors STYLE_COLORS[] = {
    {{0xA9BEE8, 0xE8EBF9}, {0x19447A, 0x1E5AA3}},
    {{0xFFA1A1, 0xFFE4E4}, {0x9F2F2F, 0xD53B3B}},
    {{0xFFDF88, 0xFFF5DD}, {0xC0880A, 0xFFB509}},
    {{0xC1EBA9, 0xEFF9E8}, {0x4D7D1D, 0x66A724}},
    {{0xACDCE5, 0xE8F6F9}, {0x1D6B74, 0x238F9C}},
    {{0xFFA0E2, 0xFFE4F5}, {0xA1327F, 0xD83FAA}},
};
// clang-format on

// First all with black as the dark colour, then all with white as the light one.
constexpr uint32_t DUOTONES[] = {0x000000, 0x315F97, 0xC75252, 0xE9AE2B, 0x699B37,
                                 0x358791, 0xCA56A7, 0xE3DCC1, 0x315F97, 0xC75252,
                                 0xE9AE2B, 0x699B37, 0x358791, 0xCA56A7};
// Has to move along with the table: seven entries stand before it and seven from it on, and
// GetDuotoneColors treats the two halves in opposite ways.
constexpr int FIRST_WITH_WHITE = 7;

const std::vector<ShapeUIUtil::GradientStops>& getGradientGallery() {
    static const std::vector<ShapeUIUtil::GradientStops> gallery = loadGradientStops();
    return gallery;
}

// Takes arrays as well as vectors. The size is signed, so comparing it with an int is sound, and
// negative indexes are turned down first.
template <typename Gallery>
bool holds(const Gallery& gallery, int index) {
    return index >= 0 && index < std::ssize(gallery);
}

Color transform(uint32_t rgb, ColorValue::Effect::Type type, float value, float saturation) {
    Color color = makeColor(rgb);
    color.SetEffect(type, value);
    color.SetEffect(ColorValue::Effect::SAT_MOD, saturation);
    return color;
}

ShapeUIUtil::ColorPair resolve(const Color& dark, const Color& light) {
    return {dark.GetARGB(nullptr, nullptr).ToArgb32(), light.GetARGB(nullptr, nullptr).ToArgb32()};
}

}  // namespace

int ShapeUIUtil::GetGradientStopsCount() {
    return static_cast<int>(getGradientGallery().size());
}

const ShapeUIUtil::GradientStops* ShapeUIUtil::GetGradientStops(int index) {
    // Points into the static gallery, so it stays valid and the caller has nothing to free.
    return holds(getGradientGallery(), index) ? &getGradientGallery()[index] : nullptr;
}

int ShapeUIUtil::GetGradientAngleCount() {
    return std::size(ANGLES);
}

int ShapeUIUtil::GetGradientAngle(int index) {
    // The 0 for a bad index is also the true answer for index 6, to the right, so callers can't
    // tell the two apart by the result.
    return holds(ANGLES, index) ? ANGLES[index] * DEGREE : 0;
}

int ShapeUIUtil::GetGradientRectsCount() {
    return std::size(RECTS);
}

ShapeUIUtil::GradientRects ShapeUIUtil::GetGradientRects(int index) {
    return holds(RECTS, index) ? RECTS[index] : GradientRects();
}

int ShapeUIUtil::GetGradientAngleForShapeStyle() {
    return 225 * DEGREE;
}

ShapeUIUtil::GradientStops ShapeUIUtil::CreateGradientStopsForShapeStyle(int style) {
    // The last digit is the look and the tens are the accent: 23 is look 3 in row 2, from 0xC0880A
    // to 0xFFB509. This isn't the index of ShapeEffectUtil::GetStyle, which counts look by look.
    const int look = style % 10;
    // Looks 0 and 5 to 9 get no stops. The test of the look also catches negative numbers such as
    // -5, whose tens would come out as the valid row 0.
    if (look < 1 || look > 4 || !holds(STYLE_COLORS, style / 10))
        return {};
    const StyleColors& colors = STYLE_COLORS[style / 10];
    // Both arms are arrays of the same type, so this binds to the table itself without a copy.
    const auto& [first, last] = look == 1 ? colors.light : colors.strong;
    return {stop(0, first), stop(1, last)};
}

ShapeUIUtil::ColorPair ShapeUIUtil::GetSepiaColors() {
    return resolve(ColorValue::BLACK, transform(0xD9C3A5, ColorValue::Effect::TINT, 0.5f, 1.8f));
}

int ShapeUIUtil::GetDuotoneCount() {
    return std::size(DUOTONES);
}

ShapeUIUtil::ColorPair ShapeUIUtil::GetDuotoneColors(int index) {
    // Falls back on the first pair, so there is always a pair to show.
    if (!holds(DUOTONES, index))
        index = 0;
    // The same base colour serves both halves: 0xC75252 is tinted to be the light colour beside
    // black at index 2, and shaded to be the dark one beside white at index 9.
    if (index < FIRST_WITH_WHITE)
        return resolve(ColorValue::BLACK,
                       transform(DUOTONES[index], ColorValue::Effect::TINT, 0.45f, 0.4f));
    return resolve(transform(DUOTONES[index], ColorValue::Effect::SHADE, 0.45f, 1.35f),
                   ColorValue::WHITE);
}

}  // namespace qro_ctrl

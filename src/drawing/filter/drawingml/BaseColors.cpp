/*
 * Reads a base colour from the attributes of its element, one function for each way of writing it.
 * The scRGB and HSL readers go through ReadPart and always give a colour, because a missing
 * attribute counts as 0. The preset and system readers depend on a name and may give none, which
 * callers have to handle.
 */
#include "drawing/filter/drawingml/BaseColors.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "common/colors/ColorUtil.h"
#include "drawing/filter/drawingml/DrawingMLValueImporter.h"
#include "drawing/filter/drawingml/PropertyReader.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::ColorValue;
using qro_xml::XMLAttribute;

namespace {

// From 0 to 1.
float ReadPart(const qro_xml::XMLAttributes& attributes, std::u16string_view name) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, name);
    // Out of range values are pulled to the nearer end, so that a fraction of 1.2 becomes 1 and a
    // negative one 0.
    return value ? std::clamp(ReadFraction(*value), 0.0f, 1.0f) : 0;
}

struct SystemColor {
    std::u16string_view name;
    // Used only when the file doesn't tell the colour itself.
    ColorValue::Rgb usual;
};

// The names are compared exactly, upper and lower case included. The search runs through the whole
// table, so the order of the rows doesn't matter.
constexpr SystemColor SYSTEM_COLORS[] = {
    {u"3dDkShadow", {0x69, 0x69, 0x69}},
    {u"3dLight", {0xE3, 0xE3, 0xE3}},
    {u"activeBorder", {0xB4, 0xB4, 0xB4}},
    {u"activeCaption", {0x99, 0xB4, 0xD1}},
    {u"appWorkspace", {0xAB, 0xAB, 0xAB}},
    {u"background", {0x00, 0x00, 0x00}},
    {u"btnFace", {0xF0, 0xF0, 0xF0}},
    {u"btnHighlight", {0xFF, 0xFF, 0xFF}},
    {u"btnShadow", {0xA0, 0xA0, 0xA0}},
    {u"btnText", {0x00, 0x00, 0x00}},
    {u"captionText", {0x00, 0x00, 0x00}},
    {u"gradientActiveCaption", {0xB9, 0xD1, 0xEA}},
    {u"gradientInactiveCaption", {0xD7, 0xE4, 0xF2}},
    {u"grayText", {0x6D, 0x6D, 0x6D}},
    {u"highlight", {0x33, 0x99, 0xFF}},
    {u"highlightText", {0xFF, 0xFF, 0xFF}},
    {u"hotLight", {0x00, 0x66, 0xCC}},
    {u"inactiveBorder", {0xF4, 0xF7, 0xFC}},
    {u"inactiveCaption", {0xBF, 0xCD, 0xDB}},
    {u"inactiveCaptionText", {0x00, 0x00, 0x00}},
    {u"infoBk", {0xFF, 0xFF, 0xE1}},
    {u"infoText", {0x00, 0x00, 0x00}},
    {u"menu", {0xF0, 0xF0, 0xF0}},
    {u"menuBar", {0xF0, 0xF0, 0xF0}},
    {u"menuHighlight", {0x33, 0x99, 0xFF}},
    {u"menuText", {0x00, 0x00, 0x00}},
    {u"scrollBar", {0xC8, 0xC8, 0xC8}},
    {u"window", {0xFF, 0xFF, 0xFF}},
    {u"windowFrame", {0x64, 0x64, 0x64}},
    {u"windowText", {0x00, 0x00, 0x00}},
};

}  // namespace

Color ReadScrgbColor(const qro_xml::XMLAttributes& attributes) {
    return {ColorValue::SCRGBColor(ReadPart(attributes, u"r"), ReadPart(attributes, u"g"),
                                   ReadPart(attributes, u"b"))};
}

Color ReadHslColor(const qro_xml::XMLAttributes& attributes) {
    constexpr double PARTS_PER_DEGREE = 60000;
    constexpr double WHOLE_TURN = 360;
    const std::u16string* hue = XMLAttribute::FindValue(attributes, u"hue");
    // The hue counts in 60000ths of a degree and wraps at a whole turn: 25200000 is 420 degrees
    // and becomes 60, and 21600000 becomes 0.
    const double degrees = hue ? std::fmod(ReadNumber(*hue) / PARTS_PER_DEGREE, WHOLE_TURN) : 0;
    // fmod keeps the sign, so a negative hue is still negative here. It becomes 0 instead of being
    // wrapped.
    return {ColorValue::HSLColor(static_cast<float>(degrees < 0 ? 0 : degrees),
                                 ReadPart(attributes, u"sat"), ReadPart(attributes, u"lum"))};
}

std::optional<Color> ReadPresetColor(const qro_xml::XMLAttributes& attributes) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"val");
    // Only a missing attribute gives none here; what an unknown name means is left to GetPrstClr.
    return value ? std::optional<Color>(DrawingMLValueImporter::GetPrstClr(*value)) : std::nullopt;
}

// What the system's colour was when the file was saved. Files that don't tell mean the
// usual one.
std::optional<Color> ReadSystemColor(const qro_xml::XMLAttributes& attributes) {
    // This comes before the name, so a system colour that the table lacks can still be read if the
    // file gives its last value.
    if (const std::u16string* last = XMLAttribute::FindValue(attributes, u"lastClr"))
        return Color(qro_common::ReadRgb(*last));
    const std::u16string* name = XMLAttribute::FindValue(attributes, u"val");
    if (!name)
        return std::nullopt;
    const auto* const color = std::ranges::find(SYSTEM_COLORS, *name, &SystemColor::name);
    return color != std::end(SYSTEM_COLORS) ? std::optional<Color>(color->usual) : std::nullopt;
}

}  // namespace qro_drawing_filter

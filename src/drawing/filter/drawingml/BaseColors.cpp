#include "drawing/filter/drawingml/BaseColors.h"

#include <algorithm>
#include <cmath>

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
    return value ? std::clamp(ReadFraction(*value), 0.0f, 1.0f) : 0;
}

}  // namespace

Color ReadScrgbColor(const qro_xml::XMLAttributes& attributes) {
    return {ColorValue::SCRGBColor(ReadPart(attributes, u"r"), ReadPart(attributes, u"g"),
                                   ReadPart(attributes, u"b"))};
}

Color ReadHslColor(const qro_xml::XMLAttributes& attributes) {
    constexpr double PARTS_PER_DEGREE = 60000;
    constexpr double WHOLE_TURN = 360;
    const std::u16string* hue = XMLAttribute::FindValue(attributes, u"hue");
    const double degrees = hue ? std::fmod(ReadNumber(*hue) / PARTS_PER_DEGREE, WHOLE_TURN) : 0;
    return {ColorValue::HSLColor(static_cast<float>(degrees < 0 ? 0 : degrees),
                                 ReadPart(attributes, u"sat"), ReadPart(attributes, u"lum"))};
}

std::optional<Color> ReadPresetColor(const qro_xml::XMLAttributes& attributes) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"val");
    return value ? std::optional<Color>(DrawingMLValueImporter::GetPrstClr(*value)) : std::nullopt;
}

// What the system's colour was when the file was saved. Files that don't tell mean black on white.
std::optional<Color> ReadSystemColor(const qro_xml::XMLAttributes& attributes) {
    if (const std::u16string* last = XMLAttribute::FindValue(attributes, u"lastClr"))
        return Color(qro_common::ReadRgb(*last));
    const std::u16string* name = XMLAttribute::FindValue(attributes, u"val");
    if (name && *name == u"window")
        return Color(ColorValue::Rgb(255, 255, 255));
    if (name && *name == u"windowText")
        return Color(ColorValue::Rgb(0, 0, 0));
    return std::nullopt;
}

}  // namespace qro_drawing_filter

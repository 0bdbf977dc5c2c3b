#include "drawing/filter/vml/VMLHandler.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Saturate.h"
#include "drawing/filter/drawingml/PropertyReader.h"
#include "drawing/filter/vml/VMLColors.h"
#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/filter/vml/VMLGeometry.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::LineFormat;
using qro_common::LineValue;
using qro_common::OuterShadowFormat;
using qro_drawing::AutoShape;
using qro_drawing::ImageFormat;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;
using qro_graphics::Insets;
using qro_graphics::Point;
using qro_xml::XMLAttribute;
using Words = VMLValueImporter;

namespace {

constexpr int PARTS_PER_DEGREE = 60000;

// Lines.

LineValue::JoinStyle GetJoinStyle(const std::u16string& word) {
    return word.starts_with(u'r')   ? LineValue::JOIN_ROUND
           : word.starts_with(u'b') ? LineValue::JOIN_BEVEL
                                    : LineValue::JOIN_MITER;
}

LineValue::CapStyle GetCapStyle(const std::u16string& word) {
    return word.starts_with(u'r')   ? LineValue::CAP_RND
           : word.starts_with(u'f') ? LineValue::CAP_FLAT
                                    : LineValue::CAP_SQ;
}

LineValue::ArrowWidth GetArrowWidth(const std::u16string& word) {
    return word.starts_with(u'w')   ? LineValue::ARROW_WIDTH_LG
           : word.starts_with(u'n') ? LineValue::ARROW_WIDTH_SM
                                    : LineValue::ARROW_WIDTH_MED;
}

LineValue::ArrowLength GetArrowLength(const std::u16string& word) {
    return word.starts_with(u'l')   ? LineValue::ARROW_LENGTH_LG
           : word.starts_with(u's') ? LineValue::ARROW_LENGTH_SM
                                    : LineValue::ARROW_LENGTH_MED;
}

// Pictures.

// From the gain of a picture to a contrast between -1 and 1.
float ConvertDrawingMlImageEffectValue(float gain) {
    const float percent = std::trunc(gain <= 1 ? gain * 50 : 100 - 50 / gain);
    return (percent < 0 ? percent + 100 : std::min(percent, 100.0f)) / 100 * 2 - 1;
}

// Null for a missing or an empty attribute.
const std::u16string* GetText(const qro_xml::XMLAttributes& attributes, std::u16string_view name) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, name);
    return value && !value->empty() ? value : nullptr;
}

Insets ReadCrop(const qro_xml::XMLAttributes& attributes) {
    constexpr float WHOLE_PICTURE = 65536;
    const auto read = [&](std::u16string_view name) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, name);
        return value ? ReadFloat(*value) / WHOLE_PICTURE : 0;
    };
    return {read(u"croptop"), read(u"cropleft"), read(u"cropbottom"), read(u"cropright")};
}

// Of several effects the last one counts.
void ReadEffects(const qro_xml::XMLAttributes& attributes, ImageFormat& format) {
    if (const std::u16string* value = GetText(attributes, u"gain")) {
        format.SetLuminanceContrast(ConvertDrawingMlImageEffectValue(ReadFixed(*value)));
        format.SetEffectKind(ImageFormat::LUMINANCE);
    }
    if (const std::u16string* value = GetText(attributes, u"blacklevel")) {
        format.SetLuminanceBrightness(ReadFixed(*value) * 2);
        format.SetEffectKind(ImageFormat::LUMINANCE);
    }
    if (const std::u16string* value = GetText(attributes, u"grayscale");
        value && value->starts_with(u't'))
        format.SetEffectKind(ImageFormat::GRAYSCALE);
    if (const std::u16string* value = GetText(attributes, u"bilevel");
        value && value->starts_with(u't'))
        format.SetEffectKind(ImageFormat::BI_LEVEL);
    if (const std::u16string* value = GetText(attributes, u"recolortarget")) {
        Color dark;
        HandleColor(*value, VMLShapeInfo(), dark);
        format.SetDuotoneColors({dark, ColorValue::WHITE});
        format.SetEffectKind(ImageFormat::DUOTONE);
        // Beside the two colours, brightness and contrast are an adjustment of their own.
        format.SetBrightness(format.GetLuminanceBrightness() / 2);
        format.SetContrast(format.GetLuminanceContrast() / 2);
        format.SetLuminanceBrightness(0);
        format.SetLuminanceContrast(0);
    }
}

// Shadows.

// "x,y"; nothing without exactly one comma.
template <typename Read>
Point ReadPair(const qro_xml::XMLAttributes& attributes, std::u16string_view name, Read read) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, name);
    if (!value)
        return {};
    const std::vector<std::u16string_view> numbers = Split(*value, u',');
    return numbers.size() == 2 ? Point(read(numbers[0]), read(numbers[1])) : Point();
}

// The nearest whole degree, so that an angle stays the same however often it is saved. The constant
// is that of the writer.
int ToDegrees(double radians) {
    return static_cast<int>(std::lround(radians * 180 / 3.14));
}

// How far the shadow is scaled and skewed: the numbers of its matrix, row by row.
std::array<float, 4> ReadMatrix(const qro_xml::XMLAttributes& attributes) {
    std::array<float, 4> matrix{1, 0, 0, 1};
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"matrix")) {
        const std::vector<std::u16string_view> numbers = Split(*value, u',');
        for (size_t i = 0; i < std::min(numbers.size(), matrix.size()); ++i) {
            if (!numbers[i].empty())
                matrix[i] = ReadFixed(numbers[i]);
        }
    }
    return matrix;
}

}  // namespace

void VMLHandler::StartStroke(const Attributes& attributes) {
    VMLShapeInfo* info = GetShapeInfo();
    if (!info)
        return;
    const PropertyReader read(attributes, info->GetLine());
    read.Word(u"joinstyle", &LineFormat::SetJoinStyle, &GetJoinStyle);
    read.Word(u"endcap", &LineFormat::SetCapStyle, &GetCapStyle);
    read.Word(u"dashstyle", &LineFormat::SetDashStyle, &Words::GetDashStyle);
    read.Word(u"linestyle", &LineFormat::SetCompoundStyle, &Words::GetLineStyle);
    read.Word(u"startarrow", &LineFormat::SetStartArrowHead, &Words::GetArrowStyle);
    read.Word(u"startarrowwidth", &LineFormat::SetStartArrowWidth, &GetArrowWidth);
    read.Word(u"startarrowlength", &LineFormat::SetStartArrowLength, &GetArrowLength);
    read.Word(u"endarrow", &LineFormat::SetEndArrowHead, &Words::GetArrowStyle);
    read.Word(u"endarrowwidth", &LineFormat::SetEndArrowWidth, &GetArrowWidth);
    read.Word(u"endarrowlength", &LineFormat::SetEndArrowLength, &GetArrowLength);
}

void VMLHandler::StartBorderTop(const Attributes& attributes) {
    if (VMLShapeInfo* info = GetShapeInfo()) {
        PropertyReader(attributes, info->GetLine())
            .Word(u"type", &LineFormat::SetCompoundStyle, &Words::GetLineStyle);
    }
}

void VMLHandler::StartShadow(const Attributes& attributes) {
    Shape* shape = GetOpenShape();
    if (!shape)
        return;
    Color color = ColorValue::GRAY;
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"color"))
        HandleColor(*value, work_.shapes.back(), color);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"opacity"))
        HandleOpacity(*value, color);
    const Point offset = ReadPair(attributes, u"offset", ConvertLengthToTwips);
    const Point origin = ReadPair(attributes, u"origin", ReadFloat);
    const auto [xScale, xSkew, ySkew, yScale] = ReadMatrix(attributes);

    OuterShadowFormat shadow;
    shadow.SetEnabled(false);
    PropertyReader(attributes, shadow).OnOff(u"on", &OuterShadowFormat::SetEnabled);
    shadow.SetColor(color);
    shadow.SetDistance(qro_base::SaturateCast<int64_t>(
        std::hypot(double{offset.x}, double{offset.y}) * EMU_PER_TWIP));
    shadow.SetDirection((ToDegrees(std::atan2(offset.y, offset.x)) + 360) % 360 * PARTS_PER_DEGREE);
    shadow.SetAlignment(Words::GetOuterShadowAlignType(origin.x, origin.y));
    shadow.SetXScale(xScale);
    shadow.SetYScale(yScale);
    shadow.SetXSkew(ToDegrees(std::atan(xSkew)) * PARTS_PER_DEGREE);
    shadow.SetYSkew(ToDegrees(std::atan(ySkew)) * PARTS_PER_DEGREE);
    shadow.SetRotateWithShape(false);
    shape->SetOuterShadowFormatIndex(formats_.GetOuterShadowFormats().Register(shadow));
}

void VMLHandler::StartImageData(const Attributes& attributes) {
    Shape* shape = GetOpenShape();
    const int image = FindImage(attributes);
    if (!shape || image < 0)
        return;
    ImageFormat format;
    format.SetImageIndex(image);
    format.SetCrop(ReadCrop(attributes));
    ReadEffects(attributes, format);
    if (AutoShape* custom = GetCustomShape()) {
        custom->SetShapeType(ShapeValue::PICTURE_FRAME);
        custom->InitGeometryProperties(true, false);
    }
    shape->SetImageFormatIndex(formats_.GetImageFormats().Register(format));
}

}  // namespace qro_drawing_filter

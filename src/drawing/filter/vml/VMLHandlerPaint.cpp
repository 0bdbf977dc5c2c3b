/*
 * Reads the attributes that say how a shape is painted: its line, fill, shadow and picture. Line
 * and fill are gathered in the VMLShapeInfo of the shape, while shadows and pictures become
 * formats that are registered with formats_ and that the shape knows by index. ReadPaint,
 * ReadFreeformPaint and ReadStroke work on the last entry of work_.shapes, so a shape must have
 * been pushed before they run. The handlers for child elements come later and change what the
 * shape's own attributes have set; they do nothing when no fitting target is open.
 */
#include "drawing/filter/vml/VMLHandler.h"

#include <algorithm>

#include "drawing/filter/PictureGain.h"
#include "drawing/filter/ShadowGeometry.h"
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

// Lines.

LineValue::JoinStyle GetJoinStyle(const std::u16string& word) {
    // The first letter decides, here and in the three functions below. An unknown or empty word
    // gets the last choice, here a miter.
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

// Null for a missing or an empty attribute.
const std::u16string* GetText(const qro_xml::XMLAttributes& attributes, std::u16string_view name) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, name);
    return value && !value->empty() ? value : nullptr;
}

Insets ReadCrop(const qro_xml::XMLAttributes& attributes) {
    // Crops are counted in 65536ths of the picture, so 16384 cuts off a quarter (0.25). A side
    // that isn't named is not cropped.
    constexpr float WHOLE_PICTURE = 65536;
    const auto read = [&](std::u16string_view name) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, name);
        return value ? ReadFloat(*value) / WHOLE_PICTURE : 0;
    };
    return {read(u"croptop"), read(u"cropleft"), read(u"cropbottom"), read(u"cropright")};
}

// Of several effects the last one counts.
void ReadEffects(const qro_xml::XMLAttributes& attributes, ImageFormat& format) {
    // Gain and black level add up, as each sets a value of its own under the same kind of effect.
    // The checks further down replace the kind but leave these two values in the format.
    if (const std::u16string* value = GetText(attributes, u"gain")) {
        format.SetLuminanceContrast(ConvertGainToContrast(ReadFixed(*value)));
        format.SetEffectKind(ImageFormat::LUMINANCE);
    }
    if (const std::u16string* value = GetText(attributes, u"blacklevel")) {
        // Stored at twice the number in the file: 0.25 becomes 0.5. The duotone branch halves it
        // again.
        format.SetLuminanceBrightness(ReadFixed(*value) * 2);
        format.SetEffectKind(ImageFormat::LUMINANCE);
    }
    if (const std::u16string* value = GetText(attributes, u"grayscale");
        value && value->starts_with(u't'))
        format.SetEffectKind(ImageFormat::GRAYSCALE);
    if (const std::u16string* value = GetText(attributes, u"bilevel");
        value && value->starts_with(u't'))
        format.SetEffectKind(ImageFormat::BI_LEVEL);
    // Has to stay behind gain and black level, because it takes over the values that they have
    // stored. The colour is read against an empty VMLShapeInfo, so nothing of the open shape has a
    // part in it.
    if (const std::u16string* value = GetText(attributes, u"recolortarget")) {
        Color dark;
        HandleColor(*value, VMLShapeInfo(), dark);
        format.SetDuotoneColors({dark, ColorValue::WHITE});
        format.SetEffectKind(ImageFormat::DUOTONE);
        // Beside the two colours, brightness and contrast are an adjustment of their own.
        format.SetBrightness(format.GetLuminanceBrightness() / 2);
        format.SetContrast(format.GetLuminanceContrast() / 2);
        // The values have moved to brightness and contrast. Left here as well, they would be in
        // the format twice.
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
    // The caller chooses how the parts are read: lengths for an offset, plain numbers for an
    // origin. With "1,2,3" there are three parts, and the result is the same as for a missing
    // attribute.
    const std::vector<std::u16string_view> numbers = Split(*value, u',');
    return numbers.size() == 2 ? Point(read(numbers[0]), read(numbers[1])) : Point();
}

// How far the shadow is scaled and skewed: the numbers of its matrix, row by row.
void ReadMatrix(const qro_xml::XMLAttributes& attributes, ShadowGeometry& geometry) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"matrix");
    if (!value)
        return;
    const std::vector<std::u16string_view> numbers = Split(*value, u',');
    // The order of the cells is the order of the numbers in the text. Whatever follows the fourth
    // number is ignored.
    float* const cells[] = {&geometry.xScale, &geometry.xSkew, &geometry.ySkew, &geometry.yScale};
    for (size_t i = 0; i < std::min(numbers.size(), std::size(cells)); ++i) {
        // An empty place keeps the value that ShadowGeometry starts with: ",,,0.5" changes yScale
        // alone.
        if (!numbers[i].empty())
            *cells[i] = ReadFixed(numbers[i]);
    }
}

}  // namespace

void VMLHandler::ReadFlag(const Attributes& attributes, std::u16string_view name, bool& flag) {
    // A missing attribute leaves the flag as it was, which lets a value from the shape type live
    // on. Anything that doesn't start with "f" switches it on, even an empty text.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, name))
        flag = !value->starts_with(u'f');
}

void VMLHandler::ReadPaint(const Attributes& attributes, float lineWidth) {
    VMLShapeInfo& info = work_.shapes.back();
    ReadStroke(attributes, lineWidth);
    ReadFlag(attributes, u"filled", info.filled);
    // The colour is set in any case. Without the attribute it is what HandleFillColor makes of an
    // empty text, and this is why ReadFreeformPaint calls this method only when a colour is named.
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"fillcolor");
    info.GetFill().SetColor(HandleFillColor(value ? *value : std::u16string()));
}

// What may be only a line is filled when it names a colour.
void VMLHandler::ReadFreeformPaint(const Attributes& attributes, float lineWidth) {
    if (XMLAttribute::FindValue(attributes, u"fillcolor")) {
        ReadPaint(attributes, lineWidth);
        return;
    }
    ReadStroke(attributes, lineWidth);
    // The flag can still be set here, but the colour of the fill stays untouched.
    ReadFlag(attributes, u"filled", work_.shapes.back().filled);
}

void VMLHandler::ReadStroke(const Attributes& attributes, float lineWidth) {
    VMLShapeInfo& info = work_.shapes.back();
    ReadLine(attributes, u"stroked", u"strokecolor", u"strokeweight", info);
    LineFormat& line = info.GetLine();
    // Asked only after ReadLine, so that a width from the attributes or one copied with the shape
    // type wins over the default of the caller.
    if (!line.HasWidth())
        line.SetWidth(lineWidth);
    // Fetched after ReadLine, so it already holds the stroke colour when there is one. A border
    // colour replaces it and also turns the line on, even if "stroked" said no. With "this" the
    // line is on but keeps its colour.
    Color color = line.GetFillFormat().GetColor();
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"bordertopcolor")) {
        info.stroked = true;
        if (*value != u"this")
            HandleColor(*value, info, color);
    }
    line.GetFillFormat().SetColor(color);
}

// A shape and the element for its line say the same by other names.
void VMLHandler::ReadLine(const Attributes& attributes, std::u16string_view on,
                          std::u16string_view color, std::u16string_view weight,
                          VMLShapeInfo& info) {
    ReadFlag(attributes, on, info.stroked);
    LineFormat& line = info.GetLine();
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, color)) {
        // HandleLineColor gets the present colour to work on, and the result is written back to
        // the line.
        Color paint = line.GetFillFormat().GetColor();
        HandleLineColor(*value, info, paint);
        line.GetFillFormat().SetColor(paint);
    }
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, weight))
        line.SetWidth(ReadLineWidth(*value));
}

void VMLHandler::StartStroke(const Attributes& attributes) {
    VMLShapeInfo* info = GetShapeInfo();
    if (!info)
        return;
    // The element stands inside its shape, so the shape's attributes have been read by now and
    // what is named here replaces them. A default width set by ReadStroke stays when there is no
    // "weight".
    ReadLine(attributes, u"on", u"color", u"weight", *info);
    // Each call below ties an attribute to the setter for its value and to the function that
    // translates its word.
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
        // The type of the border goes through the same translation and into the same setting as
        // "linestyle" in StartStroke.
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
    // Opacity changes the colour that was just read, so it has to come second.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"opacity"))
        HandleOpacity(*value, color);
    ShadowGeometry geometry;
    // The offset is a length and becomes twips; the origin is a plain number without a unit.
    geometry.offset = ReadPair(attributes, u"offset", ConvertLengthToTwips);
    geometry.origin = ReadPair(attributes, u"origin", ReadFloat);
    ReadMatrix(attributes, geometry);

    OuterShadowFormat shadow;
    // Off until "on" says otherwise. The shadow is registered even when it stays off, with its
    // colour and geometry.
    shadow.SetEnabled(false);
    PropertyReader(attributes, shadow).OnOff(u"on", &OuterShadowFormat::SetEnabled);
    shadow.SetColor(color);
    geometry.Apply(shadow);
    shadow.SetRotateWithShape(false);
    shape->SetOuterShadowFormatIndex(formats_.GetOuterShadowFormats().Register(shadow));
}

void VMLHandler::StartImageData(const Attributes& attributes) {
    Shape* shape = GetOpenShape();
    const int image = FindImage(attributes);
    // A negative index means that no image was found. The shape then keeps the image format it
    // had.
    if (!shape || image < 0)
        return;
    ImageFormat format;
    format.SetImageIndex(image);
    format.SetCrop(ReadCrop(attributes));
    ReadEffects(attributes, format);
    // The picture needs a frame to be drawn in, so the outline that the shape had before gives way
    // to that of a picture frame.
    if (AutoShape* custom = GetCustomShape()) {
        custom->SetShapeType(ShapeValue::PICTURE_FRAME);
        custom->InitGeometryProperties(true, false);
    }
    shape->SetImageFormatIndex(formats_.GetImageFormats().Register(format));
}

}  // namespace qro_drawing_filter

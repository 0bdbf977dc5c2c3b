/*
 * Writes the paint of a shape: fill, line, shadow and picture. WriteFillColor and WriteLineColor
 * add attributes to the open element of the shape, so they have to run before WriteStroke,
 * WriteFill and WriteShadow, which add child elements. Formats are found by index in the format
 * manager, and pictures are registered with the relations of the part, whose numbers become the
 * ids in the text. Style references stand in only for the attributes; the child elements need a
 * format of the shape itself.
 */
#include "drawing/filter/vml/VMLExporter.h"

#include "base/characters/Utf8.h"
#include "base/xml/XMLWriter.h"
#include "drawing/filter/GradientAngles.h"
#include "drawing/filter/LineColor.h"
#include "drawing/filter/PictureGain.h"
#include "drawing/filter/ShadowGeometry.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/filter/vml/VMLWords.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "openxml/OpenXMLExportRelsManager.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::GradientFillValue;
using qro_common::GradientStop;
using qro_common::ImageFill;
using qro_common::LineFormat;
using qro_common::LineValue;
using qro_drawing::AutoShape;
using qro_drawing::ImageFormat;
using qro_xml::XMLElement;
using vml_words::GetWord;

namespace {

// In the order of their codes. Empty for what readers take without an attribute.
constexpr std::string_view WIDTHS[] = {"narrow", "", "wide"};
constexpr std::string_view LENGTHS[] = {"short", "", "long"};
constexpr std::string_view JOINS[] = {"bevel", "miter", ""};
constexpr std::string_view CAPS[] = {"round", "square", ""};

std::string GetRelationship(int number) {
    return "rId" + std::to_string(number);
}

}  // namespace

// Resolves the colour with the scheme and writes two digits a channel, the upper half first: 0xa5
// becomes "a5". The alpha is dropped here, so callers write it as an opacity of its own.
std::string VMLExporter::GetColor(const Color& color) const {
    constexpr char DIGITS[] = "0123456789abcdef";
    const qro_common::ColorValue::ARgb argb = color.GetARGB(colors_, &color);
    std::string text = "#";
    for (const unsigned char channel : {argb.red, argb.green, argb.blue}) {
        text += DIGITS[channel >> 4];
        text += DIGITS[channel & 15];
    }
    return text;
}

// The format of the shape comes first, then the reference of its style. A negative reference, or
// no style, means no fill.
void VMLExporter::WriteFillColor(const AutoShape& shape) {
    if (!shape.HasFillFormatIndex()) {
        const qro_drawing::ShapeStyle* style = shape.GetShapeStyle();
        if (style && style->GetFillReference() >= 0)
            xml_.Attribute("fillcolor", GetColor(style->GetFillReferenceColor()));
        else
            xml_.Attribute("filled", "f");
        return;
    }
    const FillFormat& fill = *formats_.GetFillFormats().Get(shape.GetFillFormatIndex());
    // The colour is written for an unfilled shape too, so it isn't lost.
    xml_.Attribute("filled", fill.GetFilled() ? "t" : "f");
    xml_.Attribute("fillcolor", GetColor(fill.GetColor()));
}

void VMLExporter::WriteLineColor(const AutoShape& shape) {
    const qro_drawing::ShapeStyle* style = shape.GetShapeStyle();
    const LineFormat* line = shape.HasLineFormatIndex()
                                 ? formats_.GetLineFormats().Get(shape.GetLineFormatIndex())
                                 : nullptr;
    // With a format of its own the shape is stroked if that is filled. Without one, the style must
    // have a reference that isn't negative.
    if (line ? !line->GetFillFormat().GetFilled() : !style || style->GetLineReference() < 0) {
        xml_.Attribute("stroked", "f");
        return;
    }
    xml_.Attribute("stroked", "t");
    // The colour is the line's own, else that of the style, else the default of the line format.
    // The last branch may use the line, because without one the test above has made sure of a
    // style.
    const Color* const own = line ? FindLineColor(line->GetFillFormat()) : nullptr;
    xml_.Attribute("strokecolor", GetColor(own     ? *own
                                           : style ? style->GetLineReferenceColor()
                                                   : line->GetFillFormat().GetColor()));
    // A line that comes from the style alone is written without a width.
    if (line)
        xml_.Attribute("strokeweight", FormatPoints(line->GetWidth()));
}

// A line that comes from the style alone gets no v:stroke. Most values are left out when they are
// the usual ones.
void VMLExporter::WriteStroke(const AutoShape& shape) {
    if (!shape.HasLineFormatIndex())
        return;
    const LineFormat& line = *formats_.GetLineFormats().Get(shape.GetLineFormatIndex());
    const XMLElement element(xml_, "v:stroke");
    // Skips the empty words of the tables above.
    const auto write = [this](std::string_view name, std::string_view word) {
        if (!word.empty())
            xml_.Attribute(name, word);
    };
    if (const float alpha = line.GetFillFormat().GetColor().GetAlpha(); alpha != 1)
        xml_.Attribute("opacity", FormatFixed(alpha));
    // The codes are used directly as places in the tables, so a code beyond their three entries
    // would read past the end. The same goes for the sizes of the arrows.
    write("joinstyle", JOINS[line.GetJoinStyle()]);
    write("endcap", CAPS[line.GetCapStyle()]);
    if (line.GetCompoundStyle() != LineValue::COMPOUND_SNG)
        xml_.Attribute("linestyle", GetWord(vml_words::LINES, line.GetCompoundStyle()));
    if (line.GetDashStyle() != LineValue::DASH_SOLID)
        xml_.Attribute("dashstyle", GetWord(vml_words::DASHES, line.GetDashStyle()));
    if (line.GetStartArrowHead() != LineValue::ARROW_HEAD_NONE)
        xml_.Attribute("startarrow", GetWord(vml_words::ARROWS, line.GetStartArrowHead()));
    // The sizes don't depend on a head: an arrow size other than the middle one is written even
    // without an arrow.
    write("startarrowwidth", WIDTHS[line.GetStartArrowWidth()]);
    write("startarrowlength", LENGTHS[line.GetStartArrowLength()]);
    if (line.GetEndArrowHead() != LineValue::ARROW_HEAD_NONE)
        xml_.Attribute("endarrow", GetWord(vml_words::ARROWS, line.GetEndArrowHead()));
    write("endarrowwidth", WIDTHS[line.GetEndArrowWidth()]);
    write("endarrowlength", LENGTHS[line.GetEndArrowLength()]);
}

// A picture of the shape itself takes the place of a fill, which is then not written. For other
// shapes the kind of the fill decides.
void VMLExporter::WriteFill(const AutoShape& shape, const Part& part) {
    if (shape.HasImageFormatIndex()) {
        WriteImageData(shape, part);
        return;
    }
    if (!shape.HasFillFormatIndex())
        return;
    const FillFormat& fill = *formats_.GetFillFormats().Get(shape.GetFillFormatIndex());
    const ImageFill* picture = fill.GetImageFill();
    if (fill.GetFillType() == FillFormat::GRADIENT) {
        WriteGradient(fill);
    } else if (fill.GetFillType() != FillFormat::PICTURE) {
        // An opaque plain fill needs no element, since WriteFillColor has said it all.
        if (const float alpha = fill.GetColor().GetAlpha(); alpha != 1)
            xml_.Empty("v:fill", "opacity", FormatFixed(alpha));
    } else if (picture && picture->GetImageFormatIndex() >= 0 &&
               formats_.GetImageFormats().Get(picture->GetImageFormatIndex())->GetImageIndex() >=
                   0) {
        // A picture fill gets here only with an image behind it. Without one no element is
        // written, and the attributes on the shape remain.
        const int format = picture->GetImageFormatIndex();
        // Fills have no word for a crop.
        const bool isCropped =
            formats_.GetImageFormats().Get(format)->GetCrop() != qro_graphics::Insets();
        // A cropped fill refers to a picture that is registered as already cropped, while
        // WriteImageData keeps the whole picture and writes the crop as attributes.
        const int number =
            isCropped ? part.relations.AddCroppedImage(format) : part.relations.AddImage(format);
        xml_.Empty("v:fill", "r:id", GetRelationship(number), "opacity",
                   FormatFixed(picture->GetAlpha()), "type",
                   picture->GetMode() == ImageFill::TILE ? "tile" : "frame");
    }
}

// Needs at least two stops, as the first and the last become the two colours of the element. With
// fewer, nothing is written.
void VMLExporter::WriteGradient(const FillFormat& fill) {
    const GradientFill* gradient = fill.GetGradientFill();
    if (!gradient || gradient->GetGradientStops().size() < 2)
        return;
    const std::vector<GradientStop>& stops = gradient->GetGradientStops();
    const Color& first = stops.front().GetColor();
    const Color& last = stops.back().GetColor();
    const bool isLinear = gradient->GetGradientType() == GradientFillValue::LINEAR;
    const XMLElement element(xml_, "v:fill", "color", GetColor(first), "opacity",
                             FormatFixed(first.GetAlpha()), "color2", GetColor(last), "opacity2",
                             FormatFixed(last.GetAlpha()));
    // The direction of the gradient is split into an angle and a focus. An angle of 0 is left out.
    const FocusedAngle angle = FindFocusedAngle(gradient->GetAngle());
    if (angle.degrees != 0)
        xml_.Attribute("angle", angle.degrees);
    // The focus that was found counts for linear gradients only. Others have 100%.
    xml_.Attribute("focus", std::to_string(isLinear ? angle.focus : 100) + "%");
    if (!isLinear) {
        // The sides are distances from the edges in parts of WHOLE. If all four are a quarter of
        // it, the position is 0.25,0.25 and the size 1 - 0.25 - 0.25 = 0.5 both ways.
        const auto& rect = gradient->GetFillToRect();
        const float left = rect.left / static_cast<float>(WHOLE);
        const float top = rect.top / static_cast<float>(WHOLE);
        xml_.Attribute("focusposition", FormatNumber(left) + "," + FormatNumber(top));
        xml_.Attribute("focussize",
                       FormatNumber(1 - rect.right / static_cast<float>(WHOLE) - left) + "," +
                           FormatNumber(1 - rect.bottom / static_cast<float>(WHOLE) - top));
    }
    // The outer stops are the two colours.
    if (stops.size() > 2) {
        std::string text;
        // Starts at the second stop and ends before the last. A position and a colour are parted
        // by a blank, and a semicolon follows each pair, the last one included.
        for (size_t i = 1; i + 1 < stops.size(); ++i)
            text += FormatFixed(stops[i].GetPosition()) + " " + GetColor(stops[i].GetColor()) + ";";
        xml_.Attribute("colors", text);
    }
    xml_.Attribute("type", isLinear ? "gradient" : "gradientRadial");
}

// A shadow that is switched off is still written with its values, just without "on".
void VMLExporter::WriteShadow(const AutoShape& shape) {
    if (!shape.HasOuterShadowFormatIndex())
        return;
    const qro_common::OuterShadowFormat& shadow =
        *formats_.GetOuterShadowFormats().Get(shape.GetOuterShadowFormatIndex());
    const XMLElement element(xml_, "v:shadow");
    if (shadow.GetEnabled())
        xml_.Attribute("on", "t");
    const ShadowGeometry geometry = ShadowGeometry::Get(shadow);
    xml_.Attribute("type", "perspective");
    xml_.Attribute("color", GetColor(shadow.GetColor()));
    xml_.Attribute("opacity", FormatFixed(shadow.GetColor().GetAlpha()));
    xml_.Attribute("origin",
                   FormatNumber(geometry.origin.x) + "," + FormatNumber(geometry.origin.y));
    xml_.Attribute("offset",
                   FormatPoints(geometry.offset.x) + "," + FormatPoints(geometry.offset.y));
    // The order is the scale of x, the skew of x, the skew of y, the scale of y.
    xml_.Attribute("matrix", FormatFixed(geometry.xScale) + "," + FormatFixed(geometry.xSkew) +
                                 "," + FormatFixed(geometry.ySkew) + "," +
                                 FormatFixed(geometry.yScale));
}

// A format without an image writes nothing and registers no relation.
void VMLExporter::WriteImageData(const AutoShape& shape, const Part& part) {
    const ImageFormat& image = *formats_.GetImageFormats().Get(shape.GetImageFormatIndex());
    if (image.GetImageIndex() < 0)
        return;
    const int number = part.relations.AddImage(shape.GetImageFormatIndex());
    const XMLElement element(xml_, "v:imagedata", "r:id", GetRelationship(number));
    // Written only if a side is cropped. Each side keeps its own attribute, so their order has no
    // meaning.
    if (const qro_graphics::Insets& crop = image.GetCrop(); crop != qro_graphics::Insets()) {
        xml_.Attribute("cropbottom", FormatFixed(crop.bottom));
        xml_.Attribute("cropright", FormatFixed(crop.right));
        xml_.Attribute("croptop", FormatFixed(crop.top));
        xml_.Attribute("cropleft", FormatFixed(crop.left));
    }
    // An image has one kind of effect at a time, so these attributes exclude each other.
    switch (image.GetEffectKind()) {
        case ImageFormat::LUMINANCE:
            // The black level is half the brightness: 0.4 is written as 0.2.
            xml_.Attribute("blacklevel", FormatFixed(image.GetLuminanceBrightness() / 2));
            xml_.Attribute("gain",
                           FormatFixed(ConvertContrastToGain(image.GetLuminanceContrast())));
            break;
        case ImageFormat::GRAYSCALE:
            xml_.Attribute("grayscale", "t");
            break;
        case ImageFormat::BI_LEVEL:
            xml_.Attribute("bilevel", "t");
            break;
        default:
            break;
    }
}

}  // namespace qro_drawing_filter

/*
 * Reads the fill elements of VML shapes and shape types into the fill format of the shape info
 * that is open. The start of an outer fill settles the type and the colours, and then builds the
 * gradient, pattern or picture that belongs to the type. A fill inside it only refines what is
 * there, which is why the focus rectangle of a gradient waits for the end of the outer fill. The
 * depth counter in the work state tells the two apart, so starts and ends have to come in pairs.
 */
#include "drawing/filter/vml/VMLHandler.h"

#include "base/Saturate.h"
#include "drawing/filter/GradientAngles.h"
#include "drawing/filter/PatternPicture.h"
#include "drawing/filter/drawingml/PropertyReader.h"
#include "drawing/filter/vml/VMLColors.h"
#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/filter/vml/VMLGeometry.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ImageManager.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::GradientFillValue;
using qro_common::GradientStop;
using qro_common::ImageFill;
using qro_graphics::Insets;
using qro_xml::XMLAttribute;
using Words = VMLValueImporter;

namespace {

constexpr int PARTS_PER_DEGREE = 60000;

struct FillColors {
    Color first;
    Color second;
};

// The fill must exist already, since its present colour stands in for a missing "color"; a missing
// "color2" is white. Opacities come after the colours, so that they go onto the colours just read.
FillColors ReadColors(const qro_xml::XMLAttributes& attributes, const VMLShapeInfo& shape) {
    FillColors colors{shape.fill->GetColor(), ColorValue::WHITE};
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"color"))
        HandleColor(*value, shape, colors.first);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"color2"))
        HandleColor(*value, shape, colors.second);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"opacity"))
        HandleOpacity(*value, colors.first);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"opacity2"))
        HandleOpacity(*value, colors.second);
    return colors;
}

// A fill without the attribute turns with its shape.
bool IsRotatedWithShape(const qro_xml::XMLAttributes& attributes) {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"rotate");
    return !value || ParseOnOffValue(*value);
}

// The types of fills by their words.
FillFormat::FillType GetFillType(Words::FillWord word, FillFormat::FillType type) {
    switch (word) {
        case Words::SOLID:
            return FillFormat::SOLID;
        case Words::TILE:
            return FillFormat::PICTURE;
        case Words::PATTERN:
            return FillFormat::PATTERN;
        case Words::FRAME:
            return FillFormat::TEXTURE;
        // This word names no type of its own, so the fill keeps the one it has.
        case Words::BACKGROUND:
            return type;
        // The remaining words, the kinds of gradients among them, all end up here. Which kind it
        // is gets decided in ReadGradient and ExtendFill.
        default:
            return FillFormat::GRADIENT;
    }
}

// Gradients.

// Each stop is a position, a blank, a colour and a semicolon. What follows the last one is the
// second colour of the fill once more.
std::vector<GradientStop> ReadStops(std::u16string_view text, const VMLShapeInfo& shape) {
    std::vector<GradientStop> stops;
    std::vector<std::u16string_view> pieces = Split(text, u';');
    // Split returns at least one piece, so there is one to remove. A text without any semicolon
    // therefore gives no stops, and the caller makes them from the two colours.
    pieces.pop_back();
    Color color;
    float position = 0;
    for (const std::u16string_view piece : pieces) {
        // A piece without a blank is all colour: npos + 1 wraps to 0 below, and the position of
        // the stop before is used again, or 0 for the first.
        const size_t blank = piece.find(u' ');
        if (blank != piece.npos)
            position = ReadFixed(piece.substr(0, blank));
        HandleColor(piece.substr(blank + 1), shape, color);
        stops.emplace_back(color, position);
    }
    return stops;
}

// Where the inner colour of a gradient lies, as fractions of the shape.
Insets ReadFocusRect(const qro_xml::XMLAttributes& attributes) {
    Insets rect;
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"focusposition")) {
        const std::vector<std::u16string_view> numbers = Split(*value, u',');
        // The position alone makes the rectangle a single point. It has to be read before the
        // size, which is added to it: position ".5,.5" and size ".2,.1" give left 0.5, right 0.7,
        // top 0.5 and bottom 0.6.
        rect.left = rect.right = ReadFloat(numbers[0]);
        if (numbers.size() == 2)
            rect.top = rect.bottom = ReadFloat(numbers[1]);
    }
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"focussize")) {
        const std::vector<std::u16string_view> numbers = Split(*value, u',');
        rect.right = rect.left + ReadFloat(numbers[0]);
        if (numbers.size() == 2)
            rect.bottom = rect.top + ReadFloat(numbers[1]);
    }
    return rect;
}

GradientFill ReadGradient(const qro_xml::XMLAttributes& attributes, const FillColors& colors,
                          const VMLShapeInfo& shape) {
    const std::u16string* type = XMLAttribute::FindValue(attributes, u"type");
    const std::u16string* angleText = XMLAttribute::FindValue(attributes, u"angle");
    const std::u16string* focusText = XMLAttribute::FindValue(attributes, u"focus");
    const std::u16string* stopText = XMLAttribute::FindValue(attributes, u"colors");
    const int angle = angleText ? ReadInteger(*angleText) : 0;
    // The focus is a percentage, so "50" becomes 0.5.
    const float focus = focusText ? static_cast<float>(ReadInteger(*focusText)) / 100 : 0;

    std::vector<GradientStop> stops;
    if (stopText)
        stops = ReadStops(*stopText, shape);
    if (stops.empty()) {
        stops = MakeStops(colors.first, colors.second, angle, focus);
    } else {
        // The listed stops lie between the two colours of the fill, which become the ends at 0 and
        // 1. Two listed stops thus make a gradient of four.
        stops.insert(stops.begin(), GradientStop(colors.first, 0));
        stops.emplace_back(colors.second, 1);
    }

    // Every other kind starts as RECT; a fill inside this one may still replace that.
    const bool isLinear = !type || Words::GetFillType(*type) == Words::GRADIENT;
    GradientFill gradient;
    gradient.SetGradientType(isLinear ? GradientFillValue::LINEAR : GradientFillValue::RECT);
    gradient.SetGradientStops(std::move(stops));
    // The factor makes 5400000 of 90 degrees. The product is formed as a double and then limited,
    // since an angle beyond about 35791 degrees would not fit into an int.
    gradient.SetAngle(qro_base::SaturateToInt(
        static_cast<double>(ConvertAngleFromFillFocus(angle, focus)) * PARTS_PER_DEGREE));
    gradient.SetFillToRect(ReadFocusRect(attributes));
    gradient.SetRotateWithShape(IsRotatedWithShape(attributes));
    return gradient;
}

}  // namespace

void VMLHandler::StartFill(const Attributes& attributes) {
    VMLShapeInfo* info = GetShapeInfo();
    if (!info)
        return;
    FillFormat& fill = info->GetFill();
    // Counted even for an inner fill, as EndFill counts down for each end. An inner fill must not
    // run through the code below, which would replace the gradient of the outer one.
    if (work_.fillDepth++ > 0) {
        ExtendFill(attributes, fill);
        return;
    }
    ReadFlag(attributes, u"on", info->filled);
    // Without the attribute the type that the fill already has decides what is built below.
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"type"))
        fill.SetFillType(GetFillType(Words::GetFillType(*value), fill.GetFillType()));
    const FillColors colors = ReadColors(attributes, *info);
    fill.SetColor(colors.first);

    switch (fill.GetFillType()) {
        case FillFormat::GRADIENT:
            fill.SetGradientFill(ReadGradient(attributes, colors, *info));
            break;
        case FillFormat::PATTERN:
            SetPattern(colors.first, colors.second, FindImage(attributes), fill);
            break;
        case FillFormat::PICTURE:
            SetPicture(FindImage(attributes), ImageFill::TILE, IsRotatedWithShape(attributes),
                       fill);
            break;
        case FillFormat::TEXTURE:
            // Without a picture the fill stays a TEXTURE with its plain colour; with one,
            // SetPicture turns it into a PICTURE that is stretched.
            if (const int image = FindImage(attributes); image >= 0)
                SetPicture(image, ImageFill::STRETCH, IsRotatedWithShape(attributes), fill);
            break;
        default:
            break;
    }
}

// Only now it is certain what kind of gradient this is.
void VMLHandler::EndFill() {
    VMLShapeInfo* info = GetShapeInfo();
    // Only the end of the outermost fill goes on, when inner fills have had their say about the
    // gradient type.
    if (!info || work_.fillDepth == 0 || --work_.fillDepth > 0)
        return;
    FillFormat& fill = info->GetFill();
    if (fill.GetFillType() != FillFormat::GRADIENT || !fill.HasGradientFill())
        return;
    GradientFill gradient = *fill.GetGradientFill();
    // A linear gradient keeps the rectangle as it was read.
    if (gradient.GetGradientType() == GradientFillValue::LINEAR)
        return;
    gradient.SetFillToRect(ConvertFocusRect(gradient.GetFillToRect()));
    fill.SetGradientFill(gradient);
}

// A fill in a fill says more exactly of what type that is.
void VMLHandler::ExtendFill(const Attributes& attributes, FillFormat& fill) const {
    const std::u16string* value = XMLAttribute::FindValue(attributes, u"type");
    if (!value)
        return;
    const Words::FillWord type = Words::GetFillType(*value);
    if (type == Words::PATTERN)
        fill.SetFillType(FillFormat::PATTERN);
    // This relies on the order of the words: those up to GRADIENT_UNSCALED are gradients, and the
    // numbers of the others among them must equal the gradient types, because the word is cast to
    // one below.
    if (type > Words::GRADIENT_UNSCALED || !fill.HasGradientFill())
        return;
    GradientFill gradient = *fill.GetGradientFill();
    // The angle doesn't follow the sides of the shape. The gradient is as linear as before.
    if (type == Words::GRADIENT_UNSCALED)
        gradient.SetScaled(false);
    else
        gradient.SetGradientType(static_cast<GradientFillValue::GradientType>(type));
    fill.SetGradientFill(gradient);
}

// The picture holds the pixels of one of the presets.
void VMLHandler::SetPattern(const Color& fore, const Color& back, int image,
                            FillFormat& fill) const {
    qro_common::PatternFill pattern;
    pattern.SetForeColor(fore);
    pattern.SetBackColor(back);
    if (image >= 0) {
        // Set before the search, so the fill keeps the picture even when it matches no preset. In
        // that case no pattern is set and the colours of the pattern are dropped.
        fill.SetImageId(image);
        const auto style = FindPattern(context_.container.GetImageManager().GetImage(image));
        if (!style)
            return;
        pattern.SetStyle(*style);
    }
    fill.SetPatternFill(pattern);
}

void VMLHandler::SetPicture(int image, ImageFill::Mode mode, bool rotates, FillFormat& fill) const {
    qro_drawing::ImageFormat format;
    format.SetImageIndex(image);
    // In the image format the flag is set for stretched pictures alone, while the picture fill
    // below gets it in both modes.
    if (mode == ImageFill::STRETCH)
        format.SetRotateWithShape(rotates);
    ImageFill picture;
    picture.SetMode(mode);
    picture.SetImageFormatIndex(formats_.GetImageFormats().Register(format));
    picture.SetRotateWithShape(rotates);
    // Needed for fills that arrive as TEXTURE, which are pictures from here on.
    fill.SetFillType(FillFormat::PICTURE);
    fill.SetImageId(image);
    fill.SetImageFill(picture);
}

}  // namespace qro_drawing_filter

/*
 * Turns the fill, the line and the shadow of a shape into properties. WriteFill, WriteLine and
 * WriteShadow don't depend on each other. Each looks up the shape's own format; fill and line fall
 * back on the style of the shape, but a shadow has no such fallback. Colours are resolved with the
 * theme into plain numbers, while pictures and patterns go to the blip store of the source and are
 * named by the number it answers. Plain values are written first and more special ones over them,
 * so the order within a method matters.
 */
#include "drawing/filter/officeart/write/ShapePaintWriter.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>

#include "common/colors/ThemeManager.h"
#include "drawing/filter/GradientAngles.h"
#include "drawing/filter/LineColor.h"
#include "drawing/filter/ShadowGeometry.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/officeart/OfficeArtCodes.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/write/BlipStoreWriter.h"
#include "drawing/filter/officeart/write/PropertySource.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ShapeFormats.h"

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
using qro_drawing::ShapeFormats;
using qro_drawing::ShapeStyle;
using Id = OfficeArtId;

namespace {

// The alpha needs a property of its own, since GetColorNumber drops it.
void WriteColor(const Color& color, Id colorId, Id opacityId, const PropertySource& source,
                OfficeArtProperties& properties) {
    properties.Set(colorId, GetColorNumber(color, source.themes));
    if (const float alpha = color.GetAlpha(); alpha != 1)
        properties.SetFixed(opacityId, alpha);
}

// False when the drawings can't hold the picture.
bool WritePicture(const FillFormat& fill, const PropertySource& source,
                  OfficeArtProperties& properties) {
    constexpr int TEXTURE = 2;
    constexpr int PICTURE = 3;
    const ImageFill* const picture = fill.GetImageFill();
    // A shape that stands in a line has no store, so its picture fill ends here.
    if (!picture || picture->GetMode() == ImageFill::NONE || !source.blips)
        return false;
    const auto& pool = source.formats.GetImageFormats();
    const int format = picture->GetImageFormatIndex();
    // An index outside the pool isn't an error: the picture is then looked up by the id in the
    // fill and stays uncropped. The same goes for a format without an image index.
    const qro_drawing::ImageFormat* const image =
        format >= 0 && format < pool.GetSize() ? pool.Get(format) : nullptr;
    // Of a crop, files know only that of a shape's own picture.
    const std::optional<int32_t> number =
        image && image->GetImageIndex() >= 0
            ? source.blips->AddCroppedImage(image->GetImageIndex(), image->GetCrop())
            : source.blips->AddImage(fill.GetImageId());
    // No property has been set yet, so those that WriteFill wrote before stay as they are.
    if (!number)
        return false;
    // Any mode that gets here other than TILE counts as a single picture.
    properties.Set(Id::FILL_TYPE, picture->GetMode() == ImageFill::TILE ? TEXTURE : PICTURE);
    properties.SetBlip(Id::FILL_BLIP, *number);
    // Takes the place of an opacity that came with the colour of the fill.
    properties.SetFixed(Id::FILL_OPACITY, picture->GetAlpha());
    return true;
}

// Without the picture of the pattern the fill is plain.
void WritePattern(const FillFormat& fill, const PropertySource& source,
                  OfficeArtProperties& properties) {
    const qro_common::PatternFill* const pattern = fill.GetPatternFill();
    if (!pattern)
        return;
    // Comes before the store is asked, so that a pattern without a number becomes a plain fill in
    // its foreground colour.
    WriteColor(pattern->GetForeColor(), Id::FILL_COLOR, Id::FILL_OPACITY, source, properties);
    const std::optional<int32_t> number =
        source.blips ? source.blips->AddPattern(pattern->GetStyle()) : std::nullopt;
    if (!number)
        return;
    WriteColor(pattern->GetBackColor(), Id::FILL_BACK_COLOR, Id::FILL_BACK_OPACITY, source,
               properties);
    // The model's number goes into the file as it is. It is set only now, because a pattern type
    // without a picture would have nothing to show.
    properties.Set(Id::FILL_TYPE, FillFormat::PATTERN);
    properties.SetBlip(Id::FILL_BLIP, *number);
}

// Each stop takes 8 bytes, a colour and a position as a fixed-point number: 0.25 is stored as
// 16384 and 1 as 65536.
void WriteStops(const std::vector<GradientStop>& stops, const PropertySource& source,
                OfficeArtProperties& properties) {
    constexpr uint16_t STOP_SIZE = 8;
    constexpr float FIXED_ONE = 65536;
    qro_base::ByteWriter array;
    const auto count = static_cast<uint16_t>(stops.size());
    array.WriteUInt16(count);
    array.WriteUInt16(count);
    array.WriteUInt16(STOP_SIZE);
    for (const GradientStop& stop : stops) {
        array.WriteInt32(GetColorNumber(stop.GetColor(), source.themes));
        array.WriteInt32(static_cast<int32_t>(std::lround(stop.GetPosition() * FIXED_ONE)));
    }
    properties.SetData(Id::FILL_SHADE_COLORS, array.TakeBytes());
}

// The inner colour fills a rectangle inside the shape, told by its edges.
void WriteFocus(const qro_graphics::Insets& insets, OfficeArtProperties& properties) {
    constexpr auto ALL = static_cast<float>(WHOLE);
    // Insets count inwards from their own side, but the file measures all edges from the left and
    // the top, hence the subtraction for right and bottom. Insets of a quarter on all sides give
    // edges at 0.25 and 0.75; insets of a half shrink the rectangle to the point in the middle.
    properties.SetFixed(Id::FILL_TO_LEFT, insets.left / ALL);
    properties.SetFixed(Id::FILL_TO_TOP, insets.top / ALL);
    properties.SetFixed(Id::FILL_TO_RIGHT, 1 - insets.right / ALL);
    properties.SetFixed(Id::FILL_TO_BOTTOM, 1 - insets.bottom / ALL);
}

void WriteGradient(const FillFormat& fill, const PropertySource& source,
                   OfficeArtProperties& properties) {
    constexpr int WHOLE_FOCUS = 100;
    const GradientFill* const gradient = fill.GetGradientFill();
    // With fewer than two stops there is nothing to blend, and the plain colour from WriteFill
    // stays. The check also keeps front() and back() from an empty list.
    if (!gradient || gradient->GetGradientStops().size() < 2)
        return;
    const std::vector<GradientStop>& stops = gradient->GetGradientStops();
    WriteColor(stops.front().GetColor(), Id::FILL_COLOR, Id::FILL_OPACITY, source, properties);
    WriteColor(stops.back().GetColor(), Id::FILL_BACK_COLOR, Id::FILL_BACK_OPACITY, source,
               properties);
    // Two stops are told by the two colours above; the list is for gradients that have more
    // between them.
    if (stops.size() > 2)
        WriteStops(stops, source, properties);

    const GradientFillValue::GradientType type = gradient->GetGradientType();
    const bool isLinear = type == GradientFillValue::LINEAR;
    // Whatever is neither linear nor SHAPE is stored as shaded from the centre.
    properties.Set(Id::FILL_TYPE, isLinear                           ? FillFormat::GRADIENT
                                  : type == GradientFillValue::SHAPE ? FillFormat::SHADE_SHAPE
                                                                     : FillFormat::SHADE_CENTER);
    // The angle and the focus come as a pair and belong together. Only a linear gradient takes the
    // focus found here; the others get the whole focus and a rectangle for the inner colour.
    const FocusedAngle angle = FindFocusedAngle(gradient->GetAngle());
    properties.SetFixed(Id::FILL_ANGLE, static_cast<float>(angle.degrees));
    properties.Set(Id::FILL_FOCUS, isLinear ? angle.focus : WHOLE_FOCUS);
    if (!isLinear)
        WriteFocus(gradient->GetFillToRect(), properties);
    properties.SetFlag(officeart_flags::FILL_SHAPE, true);
}

// In twips; nothing for a line that the theme doesn't have.
std::optional<float> GetStyleWidth(const ShapeStyle& style, const PropertySource& source) {
    // Takes two steps: the scheme turns the reference into an index, and the index picks a format
    // from the pool. Without a scheme the index is -1, which fails the range check like any other
    // that the pool doesn't have.
    const qro_common::FormatScheme* const scheme = source.themes.GetFormatScheme();
    const auto& pool = source.formats.GetLineFormats();
    const int index = scheme ? scheme->GetLineStyle(style.GetLineReference()) : -1;
    return index >= 0 && index < pool.GetSize() ? std::optional(pool.Get(index)->GetWidth())
                                                : std::nullopt;
}

void WriteStyleLine(const ShapeStyle& style, const PropertySource& source,
                    OfficeArtProperties& properties) {
    WriteColor(style.GetLineReferenceColor(), Id::LINE_COLOR, Id::LINE_OPACITY, source, properties);
    // A width that isn't found is left unset; WriteLine may still set that of the shape's own
    // line.
    if (const std::optional<float> width = GetStyleWidth(style, source))
        properties.SetEmu(Id::LINE_WIDTH, *width);
}

void WriteArrowHeads(const LineFormat& line, OfficeArtProperties& properties) {
    using namespace officeart_codes;
    // As soon as one end has a head, both ends are written, so the other one says outright that it
    // has none.
    if (line.GetStartArrowHead() == LineValue::ARROW_HEAD_NONE &&
        line.GetEndArrowHead() == LineValue::ARROW_HEAD_NONE)
        return;
    // The kinds of heads go through a table of codes, while their sizes are stored as the model
    // has them.
    properties.Set(Id::LINE_START_ARROWHEAD, GetCode(ARROW_HEADS, line.GetStartArrowHead()));
    properties.Set(Id::LINE_END_ARROWHEAD, GetCode(ARROW_HEADS, line.GetEndArrowHead()));
    properties.Set(Id::LINE_START_ARROW_WIDTH, line.GetStartArrowWidth());
    properties.Set(Id::LINE_START_ARROW_LENGTH, line.GetStartArrowLength());
    properties.Set(Id::LINE_END_ARROW_WIDTH, line.GetEndArrowWidth());
    properties.Set(Id::LINE_END_ARROW_LENGTH, line.GetEndArrowLength());
    properties.SetFlag(officeart_flags::ARROWHEADS_OK, true);
}

// The line around a picture in the text is a border of its character.
void WriteBorder(const LineFormat& line, const PropertySource& source,
                 OfficeArtProperties& properties) {
    const FillFormat& fill = line.GetFillFormat();
    // Without an own line colour, the plain colour of the line's fill serves. All four sides get
    // the same one.
    const Color* const own = FindLineColor(fill);
    for (const Id side : {Id::BORDER_TOP_COLOR, Id::BORDER_LEFT_COLOR, Id::BORDER_BOTTOM_COLOR,
                          Id::BORDER_RIGHT_COLOR})
        properties.Set(side, GetColorNumber(own ? *own : fill.GetColor(), source.themes));
}

}  // namespace

// Red is the lowest byte and blue the highest of three: red 255, green 128 and blue 0 give 255 +
// 128 * 256 = 33023. The alpha isn't part of the number.
int32_t GetColorNumber(const Color& color, const qro_common::ThemeManager& themes) {
    const qro_common::ColorValue::ARgb argb = color.GetARGB(themes.GetColorScheme(), &color);
    return argb.red | argb.green << 8 | argb.blue << 16;
}

void WriteFill(AutoShape& shape, const PropertySource& source, OfficeArtProperties& properties) {
    const FillFormat* const fill = ShapeFormats(shape, source.formats).Get<FillFormat>();
    // Without an own fill the style decides, and a negative reference there means none. The flag
    // is written in either case, so that an unfilled shape says so and doesn't depend on a
    // default.
    if (!fill) {
        const ShapeStyle* const style = shape.GetShapeStyle();
        const bool isFilled = style && style->GetFillReference() >= 0;
        if (isFilled)
            WriteColor(style->GetFillReferenceColor(), Id::FILL_COLOR, Id::FILL_OPACITY, source,
                       properties);
        properties.SetFlag(officeart_flags::FILLED, isFilled);
        return;
    }
    // The base for every type: a solid fill needs no more, and the other types write over it what
    // they have.
    WriteColor(fill->GetColor(), Id::FILL_COLOR, Id::FILL_OPACITY, source, properties);
    bool isFilled = fill->GetFilled();
    // A picture that can't be stored turns the fill off, while a pattern or gradient that can't be
    // written leaves a plain fill. WritePicture stands first in its condition so that it runs even
    // when the fill is switched off. The last case relies on the gradient types lying together
    // from GRADIENT to SHADE_SCALE.
    if (fill->GetFillType() == FillFormat::PICTURE)
        isFilled = WritePicture(*fill, source, properties) && isFilled;
    else if (fill->GetFillType() == FillFormat::PATTERN)
        WritePattern(*fill, source, properties);
    else if (fill->GetFillType() >= FillFormat::GRADIENT &&
             fill->GetFillType() <= FillFormat::SHADE_SCALE)
        WriteGradient(*fill, source, properties);
    properties.SetFlag(officeart_flags::FILLED, isFilled);
}

void WriteLine(AutoShape& shape, const PropertySource& source, OfficeArtProperties& properties) {
    const LineFormat* const line = ShapeFormats(shape, source.formats).Get<LineFormat>();
    const ShapeStyle* const style = shape.GetShapeStyle();
    const bool hasStyle = style && style->GetLineReference() >= 0;
    // An own line in the text becomes a border, and the drawn line is switched off so that there
    // aren't two. This has to come before the style writes anything. A shape in the text that has
    // no own line goes on to its style.
    if (line && source.IsInline()) {
        WriteBorder(*line, source, properties);
        properties.SetFlag(officeart_flags::LINE, false);
        return;
    }
    // The style goes first, because the own line then replaces only what it knows better. If that
    // line has a dash style but neither colour nor width, those of the style remain.
    if (hasStyle)
        WriteStyleLine(*style, source, properties);
    if (!line) {
        properties.SetFlag(officeart_flags::LINE, hasStyle);
        return;
    }
    const FillFormat& fill = line->GetFillFormat();
    const Color* const own = FindLineColor(fill);
    // Without a style there is nothing to keep, so a colour is written even when the line names
    // none.
    if (own || !hasStyle)
        WriteColor(own ? *own : fill.GetColor(), Id::LINE_COLOR, Id::LINE_OPACITY, source,
                   properties);
    if (line->HasWidth() || !hasStyle)
        properties.SetEmu(Id::LINE_WIDTH, line->GetWidth());
    properties.Set(Id::LINE_STYLE, line->GetCompoundStyle());
    properties.Set(Id::LINE_DASHING, line->GetDashStyle());
    properties.Set(Id::LINE_END_CAP_STYLE, line->GetCapStyle());
    properties.Set(Id::LINE_JOIN_STYLE, line->GetJoinStyle());
    WriteArrowHeads(*line, properties);
    // The own line has the last word: it can switch off a line for which the style has a
    // reference.
    properties.SetFlag(officeart_flags::LINE, line->GetFillFormat().GetFilled());
}

void WriteShadow(AutoShape& shape, const PropertySource& source, OfficeArtProperties& properties) {
    // With an own place, size and slant.
    constexpr int RICH_SHADOW = 2;
    constexpr float STEEP = 1.4f;
    constexpr int STEEP_PERSPECTIVE = -16;
    const auto* const shadow =
        ShapeFormats(shape, source.formats).Get<qro_common::OuterShadowFormat>();
    // A shape without an own shadow gets no shadow property, not even the flag.
    if (!shadow)
        return;
    const ShadowGeometry geometry = ShadowGeometry::Get(*shadow);
    properties.Set(Id::SHADOW_TYPE, RICH_SHADOW);
    WriteColor(shadow->GetColor(), Id::SHADOW_COLOR, Id::SHADOW_OPACITY, source, properties);
    properties.SetEmu(Id::SHADOW_OFFSET_X, geometry.offset.x);
    properties.SetEmu(Id::SHADOW_OFFSET_Y, geometry.offset.y);
    // Scales and skews make up a matrix, in which xSkew is what y adds to x: at 0.5, a point at y
    // = 10 moves sideways by 5.
    properties.SetFixed(Id::SHADOW_SCALE_X_TO_X, geometry.xScale);
    properties.SetFixed(Id::SHADOW_SCALE_Y_TO_X, geometry.xSkew);
    properties.SetFixed(Id::SHADOW_SCALE_X_TO_Y, geometry.ySkew);
    properties.SetFixed(Id::SHADOW_SCALE_Y_TO_Y, geometry.yScale);
    // The absolute value makes a slant to either side count; one of exactly 1.4 isn't steep yet.
    if (std::abs(geometry.xSkew) > STEEP)
        properties.Set(Id::SHADOW_PERSPECTIVE_Y, STEEP_PERSPECTIVE);
    properties.SetFixed(Id::SHADOW_ORIGIN_X, geometry.origin.x);
    properties.SetFixed(Id::SHADOW_ORIGIN_Y, geometry.origin.y);
    // The radius goes in as the model has it, unlike the offsets, which pass through SetEmu. It is
    // compared in 64 bits before it is narrowed, so 3000000000 becomes 2147483647 and doesn't wrap
    // to a negative number. Zero or less leaves the property out.
    if (shadow->GetBlurRadius() > 0)
        properties.Set(Id::SHADOW_SOFTNESS,
                       static_cast<int32_t>(std::min<int64_t>(shadow->GetBlurRadius(), INT32_MAX)));
    // A shadow that is switched off still keeps its colour and geometry in the file; the flag
    // alone tells that it isn't shown.
    properties.SetFlag(officeart_flags::SHADOW, shadow->GetEnabled());
}

}  // namespace qro_drawing_filter

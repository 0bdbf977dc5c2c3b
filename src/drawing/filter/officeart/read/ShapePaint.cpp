/*
 * Turns the properties of a shape into the fill, line and shadow formats of the model. Each reader
 * starts from a default format, lets the type of the shape switch painting off where that is
 * usual, and then overwrites what the file states. Colours come first, because second colours,
 * gradients, patterns and the alpha of pictures are taken from them. The fill type is kept in the
 * file's numbering until the matching details are read, and is then replaced by the model's kind.
 * ReadShadow needs the finished fill colour from its caller, since a shadow colour may be derived
 * from it.
 */
#include "drawing/filter/officeart/read/ShapePaint.h"

#include <algorithm>

#include "base/Saturate.h"
#include "drawing/filter/GradientAngles.h"
#include "drawing/filter/ShadowGeometry.h"
#include "drawing/filter/officeart/BlipStore.h"
#include "drawing/filter/officeart/OfficeArtCodes.h"
#include "drawing/filter/officeart/OfficeArtProperties.h"
#include "drawing/filter/officeart/read/OfficeArtArray.h"
#include "drawing/filter/officeart/read/OfficeArtColor.h"
#include "drawing/filter/officeart/read/PropertySetter.h"
#include "drawing/model/FormatManager.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::ColorValue;
using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::GradientFillValue;
using qro_common::GradientStop;
using qro_common::ImageFill;
using qro_common::LineFormat;
using qro_common::LineValue;
using qro_common::OuterShadowFormat;
using qro_drawing::ShapeValue;
using Id = OfficeArtId;

namespace {

// Lines, arcs, brackets and braces hold no room that could be filled.
bool IsOpen(ShapeValue::ShapeType type) {
    // The ranges rely on the order of the enumerators, so a type that is inserted between their
    // ends counts as open as well.
    return type == ShapeValue::ARC ||
           (type >= ShapeValue::STRAIGHT_CONNECTOR1 &&
            type <= ShapeValue::ACCENT_BORDER_CALLOUT3) ||
           (type >= ShapeValue::LEFT_BRACKET && type <= ShapeValue::RIGHT_BRACE) ||
           type == ShapeValue::BRACKET_PAIR || type == ShapeValue::BRACE_PAIR;
}

// The colour that a property gives, or the one that the format has.
Color ReadColor(const OfficeArtProperties& properties, Id id, const Color& color,
                const Color& base) {
    // The zero only lets the object be built; without the property the result is dropped in the
    // next step. Scheme colours aren't resolved here and leave the colour of the format in place.
    // A system colour may depend on another one, which the caller passes as the base.
    const OfficeArtColor read(properties.Get(id).value_or(0));
    if (!properties.Has(id) || read.IsSchemeColor())
        return color;
    return read.IsSystemColor() ? read.GetSystemColor(base) : read.GetRgb();
}

// Only the alpha is changed, so this has to be applied after the colour is chosen. Without the
// property the colour keeps the alpha it came with.
Color ReadOpacity(const OfficeArtProperties& properties, Id id, Color color) {
    if (const std::optional<float> opacity = properties.GetFixed(id))
        color.SetAlpha(*opacity);
    return color;
}

// The stops between the two colours of the fill. The list repeats those at its ends.
std::vector<GradientStop> ReadInnerStops(const OfficeArtProperties& properties) {
    constexpr size_t STOP_SIZE = 8;
    constexpr float FIXED_ONE = 65536;
    OfficeArtArray array(properties.GetData(Id::FILL_SHADE_COLORS));
    std::vector<GradientStop> stops;
    // An element is a colour and a position of four bytes each. A list of another layout is
    // treated like a missing one, and ReadGradient then makes the stops from the two colours.
    if (array.GetElementSize() != STOP_SIZE)
        return stops;
    for (size_t i = 0; i < array.GetCount(); ++i) {
        // The elements at the ends are read too, so that the array moves on to the next one, but
        // they aren't kept. A list of three gives one stop, a list of two gives none.
        qro_base::ByteReader element = array.Read();
        const OfficeArtColor color(element.ReadInt32());
        // Positions are fixed-point numbers with sixteen bits of fraction: 32768 / 65536 = 0.5,
        // the middle of the gradient.
        const float position = static_cast<float>(element.ReadInt32()) / FIXED_ONE;
        if (i > 0 && i + 1 < array.GetCount())
            stops.emplace_back(color.GetRgb(), position);
    }
    return stops;
}

GradientFill ReadGradient(const OfficeArtProperties& properties, const FillFormat& fill) {
    constexpr double PARTS_PER_DEGREE = 60000;
    const int angle = qro_base::SaturateToInt(properties.GetFixed(Id::FILL_ANGLE).value_or(0));
    // The focus is stored in percent, so 50 becomes 0.5.
    const float focus = static_cast<float>(properties.Get(Id::FILL_FOCUS).value_or(0)) / 100;
    std::vector<GradientStop> stops = ReadInnerStops(properties);
    if (stops.empty()) {
        stops = MakeStops(fill.GetColor(), fill.GetSecondColor(), angle, focus);
    } else {
        // The ends were left out of the inner stops and are taken from the fill's own colours,
        // which also carry the opacities. ReadFill must have set both colours before.
        stops.insert(stops.begin(), GradientStop(fill.GetColor(), 0));
        stops.emplace_back(fill.GetSecondColor(), 1);
    }
    const auto readSide = [&](Id id) { return properties.GetFixed(id).value_or(0); };
    const qro_graphics::Insets focusRect(readSide(Id::FILL_TO_TOP), readSide(Id::FILL_TO_LEFT),
                                         readSide(Id::FILL_TO_BOTTOM), readSide(Id::FILL_TO_RIGHT));

    // This needs the type as the file gave it. ReadFill therefore changes it to GRADIENT only
    // after the call.
    const bool isLinear = fill.GetFillType() != FillFormat::SHADE_CENTER &&
                          fill.GetFillType() != FillFormat::SHADE_SHAPE;
    GradientFill gradient;
    gradient.SetGradientType(isLinear ? GradientFillValue::LINEAR : GradientFillValue::RECT);
    gradient.SetGradientStops(std::move(stops));
    // The model counts in 60000ths of a degree, so a converted angle of 90 is stored as 5400000.
    // Focus and angle go through the conversion together, because the focus can affect the
    // direction.
    gradient.SetAngle(
        qro_base::SaturateToInt(ConvertAngleFromFillFocus(angle, focus) * PARTS_PER_DEGREE));
    gradient.SetFillToRect(isLinear ? focusRect : ConvertFocusRect(focusRect));
    return gradient;
}

void ReadPicture(int number, const Blips& blips, const qro_drawing::FormatManager& formats,
                 FillFormat& fill) {
    const int image = blips.GetImage(number);
    // Without an image the fill is left as it was, with its type and colours.
    if (image < 0)
        return;
    qro_drawing::ImageFormat format;
    format.SetImageIndex(image);
    ImageFill picture;
    // The numbers of files say texture where the model says picture.
    picture.SetMode(fill.GetFillType() == FillFormat::PICTURE ? ImageFill::TILE
                                                              : ImageFill::STRETCH);
    // The opacity of a picture fill is that of the fill colour, so the colour has to be read
    // before the picture.
    picture.SetAlpha(fill.GetColor().GetAlpha());
    // The fill refers to the image format by its index in the pool, which Register returns.
    picture.SetImageFormatIndex(formats.GetImageFormats().Register(format));
    // Set only after the mode is chosen, because from here on a texture and a picture can't be
    // told apart.
    fill.SetFillType(FillFormat::PICTURE);
    fill.SetImageId(image);
    fill.SetImageFill(picture);
}

LineValue::ArrowHead ReadArrowHead(const OfficeArtProperties& properties, Id id) {
    // A missing property is looked up like a stored zero. ReadLine calls this only for properties
    // that are there.
    return officeart_codes::GetValue(officeart_codes::ARROW_HEADS, properties.Get(id).value_or(0));
}

}  // namespace

FillFormat ReadFill(const OfficeArtProperties& properties, ShapeValue::ShapeType type,
                    const Blips& blips, const qro_drawing::FormatManager& formats) {
    FillFormat fill;
    // This is just the starting point. The flag that is read further down can still turn the fill
    // on or off for these types.
    if (type == ShapeValue::PICTURE_FRAME || IsOpen(type))
        fill.SetFilled(false);
    PropertySetter(properties, fill)
        .SetCode(Id::FILL_TYPE, &FillFormat::SetFillType, FillFormat::BACKGROUND);
    // An opacity without a colour is enough: it is then applied to the default colour of the
    // format.
    if (properties.Has(Id::FILL_COLOR) || properties.Has(Id::FILL_OPACITY)) {
        // There is no other colour that this one could be told by.
        const bool isSystem =
            OfficeArtColor(properties.Get(Id::FILL_COLOR).value_or(0)).IsSystemColor();
        const Color color = isSystem ? Color(ColorValue::Rgb(0xFF, 0xFF, 0xFF))
                                     : ReadColor(properties, Id::FILL_COLOR, fill.GetColor(), {});
        fill.SetColor(ReadOpacity(properties, Id::FILL_OPACITY, color));
    }
    if (properties.Has(Id::FILL_BACK_COLOR) || properties.Has(Id::FILL_BACK_OPACITY)) {
        // The first colour is the base here, so it must be final by now, including its opacity. A
        // system colour that is defined by the fill colour is resolved against it.
        const Color color =
            ReadColor(properties, Id::FILL_BACK_COLOR, fill.GetSecondColor(), fill.GetColor());
        fill.SetSecondColor(ReadOpacity(properties, Id::FILL_BACK_OPACITY, color));
    }
    // What the file says outright wins over the choice made by the type above.
    if (const std::optional<bool> filled = properties.GetFlag(officeart_flags::FILLED))
        fill.SetFilled(*filled);

    const std::optional<int32_t> blip = properties.Get(Id::FILL_BLIP);
    switch (fill.GetFillType()) {
        case FillFormat::PATTERN: {
            qro_common::PatternFill pattern;
            // Without a picture number the pattern stays at its defaults, but it is still set, so
            // that a pattern fill has one.
            if (blip) {
                pattern.SetStyle(blips.GetPattern(*blip));
                pattern.SetForeColor(fill.GetColor());
                pattern.SetBackColor(fill.GetSecondColor());
            }
            fill.SetPatternFill(pattern);
            break;
        }
        case FillFormat::PICTURE:
        case FillFormat::TEXTURE:
            // A missing number leaves the file's fill type in place, since ReadPicture is what
            // replaces it.
            if (blip)
                ReadPicture(*blip, blips, formats, fill);
            break;
        case FillFormat::GRADIENT:
        case FillFormat::SHADE_CENTER:
        case FillFormat::SHADE_SHAPE:
        case FillFormat::SHADE_SCALE:
            // ReadGradient tells the shading types apart by the fill type, so the type may become
            // the common GRADIENT only in the next step.
            fill.SetGradientFill(ReadGradient(properties, fill));
            fill.SetFillType(FillFormat::GRADIENT);
            break;
        default:
            break;
    }
    return fill;
}

LineFormat ReadLine(const OfficeArtProperties& properties, ShapeValue::ShapeType type,
                    const Blips& blips) {
    LineFormat line;
    FillFormat& fill = line.GetFillFormat();
    // The model paints a line with a fill of its own, so colour and visibility go there, while
    // width, dashes and ends belong to the line. The colour is set in any case; without properties
    // it is the default again.
    fill.SetColor(ReadOpacity(properties, Id::LINE_OPACITY,
                              ReadColor(properties, Id::LINE_COLOR, fill.GetColor(), {})));
    if (properties.Has(Id::LINE_BACK_COLOR))
        fill.SetSecondColor(
            ReadColor(properties, Id::LINE_BACK_COLOR, fill.GetSecondColor(), fill.GetColor()));
    // A picture frame has no border unless the flag that follows asks for one.
    if (type == ShapeValue::PICTURE_FRAME)
        fill.SetFilled(false);
    if (const std::optional<bool> isDrawn = properties.GetFlag(officeart_flags::LINE))
        fill.SetFilled(*isDrawn);
    PropertySetter(properties, fill)
        .SetCode(Id::LINE_TYPE, &FillFormat::SetFillType, FillFormat::BACKGROUND);
    if (const std::optional<int32_t> blip = properties.Get(Id::LINE_FILL_BLIP))
        fill.SetImageId(blips.GetImage(*blip));

    // The default is set before the codes are read. SetCode leaves it alone when the join style is
    // missing or out of range, and replaces it otherwise.
    line.SetJoinStyle(LineValue::JOIN_MITER);
    if (const std::optional<float> width = properties.GetEmu(Id::LINE_WIDTH))
        line.SetWidth(*width);
    if (const std::optional<int32_t> limit = properties.Get(Id::LINE_MITER_LIMIT))
        line.SetMiterLimit(static_cast<float>(*limit));
    // Each last code is the upper limit that is let through. A larger or negative number keeps
    // what the line had, so no value outside the enumeration gets into the model.
    PropertySetter(properties, line)
        .SetCode(Id::LINE_STYLE, &LineFormat::SetCompoundStyle, LineValue::COMPOUND_TRI)
        .SetCode(Id::LINE_DASHING, &LineFormat::SetDashStyle, LineValue::DASH_LG_DASH_DOT_DOT)
        .SetCode(Id::LINE_JOIN_STYLE, &LineFormat::SetJoinStyle, LineValue::JOIN_ROUND)
        .SetCode(Id::LINE_END_CAP_STYLE, &LineFormat::SetCapStyle, LineValue::CAP_FLAT)
        .SetCode(Id::LINE_START_ARROW_WIDTH, &LineFormat::SetStartArrowWidth,
                 LineValue::ARROW_WIDTH_LG)
        .SetCode(Id::LINE_START_ARROW_LENGTH, &LineFormat::SetStartArrowLength,
                 LineValue::ARROW_LENGTH_LG)
        .SetCode(Id::LINE_END_ARROW_WIDTH, &LineFormat::SetEndArrowWidth, LineValue::ARROW_WIDTH_LG)
        .SetCode(Id::LINE_END_ARROW_LENGTH, &LineFormat::SetEndArrowLength,
                 LineValue::ARROW_LENGTH_LG);
    // Arrowheads go through a table and not through SetCode, since they are translated and not
    // just cast. The test keeps the line's own arrowhead when the file has none.
    if (properties.Has(Id::LINE_START_ARROWHEAD))
        line.SetStartArrowHead(ReadArrowHead(properties, Id::LINE_START_ARROWHEAD));
    if (properties.Has(Id::LINE_END_ARROWHEAD))
        line.SetEndArrowHead(ReadArrowHead(properties, Id::LINE_END_ARROWHEAD));
    return line;
}

std::optional<OuterShadowFormat> ReadShadow(const OfficeArtProperties& properties,
                                            const Color& fillColor) {
    constexpr float STANDARD_OFFSET = 40;  // twips
    if (!properties.IsOn(officeart_flags::SHADOW))
        return std::nullopt;
    OuterShadowFormat shadow;
    // Grey stands in for a colour that is missing or belongs to a scheme. The fill colour is the
    // base for system colours.
    const Color color = ReadColor(properties, Id::SHADOW_COLOR,
                                  ColorValue::PresetColor(ColorValue::GRAY), fillColor);
    shadow.SetColor(ReadOpacity(properties, Id::SHADOW_OPACITY, color));
    ShadowGeometry geometry;
    // Each axis has its own default, so a file that gives only the horizontal offset still gets 40
    // twips downwards.
    geometry.offset = {properties.GetEmu(Id::SHADOW_OFFSET_X).value_or(STANDARD_OFFSET),
                       properties.GetEmu(Id::SHADOW_OFFSET_Y).value_or(STANDARD_OFFSET)};
    geometry.origin = {properties.GetFixed(Id::SHADOW_ORIGIN_X).value_or(0),
                       properties.GetFixed(Id::SHADOW_ORIGIN_Y).value_or(0)};
    // The defaults of the four numbers form the identity matrix, 1 0 0 1, so a shadow without them
    // is neither scaled nor skewed.
    geometry.xScale = properties.GetFixed(Id::SHADOW_SCALE_X_TO_X).value_or(1);
    geometry.xSkew = properties.GetFixed(Id::SHADOW_SCALE_Y_TO_X).value_or(0);
    geometry.ySkew = properties.GetFixed(Id::SHADOW_SCALE_X_TO_Y).value_or(0);
    geometry.yScale = properties.GetFixed(Id::SHADOW_SCALE_Y_TO_Y).value_or(1);
    // Called once offset, origin and matrix are complete, because the shadow's values are worked
    // out from all of them.
    geometry.Apply(shadow);
    // A negative softness becomes a radius of 0. Without the property the radius of the new format
    // stays.
    if (const std::optional<int32_t> softness = properties.Get(Id::SHADOW_SOFTNESS))
        shadow.SetBlurRadius(std::max(*softness, 0));
    shadow.SetRotateWithShape(false);
    return shadow;
}

}  // namespace qro_drawing_filter

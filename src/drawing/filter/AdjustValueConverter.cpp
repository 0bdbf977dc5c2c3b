/*
 * Adjust values are converted between VML, where places run from 0 to 21600, and DrawingML, which
 * counts in 100000ths. A table says for each preset which VML value every DrawingML value comes
 * from and how it is measured, and both directions read that same table, so a new row serves both.
 * Curved arrows, rounded rectangles and smiley faces don't fit it and are handled before it is
 * searched. Lengths counted in parts of the shorter side also need the bounds of the shape.
 */
#include "drawing/filter/AdjustValueConverter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <iterator>
#include <span>
#include <utility>
#include <vector>

#include "base/Saturate.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/geometry/GeometryFactory.h"

namespace qro_drawing_filter {

using qro_drawing::AdjustValue;
using qro_drawing::AutoShape;
using qro_drawing::ShapeValue;

namespace {

// What a value of DrawingML is, in 100000ths, where VML has a place between 0 and 21600.
enum class Form {
    // Marks the unused places at the end of a row, which the loops skip.
    NONE,
    // 5400 becomes 25000.
    NEAR,    // the distance from the near edge
    // 16200 becomes 25000, as it lies a quarter before the far edge.
    FAR,     // the distance from the far edge
    // 5400 becomes 50000: a quarter is left free on either side, so the band takes half.
    SPAN,    // the extent of a band around the middle
    // 5400 becomes 25000, a quarter before the middle.
    HALF,    // the distance from the middle, before it
    // 16200 becomes 25000, and places before the middle become negative.
    OFFSET,  // the same, behind it
};

// DrawingML counts some lengths in parts of the shorter side: those along the width, or along the
// height, grow when that is the longer one.
enum class Along { ANY, WIDTH, HEIGHT };

// Tells how one DrawingML value is made from a VML value.
struct Source {
    // The place among the VML values. The place among those of DrawingML is where the source
    // stands in its row.
    int index = 0;  // from 0
    Form form = Form::NONE;
    Along along = Along::ANY;
};

// Presets that share the same conversion. The sources are in the order of DrawingML: the row of
// ARROW starts with Span(1), so its first DrawingML value is made from the second one of VML.
struct Row {
    std::array<ShapeValue::ShapeType, 14> types;
    std::array<Source, 8> sources;
};

constexpr Source Near(int index, Along along = Along::ANY) {
    return {index, Form::NEAR, along};
}
constexpr Source Far(int index, Along along = Along::ANY) {
    return {index, Form::FAR, along};
}
constexpr Source Span(int index, Along along = Along::ANY) {
    return {index, Form::SPAN, along};
}
constexpr Source Half(int index, Along along = Along::ANY) {
    return {index, Form::HALF, along};
}
constexpr Source Offset(int index) {
    return {index, Form::OFFSET};
}

constexpr auto WIDTH = Along::WIDTH;
constexpr auto HEIGHT = Along::HEIGHT;

// clang-format off
constexpr Row ROWS[] = {
    {{ShapeValue::ISOSCELES_TRIANGLE, ShapeValue::OCTAGON, ShapeValue::PLUS, ShapeValue::CUBE,
      ShapeValue::PLAQUE, ShapeValue::BENT_CONNECTOR3, ShapeValue::CURVED_CONNECTOR3,
      ShapeValue::BEVEL, ShapeValue::VERTICAL_SCROLL, ShapeValue::HORIZONTAL_SCROLL,
      ShapeValue::SUN, ShapeValue::MOON, ShapeValue::BRACKET_PAIR, ShapeValue::BRACE_PAIR},
     {Near(0)}},
    {{ShapeValue::BENT_CONNECTOR4, ShapeValue::CURVED_CONNECTOR4}, {Near(0), Near(1)}},
    {{ShapeValue::BENT_CONNECTOR5, ShapeValue::CURVED_CONNECTOR5}, {Near(0), Near(1), Near(2)}},
    {{ShapeValue::CALLOUT1, ShapeValue::ACCENT_CALLOUT1, ShapeValue::BORDER_CALLOUT1,
      ShapeValue::ACCENT_BORDER_CALLOUT1, ShapeValue::CALLOUT90, ShapeValue::ACCENT_CALLOUT90,
      ShapeValue::BORDER_CALLOUT90, ShapeValue::ACCENT_BORDER_CALLOUT90},
     {Near(3), Near(2), Near(1), Near(0)}},
    {{ShapeValue::CALLOUT2, ShapeValue::ACCENT_CALLOUT2, ShapeValue::BORDER_CALLOUT2,
      ShapeValue::ACCENT_BORDER_CALLOUT2},
     {Near(5), Near(4), Near(3), Near(2), Near(1), Near(0)}},
    {{ShapeValue::CALLOUT3, ShapeValue::ACCENT_CALLOUT3, ShapeValue::BORDER_CALLOUT3,
      ShapeValue::ACCENT_BORDER_CALLOUT3},
     {Near(7), Near(6), Near(5), Near(4), Near(3), Near(2), Near(1), Near(0)}},
    {{ShapeValue::PARALLELOGRAM, ShapeValue::TRAPEZOID, ShapeValue::HEXAGON},
     {Near(0, WIDTH)}},
    {{ShapeValue::ARROW, ShapeValue::NOTCHED_RIGHT_ARROW}, {Span(1), Far(0, WIDTH)}},
    {{ShapeValue::HOME_PLATE, ShapeValue::CHEVRON}, {Far(0, WIDTH)}},
    {{ShapeValue::CAN, ShapeValue::LEFT_BRACKET, ShapeValue::RIGHT_BRACKET}, {Near(0, HEIGHT)}},
    {{ShapeValue::RIBBON}, {Near(1), Span(0)}},
    {{ShapeValue::RIBBON2}, {Far(1), Span(0)}},
    {{ShapeValue::SEAL8, ShapeValue::SEAL16, ShapeValue::SEAL32, ShapeValue::SEAL24,
      ShapeValue::SEAL4},
     {Half(0)}},
    {{ShapeValue::WEDGE_RECT_CALLOUT, ShapeValue::WEDGE_ROUND_RECT_CALLOUT,
      ShapeValue::WEDGE_ELLIPSE_CALLOUT, ShapeValue::CLOUD_CALLOUT},
     {Offset(0), Offset(1)}},
    {{ShapeValue::WAVE, ShapeValue::DOUBLE_WAVE}, {Near(0), Offset(1)}},
    {{ShapeValue::FOLDED_CORNER}, {Far(0)}},
    {{ShapeValue::LEFT_ARROW, ShapeValue::LEFT_RIGHT_ARROW}, {Span(1), Near(0, WIDTH)}},
    {{ShapeValue::DOWN_ARROW}, {Span(1), Far(0, HEIGHT)}},
    {{ShapeValue::UP_ARROW}, {Span(1), Near(0, HEIGHT)}},
    {{ShapeValue::UP_DOWN_ARROW}, {Span(0), Near(1, HEIGHT)}},
    {{ShapeValue::LEFT_ARROW_CALLOUT},
     {Span(3, HEIGHT), Half(1, HEIGHT), Near(2, WIDTH), Far(0)}},
    {{ShapeValue::RIGHT_ARROW_CALLOUT},
     {Span(3, HEIGHT), Half(1, HEIGHT), Far(2, WIDTH), Near(0)}},
    {{ShapeValue::UP_ARROW_CALLOUT},
     {Span(3, WIDTH), Half(1, WIDTH), Near(2, HEIGHT), Far(0)}},
    {{ShapeValue::DOWN_ARROW_CALLOUT},
     {Span(3, WIDTH), Half(1, WIDTH), Far(2, HEIGHT), Near(0)}},
    {{ShapeValue::LEFT_RIGHT_ARROW_CALLOUT},
     {Span(3, HEIGHT), Half(1, HEIGHT), Near(2, WIDTH), Span(0)}},
    {{ShapeValue::UP_DOWN_ARROW_CALLOUT},
     {Span(3, WIDTH), Half(1, WIDTH), Near(2, HEIGHT), Span(0)}},
    {{ShapeValue::LEFT_BRACE, ShapeValue::RIGHT_BRACE}, {Near(0, WIDTH), Near(1)}},
    {{ShapeValue::ELLIPSE_RIBBON}, {Near(1), Span(0), Far(2)}},
    {{ShapeValue::ELLIPSE_RIBBON2}, {Far(1), Span(0), Near(2)}},
};
// clang-format on

int Convert(Form form, int value) {
    // The factor is about 4.63. The mirrored forms below subtract the scaled value from the whole
    // or from the half, which is why they pass it negated.
    constexpr double SCALE = 100000.0 / 21600;
    switch (form) {
        case Form::NEAR:
            return qro_base::SaturateToInt(value * SCALE);
        case Form::FAR:
            return qro_base::SaturateToInt(std::fma(value, -SCALE, 100000));
        case Form::SPAN:
            return qro_base::SaturateToInt(std::fma(value, -SCALE * 2, 100000));
        case Form::HALF:
            return qro_base::SaturateToInt(std::fma(value, -SCALE, 50000));
        case Form::OFFSET:
            return qro_base::SaturateToInt(std::fma(value, SCALE, -50000));
        default:
            return 0;
    }
}

// The 0 for lengths that don't depend on the sides is below 1, so the callers leave such values as
// they are without asking for the direction again.
float GetRatio(const AutoShape& shape, Along along) {
    const qro_drawing::ShapeBounds& bounds = shape.GetBounds();
    return along == Along::WIDTH    ? bounds.width / bounds.height
           : along == Along::HEIGHT ? bounds.height / bounds.width
                                    : 0;
}

// The ratio comes after the form, because it applies to the finished length and not to the place.
// In an arrow of 400 by 100 the VML place 16200 is 25000 from the far edge along the width; times
// 4 that is 100000, the whole of the shorter side.
int Convert(const Source& source, const AutoShape& shape, const AdjustValue& values) {
    const int value = Convert(source.form, values.GetValue(source.index));
    const float ratio = GetRatio(shape, source.along);
    return ratio < 1 ? value : qro_base::SaturateToInt(static_cast<float>(value) * ratio);
}

// The head of a curved arrow comes second, and its width counts from there.
struct CurvedArrow {
    ShapeValue::ShapeType type;
    // The side along which the head and the width are measured.
    Along along;
    // Gives the third value, which may count along the other side.
    Source length;
};
constexpr CurvedArrow CURVED_ARROWS[] = {
    {ShapeValue::CURVED_RIGHT_ARROW, HEIGHT, Far(2, WIDTH)},
    {ShapeValue::CURVED_LEFT_ARROW, HEIGHT, Near(2, HEIGHT)},
    {ShapeValue::CURVED_UP_ARROW, WIDTH, Near(2, HEIGHT)},
    {ShapeValue::CURVED_DOWN_ARROW, WIDTH, Far(2, HEIGHT)},
};

// Turns the second VML value into the first of DrawingML, which depends on the converted head. In
// a square shape, 19440 is a place of 90000; with a head of 40000 the result is (90000 - 100000) *
// 2 + 40000 = 20000.
int ConvertByAnother(float ratio, int value, int other) {
    // The product is taken in 64 bits, since 21600 * 100000 is already too large for an int.
    const float place = static_cast<float>(int64_t{value} * 100000) / 21600;
    const auto start = static_cast<float>(other);
    if (!(ratio < 1))
        return qro_base::SaturateToInt(std::fma((place - 100000) * 2, ratio, start));
    if (other <= 50000)
        return qro_base::SaturateToInt(std::fma(place - 100000, 2.0f, start));
    return qro_base::SaturateToInt((place - 75000) * 4 / 100000 + start);
}

AdjustValue ConvertCurvedArrow(const CurvedArrow& arrow, const AutoShape& shape,
                               const AdjustValue& values) {
    // The head has to be converted first although it is added second, because the first value is
    // counted from it. In a square CURVED_RIGHT_ARROW a VML value of 12960 gives a head of about
    // 40000.
    const int head = Convert(Far(0, arrow.along), shape, values);
    AdjustValue converted;
    converted.AddValue(ConvertByAnother(GetRatio(shape, arrow.along), values.GetValue(1), head));
    converted.AddValue(head);
    converted.AddValue(Convert(arrow.length, shape, values));
    return converted;
}

// The mouth moves around the middle of its range.
constexpr double SMILE_MIDDLE = 16515;

int ConvertSmile(int value) {
    return qro_base::SaturateToInt((value - SMILE_MIDDLE) * 4);
}

// Null for a type without a row, which callers take to mean that no conversion is known.
const Row* FindRow(ShapeValue::ShapeType type) {
    const auto* row = std::ranges::find_if(ROWS, [&](const Row& candidate) {
        return std::ranges::find(candidate.types, type) != candidate.types.end();
    });
    return row != std::end(ROWS) ? row : nullptr;
}

const CurvedArrow* FindCurvedArrow(ShapeValue::ShapeType type) {
    const auto* arrow = std::ranges::find(CURVED_ARROWS, type, &CurvedArrow::type);
    return arrow != std::end(CURVED_ARROWS) ? arrow : nullptr;
}

// The other way round.

constexpr double VML_SCALE = 21600 / 100000.0;

// Undoes the conversion in reverse order: first the ratio, then the scale, and the form last. In
// the arrow of 400 by 100, 100000 is divided by 4 and scaled to 5400, and FAR makes 16200 of it.
int ConvertBack(const Source& source, const AutoShape& shape, int value) {
    constexpr int WHOLE = 21600;
    constexpr int MIDDLE = WHOLE / 2;
    const float ratio = GetRatio(shape, source.along);
    // A ratio up to 1 changes nothing, like in the other direction, and neither does the 0 of
    // lengths that don't depend on the sides.
    const double length = (ratio > 1 ? value / double{ratio} : value) * VML_SCALE;
    const double place = source.form == Form::NEAR     ? length
                         : source.form == Form::FAR    ? WHOLE - length
                         : source.form == Form::SPAN   ? MIDDLE - length / 2
                         : source.form == Form::HALF   ? MIDDLE - length
                         : source.form == Form::OFFSET ? MIDDLE + length
                                                       : 0;
    // DrawingML holds values inside the shape that count in parts of a side, VML doesn't.
    const bool isInside = source.along != Along::ANY || source.form == Form::HALF;
    // Places that aren't held, such as the tips of callouts, may lie outside the shape and keep
    // negative values or those above 21600. Rounding matters as well: 33333 scales to 7199.93 and
    // has to become 7200.
    return qro_base::SaturateToInt(
        std::round(isInside ? std::clamp<double>(place, 0, WHOLE) : place));
}

// DrawingML has the head second, VML first, so the two change places here.
AdjustValue ConvertCurvedArrowBack(const CurvedArrow& arrow, const AutoShape& shape,
                                   const AdjustValue& values) {
    const int head = values.GetValue(1);
    // Below 1 the ratio doesn't count, which a factor of 1 expresses.
    const float ratio = std::max(GetRatio(shape, arrow.along), 1.0f);
    // The factor of double{1} makes the subtraction one of doubles, so that distant values can't
    // overflow an int. With 20000, a head of 40000 and a ratio of 1 the place is 90000, which
    // becomes 19440.
    const double place = (values.GetValue(0) - double{1} * head) / (2 * double{ratio}) + 100000;
    AdjustValue converted;
    converted.AddValue(ConvertBack(Far(0, arrow.along), shape, head));
    converted.AddValue(qro_base::SaturateToInt(std::round(place * VML_SCALE)));
    converted.AddValue(ConvertBack(arrow.length, shape, values.GetValue(2)));
    return converted;
}

}  // namespace

// A VML preset without a rule gives an empty list, not nothing: nothing is only for shapes that
// have no values.
std::optional<AdjustValue> AdjustValueConverter::GetToMlAdjustValue(const AutoShape& shape) {
    const AdjustValue* values = shape.GetAdjustValue();
    if (!values)
        return std::nullopt;
    const ShapeValue::ShapeType type = shape.GetShapeType();
    // The adjust value of rounded rectangles is that of DrawingML in either case.
    if (!shape.IsVML() || type == ShapeValue::CUSTOM || type == ShapeValue::ROUND_RECT)
        return *values;
    // Curved arrows have no row in the table, so they have to be found before it is searched.
    if (const CurvedArrow* arrow = FindCurvedArrow(type))
        return ConvertCurvedArrow(*arrow, shape, *values);
    AdjustValue converted;
    // A smiley face has no row either, and returns below with this one value.
    if (type == ShapeValue::SMILEY_FACE)
        converted.AddValue(ConvertSmile(values->GetValue(0)));
    const Row* row = FindRow(type);
    if (!row)
        return converted;
    // Going through the row in order yields the values in the order of DrawingML.
    for (const Source& source : row->sources) {
        if (source.form != Form::NONE)
            converted.AddValue(Convert(source, shape, *values));
    }
    return converted;
}

// Unlike the other direction, a DrawingML preset without a rule gives nothing here.
std::optional<AdjustValue> AdjustValueConverter::GetToVmlAdjustValue(const AutoShape& shape) {
    const AdjustValue* values = shape.GetAdjustValue();
    if (!values)
        return std::nullopt;
    const ShapeValue::ShapeType type = shape.GetShapeType();
    const bool isSmile = type == ShapeValue::SMILEY_FACE && !shape.IsVML();
    // This comes before the test for VML, because rounded rectangles hold a DrawingML value even
    // there and would otherwise be returned unconverted. 16667 becomes 3600 for them, and 4653
    // becomes 17520 for a smiley face, which counts from its middle.
    if (type == ShapeValue::ROUND_RECT || isSmile) {
        const double middle = isSmile ? SMILE_MIDDLE : 0;
        AdjustValue converted;
        converted.AddValue(
            qro_base::SaturateToInt(std::round(values->GetValue(0) * VML_SCALE + middle)));
        return converted;
    }
    if (shape.IsVML())
        return *values;
    if (const CurvedArrow* arrow = FindCurvedArrow(type))
        return ConvertCurvedArrowBack(*arrow, shape, *values);
    const Row* row = FindRow(type);
    if (!row)
        return std::nullopt;
    std::vector<int> converted;
    for (size_t index = 0; index < row->sources.size(); ++index) {
        const Source& source = row->sources[index];
        if (source.form == Form::NONE)
            continue;
        // The values arrive in the order of DrawingML but belong at their VML places, so the list
        // grows as far as needed and never shrinks. For RIGHT_ARROW_CALLOUT the first value goes
        // to place 3, which makes room for four at once.
        converted.resize(std::max<size_t>(converted.size(), source.index + 1));
        converted[source.index] =
            ConvertBack(source, shape, values->GetValue(static_cast<int>(index)));
    }
    AdjustValue result;
    result.SetValues(std::move(converted));
    return result;
}

// Types with a conversion have a counterpart whatever their values are. Others need a preset in
// both markups and values that are still the defaults, since nothing could convert changed ones.
bool AdjustValueConverter::HasCounterpart(const AutoShape& shape) {
    using qro_drawing::GeometryFactory;
    using qro_drawing::Preset;
    // They have another outline, or move other corners.
    constexpr ShapeValue::ShapeType DIFFERENT[] = {
        ShapeValue::ARC,        ShapeValue::LEFT_UP_ARROW,  ShapeValue::BENT_UP_ARROW,
        ShapeValue::BENT_ARROW, ShapeValue::CIRCULAR_ARROW, ShapeValue::LEFT_CIRCULAR_ARROW,
    };
    const ShapeValue::ShapeType type = shape.GetShapeType();
    if (std::ranges::find(DIFFERENT, type) != std::end(DIFFERENT))
        return false;
    if (FindRow(type) || FindCurvedArrow(type) || type == ShapeValue::ROUND_RECT ||
        type == ShapeValue::SMILEY_FACE)
        return true;
    // The preset in the shape's own markup holds the defaults to compare with; in the other one it
    // only has to exist.
    const Preset* own = GeometryFactory::FindPreset(type, shape.IsVML());
    if (!own || !GeometryFactory::FindPreset(type, !shape.IsVML()))
        return false;
    const AdjustValue* values = shape.GetAdjustValue();
    const auto count = static_cast<size_t>(own->adjustValues.count);
    // Only the first count entries of the preset are defaults in use. The lengths are compared
    // too, so a shape with fewer or more values has no counterpart.
    return !values || std::ranges::equal(values->GetValues(),
                                         std::span(own->adjustValues.values).first(count));
}

}  // namespace qro_drawing_filter

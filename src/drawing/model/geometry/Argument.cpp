/*
 * Works out the numbers that a shape's geometry is built from. Create turns a type number into an
 * argument object, whose GetResult later reads the context it is given: a constant needs nothing
 * from it, formula and adjust indexes look a number up in it, and measures end in GetMeasure.
 * There the types that need no rectangle are answered first, the rest from the coordinate space or
 * the frame. What the context lacks counts as 0.
 */
#include "drawing/model/geometry/Argument.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/environment/Environment.h"
#include "common/shapes/FillFormat.h"
#include "common/shapes/LineFormat.h"
#include "drawing/model/geometry/AdjustValue.h"
#include "drawing/model/geometry/CoordinateSpace.h"
#include "drawing/model/geometry/GeometryContext.h"

namespace qro_drawing {

namespace {

constexpr float TWIPS_PER_INCH = 1440;
constexpr float POINTS_PER_INCH = 72;
constexpr float EMU_PER_TWIP = 635;

float GetScreenResolution() {
    return qro_base::Environment::GetInstance()->GetScreenResolution();
}

bool IsLineDrawn(const GeometryContext& context) {
    return context.lineFormat && context.lineFormat->GetFillFormat().GetFilled();
}

// Turns points into whole pixels: a line of 1.5 points at 96 dots per inch is 1.5 * 96 / 72 = 2
// pixels.
float GetPixelLineWidth(const GeometryContext& context) {
    if (!context.lineFormat)
        return 0;
    return std::round(context.lineFormat->GetWidth() * (GetScreenResolution() / POINTS_PER_INCH));
}

// Gets from a type known only at run time to a template that needs it at compile time: the table
// has one maker for each type from WIDTH on, and the type picks its place. WIDTH_DIV3 is 7, so it
// takes entry 7 - 4 = 3. The index is not checked here; CreateMeasure does that.
template <int... OFFSETS>
Argument* NewMeasure(Argument::Type type, std::integer_sequence<int, OFFSETS...>) {
    using Maker = Argument* (*)();
    static constexpr Maker MAKERS[] = {[]() -> Argument* {
        return new Measure<static_cast<Argument::Type>(Argument::WIDTH + OFFSETS)>;
    }...};
    return MAKERS[type - Argument::WIDTH]();
}

}  // namespace

const qro_graphics::Rect* Argument::GetRect(const GeometryContext* context) {
    // The coordinate space goes before the frame, so a path with a space of its own gets its
    // measures in the units of that space.
    if (context->coordinateSpace)
        return &context->coordinateSpace->GetRect();
    return context->frame ? &*context->frame : nullptr;
}

Argument* Argument::Create(int type) {
    switch (type) {
        case VALUE:
            return new Value;
        case FORMULA_INDEX:
            return new FormulaIndex;
        case ADJUST_INDEX:
            return new AdjustIndex;
        // Refused only here; CreateMeasure still makes these for callers that ask by type.
        case SHORTEST_SIDE_DIV16:
        case SHORTEST_SIDE_DIV32:
        case LEFT:
        case TOP:
        case RIGHT:
        case BOTTOM:
            return nullptr;
        default:
            return CreateMeasure(static_cast<Type>(type));
    }
}

Argument* Argument::CreateMeasure(Type type) {
    // Keeps the index into the table of makers within its 54 entries, also for the unknown numbers
    // that Create passes on.
    if (type < WIDTH || type > CIRCLE_MUL7_DIV8)
        return nullptr;
    return NewMeasure(type, std::make_integer_sequence<int, CIRCLE_MUL7_DIV8 - WIDTH + 1>());
}

float Argument::GetMeasure(Type type, const GeometryContext* context, bool horizontal) {
    switch (type) {
        case X_LIMO:
        case Y_LIMO:
            return -1;
        case HAS_STROKE:
        case LINE_DRAWN:
            // True becomes 1 and false 0, numbers that a formula can count with.
            return IsLineDrawn(*context);
        case HAS_FILL:
            return context->fillFormat && context->fillFormat->GetFilled();
        case PIXEL_LINE_WIDTH:
            return GetPixelLineWidth(*context);
        // In 60000ths of a degree, even for VML.
        case CIRCLE_DIV2:
            // 180 degrees: 180 * 60000 = 10800000.
            return 10800000;
        case CIRCLE_DIV4:
            return 5400000;
        case CIRCLE_DIV8:
            return 2700000;
        case CIRCLE_MUL3_DIV4:
            return 16200000;
        case CIRCLE_MUL3_DIV8:
            return 8100000;
        case CIRCLE_MUL5_DIV8:
            return 13500000;
        case CIRCLE_MUL7_DIV8:
            return 18900000;
        default:
            break;
    }

    const qro_graphics::Rect* const rect = GetRect(context);
    if (!rect)
        return 0;
    // The names bind by position, so they rely on Rect declaring x, y, width and height in this
    // order.
    const auto [x, y, width, height] = *rect;
    const float shortestSide = std::min(width, height);
    switch (type) {
        case WIDTH:
        case RIGHT:
            return width;
        case HEIGHT:
        case BOTTOM:
            return height;
        case WIDTH_DIV2:
            return width / 2;
        case WIDTH_DIV3:
            return width / 3;
        case WIDTH_DIV4:
            return width / 4;
        case WIDTH_DIV5:
            return width / 5;
        case WIDTH_DIV6:
            return width / 6;
        case WIDTH_DIV8:
            return width / 8;
        case WIDTH_DIV10:
            return width / 10;
        case WIDTH_DIV12:
            return width / 12;
        case WIDTH_DIV32:
            return width / 32;
        case HEIGHT_DIV2:
            return height / 2;
        case HEIGHT_DIV3:
            return height / 3;
        case HEIGHT_DIV4:
            return height / 4;
        case HEIGHT_DIV5:
            return height / 5;
        case HEIGHT_DIV6:
            return height / 6;
        case HEIGHT_DIV8:
            return height / 8;
        case HEIGHT_DIV10:
            return height / 10;
        case LONGEST_SIDE:
            return std::max(width, height);
        case SHORTEST_SIDE:
            return shortestSide;
        case SHORTEST_SIDE_DIV2:
            return shortestSide / 2;
        case SHORTEST_SIDE_DIV4:
            return shortestSide / 4;
        case SHORTEST_SIDE_DIV6:
            return shortestSide / 6;
        case SHORTEST_SIDE_DIV8:
            return shortestSide / 8;
        case SHORTEST_SIDE_DIV16:
            return shortestSide / 16;
        case SHORTEST_SIDE_DIV32:
            return shortestSide / 32;
        case TOP_LEFT:
            // One type serves both axes, so the axis that the caller wants picks the coordinate.
            return horizontal ? x : y;
        case BOTTOM_RIGHT:
            return horizontal ? x + width : y + height;
        case CENTER:
            return (horizontal ? x + width : y + height) / 2;
        case X_CENTER:
            return x + width / 2;
        case Y_CENTER:
            return y + height / 2;
        case PIXEL_WIDTH:
            // The width is taken as twips: 1440 of them at 96 dots per inch give 96 pixels.
            return width * GetScreenResolution() / TWIPS_PER_INCH;
        case PIXEL_HEIGHT:
            return height * GetScreenResolution() / TWIPS_PER_INCH;
        case EMU_WIDTH:
            // 1440 twips, one inch, give 1440 * 635 = 914400 EMU.
            return width * EMU_PER_TWIP;
        case EMU_HEIGHT:
            return height * EMU_PER_TWIP;
        case EMU_WIDTH_DIV2:
            return width * EMU_PER_TWIP / 2;
        case EMU_HEIGHT_DIV2:
            return height * EMU_PER_TWIP / 2;
        // LEFT and TOP.
        default:
            return 0;
    }
}

float Value::GetResult(const GeometryContext*, bool) const {
    // A float holds every whole number only up to 16777216; 16777217 already becomes 16777216.
    return static_cast<float>(value_);
}

float FormulaIndex::GetResult(const GeometryContext* context, bool horizontal) const {
    // This may come back here, as the formula's own arguments can be formula indexes too; the
    // context limits the depth.
    return context->GetFormulaResult(index_, horizontal);
}

float AdjustIndex::GetResult(const GeometryContext* context, bool) const {
    return context->adjustValue ? static_cast<float>(context->adjustValue->GetValue(index_)) : 0;
}

}  // namespace qro_drawing

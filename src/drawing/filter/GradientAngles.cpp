/*
 * Gradient angles, stops and focus rectangles are converted between a form with an angle and a
 * focus and one with a direction, sorted stops and insets. Angles go both ways, and a focus can
 * turn the direction round by half a circle.
 */
#include "drawing/filter/GradientAngles.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"

namespace qro_drawing_filter {

using qro_common::Color;
using qro_common::GradientStop;
using qro_graphics::Insets;

namespace {

constexpr int CIRCLE = 360;
// The direction that these gradients have at an angle of 0.
constexpr int FOCUS_START = 270;

// The remainder of a negative number is negative, so a circle is added: -90 gives 270.
int Normalize(int degrees) {
    return (degrees % CIRCLE + CIRCLE) % CIRCLE;
}

}  // namespace

FocusedAngle FindFocusedAngle(int angle) {
    struct Row {
        int degrees;
        FocusedAngle focused;
    };
    static constexpr Row ROWS[] = {
        {0, {-90, 100}}, {45, {-135, 100}}, {90, {0, 100}}, {135, {-45}},
        {180, {-90}},    {225, {-135}},     {270, {0}},     {315, {-45, 100}},
    };
    constexpr int PARTS_PER_DEGREE = 60000;
    // Fractions of a degree are dropped before the search, so 2700000 finds the row of 45. Angles
    // without a row are mirrored instead: 30 gives 240.
    const int degrees = angle / PARTS_PER_DEGREE;
    const auto* row = std::ranges::find(ROWS, degrees, &Row::degrees);
    return row == std::end(ROWS) ? FocusedAngle{Normalize(FOCUS_START - degrees)} : row->focused;
}

int ConvertAngleFromFillFocus(int degrees, float focus) {
    // A negative angle starts from the other end, and so does a focus.
    const bool isTurned = (degrees < 0) != (focus != 0);
    // -45 without a focus gives 270 + 45 + 180, which is 135, as in the table above. The remainder
    // is taken first so that the subtraction can't overflow.
    return Normalize(FOCUS_START - degrees % CIRCLE + (isTurned ? CIRCLE / 2 : 0));
}

// At a focus between the ends the gradient runs forth and back.
std::vector<GradientStop> MakeStops(const Color& first, const Color& second, int degrees,
                                    float focus) {
    constexpr float MIDDLE = 0.5f;
    // Any other focus leaves the two ends as they are.
    if (std::abs(focus) != MIDDLE)
        return {{first, 0}, {second, 1}};
    if ((focus > 0) == (degrees != 0))
        return {{second, 0}, {first, MIDDLE}, {second, 1}};
    return {{first, 0}, {second, MIDDLE}, {first, 1}};
}

Insets ConvertFocusRect(const Insets& rect) {
    constexpr float CENTRE = 0.5f;
    constexpr auto ALL = static_cast<float>(WHOLE);
    // The centre has to be tested first, because truncating would make 0 of each half.
    if (rect == Insets(CENTRE, CENTRE, CENTRE, CENTRE))
        return {ALL / 2, ALL / 2, ALL / 2, ALL / 2};
    const auto near = [](float edge) { return std::trunc(edge) * ALL; };
    // Far edges are places, but insets count from the far side, so 1 becomes 0 and 0 becomes the
    // whole. The flip does this for 0 and 1 only.
    const auto far = [](float edge) {
        return static_cast<float>(qro_base::SaturateToInt(edge) ^ 1) * ALL;
    };
    return {near(rect.top), near(rect.left), far(rect.bottom), far(rect.right)};
}

}  // namespace qro_drawing_filter

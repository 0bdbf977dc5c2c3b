/*
 * Shaders for the fills of shapes are built here from stops and a rectangle. Both gradient entry
 * points first have GetStops resolve the colours and sort them, and give up with null when none
 * are left. The fill for a rectangle then chooses by gradient type between a line across the
 * rectangle and circles around a corner or the centre, whose size follows from the rectangle so
 * that the last colour just reaches its farthest corners. Patterns need no stops: a tile of the
 * pattern manager is repeated instead. Nothing is kept between calls.
 */
#include "drawing/ctrl/render/ShaderFactory.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

#include "base/MathUtil.h"
#include "common/colors/Color.h"
#include "common/graphics/BitmapShader.h"
#include "common/renderer/PatternImageManager.h"
#include "common/shapes/GradientFill.h"

namespace qro_drawing_ctrl {

using qro_common::GradientFillValue;
using qro_graphics::AffineTransform;
using qro_graphics::LinearGradient;
using qro_graphics::RadialGradient;

namespace {

// White to black is the range when the colours aren't given.
constexpr unsigned int WHITE = 0xFFFFFFFF;
constexpr unsigned int BLACK = 0xFF000000;

// The two lists run in parallel, a position for each colour, because the shaders take a single
// count for both.
struct Stops {
    std::vector<unsigned int> colors;
    std::vector<float> positions;

    int GetCount() const { return static_cast<int>(colors.size()); }
};

Stops GetStops(const qro_common::GradientFill* gradient, const qro_common::Color* first,
               const qro_common::Color* second, const qro_common::ColorScheme* scheme,
               const qro_common::Color* placeholder) {
    const auto resolve = [&](const qro_common::Color& color) {
        return color.GetARGB(scheme, placeholder).ToArgb32();
    };
    // Each missing colour is replaced by itself, so a first colour without a second runs from that
    // colour to black.
    if (!gradient)
        return {{first ? resolve(*first) : WHITE, second ? resolve(*second) : BLACK}, {0, 1}};

    // Stops at the same place make a hard edge, in the order in which they are given.
    std::vector<std::pair<float, unsigned int>> stops;
    // A gradient without stops leaves the lists empty, which the callers must check before they
    // use them.
    for (const qro_common::GradientStop& stop : gradient->GetGradientStops())
        stops.emplace_back(stop.GetPosition(), resolve(stop.GetColor()));
    // Only the positions are compared. Comparing whole pairs would order stops at the same place
    // by the value of their colours and turn hard edges round.
    std::stable_sort(stops.begin(), stops.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    Stops result;
    for (const auto& [position, color] : stops) {
        result.positions.push_back(position);
        result.colors.push_back(color);
    }
    // A single colour is everywhere.
    if (stops.size() == 1) {
        // One stop at 0.4 becomes two of the same colour at 0 and 1.
        result.positions = {0, 1};
        result.colors.push_back(result.colors.front());
    }
    return result;
}

}  // namespace

LinearGradient* ShaderFactory::CreateLinearGradientFillShader(
    const Point& start, const Point& end, const GradientFill* gradient, const Color* first,
    const Color* second, const ColorScheme* scheme, const Color* placeholder) {
    const Stops stops = GetStops(gradient, first, second, scheme, placeholder);
    // This happens only for a gradient without stops, since the two plain colours always give two.
    if (stops.colors.empty())
        return nullptr;
    return new LinearGradient(start, end, stops.colors.data(), stops.positions.data(),
                              stops.GetCount(), Shader::MIRROR);
}

qro_graphics::Shader* ShaderFactory::CreateGradientFillShader(
    const Rect& rect, float rotation, const GradientFill* gradient, const Color* first,
    const Color* second, const ColorScheme* scheme, const Color* placeholder) {
    const Stops stops = GetStops(gradient, first, second, scheme, placeholder);
    if (stops.colors.empty())
        return nullptr;
    // Plain colours have no angle of their own: they run from left to right, and the rotation
    // doesn't matter.
    if (!gradient) {
        return CreateFillShadeScale(stops.colors.data(), stops.positions.data(), stops.GetCount(),
                                    rect, 0, false);
    }
    switch (gradient->GetGradientType()) {
        case GradientFillValue::CIRCLE:
        case GradientFillValue::SHAPE: {
            constexpr float WHOLE = 100000;
            const qro_graphics::Insets& sides = gradient->GetFillToRect();
            // A side of 100000 becomes exactly 1, which is what CreateFillShadeCircle compares
            // with to find the corner.
            return CreateFillShadeCircle(
                stops.colors.data(), stops.positions.data(), stops.GetCount(), rect,
                {sides.top / WHOLE, sides.left / WHOLE, sides.bottom / WHOLE, sides.right / WHOLE});
        }
        case GradientFillValue::LINEAR:
            break;
        default:
            return nullptr;
    }

    constexpr int PARTS_PER_DEGREE = 60000;
    // Whole degrees only: 5400000 gives 90, and so does 5430000.
    int angle = gradient->GetAngle() / PARTS_PER_DEGREE;
    // A gradient that stays put while its shape turns has to be turned back: 90 degrees in a shape
    // turned by 30 are drawn at 60.
    if (!gradient->GetRotateWithShape())
        angle = static_cast<int>(
            qro_base::MathUtil::GetNormalizedDegree(static_cast<float>(angle) - rotation));
    return CreateFillShadeScale(stops.colors.data(), stops.positions.data(), stops.GetCount(), rect,
                                angle, gradient->GetScaled());
}

LinearGradient* ShaderFactory::CreateFillShadeScale(const unsigned int* colors,
                                                    const float* positions, int count,
                                                    const Rect& rect, int angle, bool scaled) {
    constexpr int QUARTER = 90;
    const float radians = static_cast<float>(angle) * std::numbers::pi_v<float> / 180;
    Point direction(std::cos(radians), std::sin(radians));
    const float diagonal = std::hypot(rect.width, rect.height);
    // The remainder is 45 or -45 for all four diagonals, negative angles included. An empty
    // rectangle has no diagonal to divide by and keeps the plain direction. At 200 by 100, 45
    // degrees become the direction (0.447, 0.894), which is at right angles to the line between
    // the other two corners; copysign keeps the quadrant.
    if (scaled && diagonal > 0 && std::abs(angle % QUARTER) == QUARTER / 2) {
        // The other two corners get the colour of the middle.
        direction = {std::copysign(rect.height / diagonal, direction.x),
                     std::copysign(rect.width / diagonal, direction.y)};
    }
    // As far as the corners reach along it.
    const float length = std::abs(rect.width * direction.x) + std::abs(rect.height * direction.y);
    const Point centre(rect.x + rect.width / 2, rect.y + rect.height / 2);
    // The line is centred on the rectangle, so opposite corners get the first and the last colour.
    // At 0 degrees and a width of 200 it reaches 100 to either side.
    const Point half = direction * (length / 2);
    return new LinearGradient(centre - half, centre + half, colors, positions, count,
                              Shader::MIRROR);
}

RadialGradient* ShaderFactory::CreateFillShadeCircle(const unsigned int* colors,
                                                     const float* positions, int count,
                                                     const Rect& rect,
                                                     const qro_graphics::Insets& fillTo) {
    const float right = rect.x + rect.width;
    const float bottom = rect.y + rect.height;
    const float diagonal = std::hypot(rect.width, rect.height);
    const auto create = [&](const Point& centre, float radius) {
        return new RadialGradient(centre, radius, colors, positions, count, Shader::MIRROR);
    };
    // Insets of 1 from the top and the left leave only the bottom right corner. From a corner the
    // radius has to be the whole diagonal to reach the opposite one.
    if (fillTo.top == 1 && fillTo.left == 1)
        return create({right, bottom}, diagonal);
    if (fillTo.top == 1 && fillTo.right == 1)
        return create({rect.x, bottom}, diagonal);
    if (fillTo.bottom == 1 && fillTo.right == 1)
        return create({rect.x, rect.y}, diagonal);
    if (fillTo.bottom == 1 && fillTo.left == 1)
        return create({right, rect.y}, diagonal);
    // Everything else goes around the centre, such as 0.5 on all sides, and half the diagonal is
    // enough there.
    return create({rect.x + rect.width / 2, rect.y + rect.height / 2}, diagonal / 2);
}

qro_graphics::BitmapShader* ShaderFactory::CreatePatternFillShader(
    const AffineTransform& transform, qro_common::PatternImageValue::STYLE style,
    unsigned int background, unsigned int foreground) {
    // The tile may be missing, and then there is no shader either.
    const qro_graphics::Bitmap* tile =
        qro_renderer::PatternImageManager::GetInstance().Get(style, background, foreground);
    // Shared, so the shader changes nothing in it.
    return tile ? Shader::CreateBitmapShader(const_cast<qro_graphics::Bitmap*>(tile), transform,
                                             Shader::REPEAT, Shader::REPEAT, true)
                : nullptr;
}

}  // namespace qro_drawing_ctrl

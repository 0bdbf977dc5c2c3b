#pragma once

#include <utility>
#include <vector>

#include "common/graphics/Point.h"
#include "common/renderer/StrokeType.h"

namespace qro_ni {

// The outlines of arrow heads. They start at the tip and reach back in the direction of the angle,
// in degrees. The radius is half the length and half the width of a medium head.
struct ArrowUtil {
    using Head = qro_renderer::StrokeType::ARROW_HEAD;
    using Length = qro_renderer::StrokeType::ARROW_LENGTH;
    using Width = qro_renderer::StrokeType::ARROW_WIDTH;

    // The radius of a head, in line widths.
    static constexpr float s_ArrowSizeExtra = 1.35f;

    static float GetAngleFromPoints(const qro_graphics::Point& a, const qro_graphics::Point& b);

    // Whether the line must also give way beside the head.
    static bool IsUseDrop(Head head);
    // Whether the outline is made of curves, four points for each.
    static bool IsBezierPoints(Head head);

    // Half the length and half the width.
    static std::pair<float, float> GetArrowScaledRadius(float radius, Length length, Width width);
    // How far the head reaches back along the line.
    static float GetArrowValidLength(float radius, Head head, Length length, Width width);

    // Empty when there is nothing to draw.
    static std::vector<qro_graphics::Point> CreateArrowPoints(const qro_graphics::Point& tip,
                                                              float angle, float radius, Head head,
                                                              Length length, Width width);
    // Where the line gives way; empty for most heads.
    static std::vector<qro_graphics::Point> CreateDropPoints(const qro_graphics::Point& tip,
                                                             float angle, float radius, Head head,
                                                             Length length, Width width);
};

}  // namespace qro_ni

/*
 * Computes the points of arrow heads and of the areas where the line gives way to them. Each shape
 * is laid out as if the line ran from the tip along the x axis, with sizes from
 * GetArrowScaledRadius, and is then turned about the tip by the angle.
 */
#include "platform/graphics/ArrowUtil.h"

#include "common/graphics/GraphicsUtil.h"
#include "common/graphics/TransformUtil.h"

namespace qro_ni {

using qro_graphics::GraphicsUtil;
using qro_graphics::Point;
using qro_renderer::StrokeType;

namespace {

// Indexed by the length or the width, from small to large. A radius of 4 becomes 3, 4 or 6.
constexpr float SIZE_FACTORS[] = {0.75f, 1, 1.5f};

// The curves of the ellipse, each with its own start point.
std::vector<Point> CreateOval(const Point& center, float rx, float ry) {
    const std::vector<Point> curves =
        GraphicsUtil::CreateBezierFromArc({center.x - rx, center.y - ry, 2 * rx, 2 * ry}, 0, 0);
    std::vector<Point> points;
    // Neighbouring curves share a point, so the index moves by three while four points are copied:
    // 13 points become 16 for four curves.
    for (size_t i = 0; i + 3 < curves.size(); i += 3)
        points.insert(points.end(), curves.begin() + i, curves.begin() + i + 4);
    return points;
}

std::vector<Point> Turn(std::vector<Point> points, const Point& tip, float angle) {
    qro_graphics::TransformUtil::Rotate(points.data(), points.data(), angle,
                                        static_cast<unsigned int>(points.size()), tip);
    return points;
}

}  // namespace

float ArrowUtil::GetAngleFromPoints(const Point& a, const Point& b) {
    return GraphicsUtil::GetAngleFromPoints(a, b);
}

bool ArrowUtil::IsUseDrop(Head head) {
    return head == StrokeType::STEALTH_ARROW || head == StrokeType::TRIANGLE_ARROW;
}

bool ArrowUtil::IsBezierPoints(Head head) {
    return head == StrokeType::OVAL_ARROW;
}

std::pair<float, float> ArrowUtil::GetArrowScaledRadius(float radius, Length length, Width width) {
    // Put as a negation so that NaN is turned away too.
    if (!(radius > 0))
        return {0, 0};
    // Other values would read outside the factors; such a head gets the plain radius both ways.
    if (length < StrokeType::SHORT_ARROW || length > StrokeType::LONG_ARROW ||
        width < StrokeType::NARROW_ARROW || width > StrokeType::WIDE_ARROW)
        return {radius, radius};
    return {radius * SIZE_FACTORS[length], radius * SIZE_FACTORS[width]};
}

float ArrowUtil::GetArrowValidLength(float radius, Head head, Length length, Width width) {
    const float half = GetArrowScaledRadius(radius, length, width).first;
    // A stealth head is notched at half its length, and the line meets it there. With radius 4 and
    // a long head that is 6, against 12 for the others.
    return head == StrokeType::STEALTH_ARROW ? half : 2 * half;
}

std::vector<Point> ArrowUtil::CreateArrowPoints(const Point& tip, float angle, float radius,
                                                Head head, Length length, Width width) {
    if (!(radius > 0))
        return {};
    const auto [l, w] = GetArrowScaledRadius(radius, length, width);
    const auto [x, y] = tip;
    // The back corners: for the tip (10, 10), radius 4 and medium sizes they are (18, 6) and (18,
    // 14).
    const Point left(x + 2 * l, y - w);
    const Point right(x + 2 * l, y + w);
    switch (head) {
        case StrokeType::OPEN_ARROW:
            // Three points from corner to corner over the tip, left open. The stealth, diamond and
            // triangle outlines repeat their first point to close.
            return Turn({right, tip, left}, tip, angle);
        case StrokeType::STEALTH_ARROW:
            return Turn({tip, left, {x + l, y}, right, tip}, tip, angle);
        case StrokeType::DIAMOND_ARROW:
            // The diamond and the oval are centred on the tip, so half of each lies beyond it.
            return Turn({{x, y - w}, {x + l, y}, {x, y + w}, {x - l, y}, {x, y - w}}, tip, angle);
        case StrokeType::OVAL_ARROW:
            return Turn(CreateOval(tip, l, w), tip, angle);
        case StrokeType::TRIANGLE_ARROW:
            return Turn({tip, left, right, tip}, tip, angle);
        default:
            return {};
    }
}

std::vector<Point> ArrowUtil::CreateDropPoints(const Point& tip, float angle, float radius,
                                               Head head, Length length, Width width) {
    if (!(radius > 0) || !IsUseDrop(head))
        return {};
    const auto [l, w] = GetArrowScaledRadius(radius, length, width);
    const auto [x, y] = tip;
    const bool stealth = head == StrokeType::STEALTH_ARROW;
    // The area is a block with a wedge cut into its back. For the tip (10, 10), radius 4 and
    // medium sizes it starts at x = 8 for both heads; the wedge ends at (12, 10) for stealth and
    // at the tip for a triangle.
    const float front = stealth ? x - l / 2 : x - radius + l / 2;
    const Point notch = stealth ? Point(x + l / 2, y) : tip;
    return Turn({{front, y - w}, {x + 2 * l, y - w}, notch, {x + 2 * l, y + w}, {front, y + w}},
                tip, angle);
}

}  // namespace qro_ni

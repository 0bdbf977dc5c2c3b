/*
 * Holds a pair of floats, zero by default, with arithmetic that returns new points. Equality is
 * exact, without tolerance, so rounding can make nearly identical positions unequal.
 */
#pragma once

namespace qro_graphics {

struct Point {
    float x = 0;
    float y = 0;

    constexpr Point() = default;
    constexpr Point(float x, float y) : x(x), y(y) {}

    friend constexpr bool operator==(const Point&, const Point&) = default;
    friend constexpr Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Point operator*(Point a, float factor) { return {a.x * factor, a.y * factor}; }
};

}  // namespace qro_graphics

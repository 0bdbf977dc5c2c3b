/*
 * Stores a corner and a size, so the opposite corner is (x + width, y + height). Negative sizes
 * are kept as given.
 */
#pragma once

namespace qro_graphics {

struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height)
        : x(x), y(y), width(width), height(height) {}

    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

}  // namespace qro_graphics

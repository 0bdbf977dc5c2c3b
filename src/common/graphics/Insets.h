#pragma once

#include <compare>

namespace qro_graphics {

// One distance for each side of a box.
struct Insets {
    float top = 0;
    float left = 0;
    float bottom = 0;
    float right = 0;

    constexpr Insets() = default;
    constexpr Insets(float top, float left, float bottom, float right)
        : top(top), left(left), bottom(bottom), right(right) {}

    friend constexpr auto operator<=>(const Insets&, const Insets&) = default;
};

}  // namespace qro_graphics

#pragma once

#include "common/graphics/Rect.h"

namespace qro_drawing {

// The rectangle of a shape: in twips, or for the member of a group in the group's child
// coordinate space.
struct ShapeBounds : qro_graphics::Rect {
    using Rect::Rect;
    constexpr ShapeBounds(const qro_graphics::Rect& rect) : Rect(rect) {}

    friend constexpr bool operator==(const ShapeBounds&, const ShapeBounds&) = default;
};

}  // namespace qro_drawing

/*
 * Works out the rectangle for a shape's text from four edge arguments, which are evaluated against
 * the shape's context and then mapped together into its frame.
 */
#include "drawing/model/geometry/TextBoxRect.h"

#include <cmath>

#include "drawing/model/geometry/GeometryContext.h"

namespace qro_drawing {

void TextBoxRect::Set(Argument* left, Argument* top, Argument* right, Argument* bottom) {
    left_.Reset(left);
    top_.Reset(top);
    right_.Reset(right);
    bottom_.Reset(bottom);
}

qro_graphics::Rect TextBoxRect::GetResult(const GeometryContext* context) const {
    if (!GetLeft() || !GetTop() || !GetRight() || !GetBottom())
        return context->frame.value_or(qro_graphics::Rect());
    const float left = GetLeft()->GetResult(context, true);
    const float top = GetTop()->GetResult(context, false);
    const float right = GetRight()->GetResult(context, true);
    const float bottom = GetBottom()->GetResult(context, false);
    // Shapes without a width or a height may divide by it.
    for (const float edge : {left, top, right, bottom}) {
        if (!std::isfinite(edge))
            return context->frame.value_or(qro_graphics::Rect());
    }
    // The corner is mapped as a position and the size as a distance: edges at 10 and 50 hand on a
    // width of 40. If right is less than left, the width handed on is negative, as the edges
    // aren't swapped.
    const qro_graphics::Point origin = context->MapPoint({left, top});
    const qro_graphics::Point size = context->MapOffset({right - left, bottom - top});
    return {origin.x, origin.y, size.x, size.y};
}

}  // namespace qro_drawing

/*
 * Walks a laid-out equation from the outside in and turns it into calls of the three drawing hooks
 * for text, lines and filled outlines. DrawMath stores the zoom that GetRegion then applies at
 * every depth, so the recursion hands down only pixel rectangles. The bounds of a child are
 * relative to its parent, whose pixel place comes along with it. Within one layout the children
 * are drawn first, then its lines, then its signs.
 */
#include "math/ctrl/render/MathRenderer.h"

#include "common/graphics/Path.h"
#include "common/renderer/RenderingUtils.h"
#include "ctrl/layout/TextLayout.h"
#include "math/ctrl/glyphs/MathGlyphs.h"

namespace qro_math_ctrl {

using qro_graphics::Rect;

void MathRenderer::DrawMath(const AbstractMathLayout& equation, const Rect& rect, float zoom) {
    zoom_ = zoom;
    DrawMathItem(equation, rect);
}

void MathRenderer::DrawMathItem(const AbstractMathLayout& layout, const Rect& rect) {
    // Returning here skips the whole subtree, with its lines and signs.
    if (layout.IsHidden() || (layout.IsEmpty() && !showPlaceholders_))
        return;
    for (int index = 0; index < layout.GetChildCount(); ++index) {
        const qro_ctrl::AbstractLayout& child = *layout.GetChild(index);
        const Rect region = GetRegion(child.GetBounds(), rect);
        if (child.GetType() == qro_ctrl::LayoutType::TEXT) {
            DrawText(static_cast<const qro_text_ctrl::TextLayout&>(child), region,
                     layout.GetFontScale());
        } else {
            DrawMathItem(static_cast<const AbstractMathLayout&>(child), region);
        }
    }
    for (const AbstractMathLayout::Line& line : layout.GetLines()) {
        // The line travels as a rectangle made of its start and the differences to its end: from
        // (2, 5) to (10, 5) gives width 8 and height 0, and adding these back yields the second
        // end.
        const Rect span = GetRegion(
            {line.from.x, line.from.y, line.to.x - line.from.x, line.to.y - line.from.y}, rect);
        DrawLine(span.x, span.y, span.x + span.width, span.y + span.height);
    }
    for (const AbstractMathLayout::Sign& sign : layout.GetSigns())
        DrawSign(sign, GetRegion(sign.rect, rect));
}

void MathRenderer::DrawSign(const AbstractMathLayout::Sign& sign, const Rect& rect) {
    using Sign = AbstractMathLayout::Sign;
    // An otherwise empty rectangle of this width goes through the same conversion as the places
    // do, which brings the em to the current zoom.
    const float em = GetRegion({0, 0, sign.em, 0}, {}).width;
    const std::unique_ptr<qro_graphics::Path> path =
        sign.fit == Sign::RADICAL ? MathGlyphs::CreateRadicalPath(em, rect.width, rect.height)
                                  : MathGlyphs::CreatePath(sign.character, rect.width, rect.height);
    if (path)
        DrawPath(*path, rect);
}

Rect MathRenderer::GetRegion(const Rect& inner, const Rect& layout) const {
    Rect region;
    qro_renderer::RenderingUtils::CalcPixelScreenRegion(inner, layout.x, layout.y, zoom_, region);
    return region;
}

}  // namespace qro_math_ctrl

/*
 * Paints a path with a gradient. Draw uses one shader for the whole path, except for RECT
 * gradients, which DrawRect puts together from four triangles that meet in a focus, each with a
 * linear gradient of its own. Both start from the attribute of the canvas, so the caller decides
 * beforehand whether the path is filled or stroked.
 */
#include "drawing/ctrl/render/GradientDrawing.h"

#include <memory>

#include "common/colors/Color.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "common/graphics/TransformUtil.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/shapes/GradientFill.h"
#include "drawing/ctrl/render/ShaderFactory.h"

namespace qro_drawing_ctrl {

using qro_graphics::Path;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_renderer::Canvas;
using qro_renderer::CanvasAttributeGuard;
using qro_renderer::CanvasStateGuard;

namespace {

// Insets are 1000ths of a percent.
Rect Inset(const Rect& rect, const qro_graphics::Insets& insets) {
    constexpr float WHOLE = 100000;
    // With a width of 200, insets of 25000 at the left and right take away 50 each and leave 100.
    // Two of 50000 leave a width of 0, and negative ones make the rectangle larger.
    const float left = rect.width * insets.left / WHOLE;
    const float top = rect.height * insets.top / WHOLE;
    return {rect.x + left, rect.y + top, rect.width - left - rect.width * insets.right / WHOLE,
            rect.height - top - rect.height * insets.bottom / WHOLE};
}

// The middle of an inner length, moved towards the side of the outer one that it is nearer to.
float FindFocus(float inner, float innerLength, float outer, float outerLength) {
    const float before = inner - outer;
    const float behind = outer + outerLength - inner - innerLength;
    const float middle = inner + innerLength / 2;
    // An outer length of 0 can't be divided by. A centred inner part keeps its middle: 40 to 60 in
    // 0 to 100 has 40 on both sides, so nothing is added.
    return outerLength == 0 ? middle : middle + (before - behind) * innerLength / outerLength;
}

}  // namespace

void GradientDrawing::Draw(Canvas& canvas, const Path& path, const Rect& rect,
                           float rotation) const {
    if (gradient_.GetGradientType() == qro_common::GradientFillValue::RECT) {
        DrawRect(canvas, path, rect, rotation);
        return;
    }
    const std::unique_ptr<qro_graphics::Shader> shader(ShaderFactory::CreateGradientFillShader(
        rect, rotation, &gradient_, &colors_.first, colors_.second, colors_.scheme,
        colors_.placeholder));
    CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetAlpha(255);
    // When no shader can be made, the first colour alone paints the path.
    if (shader)
        attribute.Get().SetShader(shader.get());
    else
        attribute.Get().SetColor(
            colors_.first.GetARGB(colors_.scheme, colors_.placeholder).ToArgb32());
    attribute.Apply();
    canvas.DrawPath(&path);
}

void GradientDrawing::DrawRect(Canvas& canvas, const Path& path, const Rect& rect,
                               float rotation) const {
    const Rect inner = Inset(rect, gradient_.GetFillToRect());
    const Rect outer = Inset(rect, gradient_.GetTileRect());
    const Point focus(FindFocus(inner.x, inner.width, outer.x, outer.width),
                      FindFocus(inner.y, inner.height, outer.y, outer.height));
    const Point leftTop(rect.x, rect.y);
    const Point rightTop(rect.x + rect.width, rect.y);
    const Point leftBottom(rect.x, rect.y + rect.height);
    const Point rightBottom(rect.x + rect.width, rect.y + rect.height);
    // Two corners, and where the colours end.
    const Point sectors[][3] = {
        {leftTop, rightTop, {focus.x, outer.y}},
        {leftTop, leftBottom, {outer.x, focus.y}},
        {leftBottom, rightBottom, {focus.x, outer.y + outer.height}},
        {rightBottom, rightTop, {outer.x + outer.width, focus.y}},
    };
    // Each side of rect forms a triangle with the focus. For 200 by 100 and a focus at (100, 50),
    // the first has the corners (0, 0), (100, 50) and (200, 0), and its colours run vertically
    // from the focus to the top of outer.
    for (const auto& [first, second, end] : sectors) {
        // The first three points are the triangle, the second and fourth the ends of its colours.
        // One array lets them be turned together.
        Point points[] = {first, focus, second, end};
        if (!gradient_.GetRotateWithShape()) {
            // Turned around the middle of rect, against the rotation of the shape, so that the
            // gradient stays upright.
            qro_graphics::TransformUtil::Rotate(points, points, -rotation, 4,
                                                rect.x + rect.width / 2, rect.y + rect.height / 2);
        }
        const std::unique_ptr<qro_graphics::Shader> shader(
            ShaderFactory::CreateLinearGradientFillShader(points[1], points[3], &gradient_, nullptr,
                                                          nullptr, colors_.scheme,
                                                          colors_.placeholder));
        if (!shader)
            return;
        const std::unique_ptr<qro_graphics::Path> sector(
            qro_graphics::PathFactory::instance->Create());
        sector->MoveTo(points[0].x, points[0].y);
        sector->LineTo(points[1].x, points[1].y);
        sector->LineTo(points[2].x, points[2].y);
        sector->Close();
        // The sectors would show a seam between them.
        CanvasAttributeGuard attribute(canvas);
        attribute.Get().SetAntiAlias(false);
        attribute.Get().SetAlpha(255);
        attribute.Get().SetShader(shader.get());
        attribute.Apply();
        // The clip must end with each sector. Otherwise the next one would be cut down to what
        // both share, which is hardly more than an edge.
        const CanvasStateGuard state(canvas);
        canvas.ClipPath(*sector, qro_graphics::Region::INTERSECT);
        canvas.DrawPath(&path);
    }
}

}  // namespace qro_drawing_ctrl

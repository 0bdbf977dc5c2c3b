/*
 * Fills shapes and strokes their outlines with a solid colour, a pattern, a picture or a gradient.
 * DrawFill and DrawStroke differ in the path, the paint style, the theme colour that replaces the
 * placeholder and the rectangle for gradients. They gather these in an Area and hand it to Paint,
 * which scales the canvas from twips to pixels and picks the painter by the type of the fill. The
 * painters build on the attribute that the canvas has by then, so it must be applied before Paint
 * is called.
 */
#include "drawing/ctrl/render/FillDrawing.h"

#include <cmath>
#include <memory>

#include "base/MathUtil.h"
#include "common/graphics/BitmapShader.h"
#include "common/graphics/Path.h"
#include "common/graphics/TransformUtil.h"
#include "common/renderer/CanvasAttributeGuard.h"
#include "common/renderer/CanvasStateGuard.h"
#include "common/renderer/Stroke.h"
#include "drawing/ctrl/format/ShapeFormatResolvers.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/render/GradientDrawing.h"
#include "drawing/ctrl/render/PictureFillDrawing.h"
#include "drawing/ctrl/render/ShaderFactory.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_ctrl {

using qro_common::FillFormat;
using qro_common::GradientFill;
using qro_common::LineValue;
using qro_graphics::Rect;
using qro_renderer::ArrowStyle;
using qro_renderer::Attribute;
using qro_renderer::Canvas;
using qro_renderer::CanvasAttributeGuard;
using qro_renderer::CanvasStateGuard;
using qro_renderer::StrokeType;

namespace {

// Whatever isn't one of the two named styles, an unknown value too, becomes a round cap.
StrokeType::CAP ConvertCap(int cap) {
    switch (cap) {
        case LineValue::CAP_SQ:
            return StrokeType::SQUARE_CAP;
        case LineValue::CAP_FLAT:
            return StrokeType::BUTT_CAP;
        default:
            return StrokeType::ROUND_CAP;
    }
}

StrokeType::JOIN ConvertJoin(int join) {
    switch (join) {
        case LineValue::JOIN_MITER:
            return StrokeType::MITER_JOIN;
        case LineValue::JOIN_ROUND:
            return StrokeType::ROUND_JOIN;
        default:
            return StrokeType::BEVEL_JOIN;
    }
}

// The styles of both lists follow each other in the same order.
StrokeType::TYPE ConvertDash(int dash) {
    // Dash 1 becomes SHAPE_SYS_DASH and the next ones follow, up to SHAPE_LONG_DASH_DOT_DOT. Zero,
    // negative and larger values become CUSTOM, so that the cast can't leave that range.
    constexpr int OFFSET = StrokeType::SHAPE_SYS_DASH - 1;
    const bool isDashed = dash > 0 && dash + OFFSET <= StrokeType::SHAPE_LONG_DASH_DOT_DOT;
    return isDashed ? static_cast<StrokeType::TYPE>(dash + OFFSET) : StrokeType::CUSTOM;
}

StrokeType::COMPOUNDSTYLE ConvertCompound(int compound) {
    // The target list starts one later: 0 becomes the enumerator of value 1, and the last valid
    // input is TRIPLE_LINE - 1. Anything else is drawn as a single line.
    const bool isKnown = compound >= 0 && compound < StrokeType::TRIPLE_LINE;
    return isKnown ? static_cast<StrokeType::COMPOUNDSTYLE>(compound + 1) : StrokeType::SINGLE_LINE;
}

// Each of the three values is checked on its own before its cast. A head out of range means no
// arrow, while a bad length or width only falls back to medium.
ArrowStyle ConvertArrow(int head, int length, int width) {
    ArrowStyle arrow;
    const bool hasHead = head > StrokeType::NO_ARROW && head <= StrokeType::TRIANGLE_ARROW;
    const auto isSize = [](int size) { return size >= 0 && size <= StrokeType::LONG_ARROW; };
    arrow.head = hasHead ? static_cast<StrokeType::ARROW_HEAD>(head) : StrokeType::NO_ARROW;
    arrow.length = isSize(length) ? static_cast<StrokeType::ARROW_LENGTH>(length)
                                  : StrokeType::MEDIUM_LENGTH_ARROW;
    arrow.width = isSize(width) ? static_cast<StrokeType::ARROW_WIDTH>(width)
                                : StrokeType::MEDIUM_WIDTH_ARROW;
    return arrow;
}

qro_renderer::Stroke CreateStroke(const LineFormatResolver& line, bool bevelled) {
    qro_renderer::Stroke stroke;
    stroke.SetWidth(line.GetWidth());
    stroke.SetCap(ConvertCap(line.GetCapStyle()));
    stroke.SetStartArrow(ConvertArrow(line.GetStartArrowHead(), line.GetStartArrowLength(),
                                      line.GetStartArrowWidth()));
    stroke.SetEndArrow(
        ConvertArrow(line.GetEndArrowHead(), line.GetEndArrowLength(), line.GetEndArrowWidth()));
    // The dashes, compound style and join of the format are left out for bevelled lines. Width,
    // cap and arrows, set above, still count.
    if (bevelled) {
        stroke.SetType(StrokeType::CUSTOM);
        stroke.SetJoin(StrokeType::MITER_JOIN);
        return stroke;
    }
    stroke.SetType(ConvertDash(line.GetDashStyle()));
    stroke.SetCompoundStyle(ConvertCompound(line.GetCompoundStyle()));
    stroke.SetJoin(ConvertJoin(line.GetJoinStyle()));
    return stroke;
}

// Grows to all sides, away from the first corner also when a size is negative.
Rect Grow(const Rect& rect, float distance) {
    // The sign follows the size, so that the rectangle grows in either direction. With a distance
    // of 5, x 100 and width -100 become 105 and -110: it reached from 100 to 0, and now reaches
    // from 105 to -5.
    const float x = rect.width < 0 ? -distance : distance;
    const float y = rect.height < 0 ? -distance : distance;
    return {rect.x - x, rect.y - y, rect.width + 2 * x, rect.height + 2 * y};
}

}  // namespace

void FillDrawing::DrawFill(Canvas& canvas, const AutoShapeLayout& layout,
                           const FillFormatResolver& fill) const {
    if (!layout.GetFillPath())
        return;
    CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetPaintStyle(Attribute::FILL);
    attribute.Get().SetStroke(nullptr);
    attribute.Apply();
    const qro_drawing::ShapeStyle* style = layout.GetShape().GetShapeStyle();
    Paint(canvas,
          {layout,
           *layout.GetFillPath(),
           style ? &style->GetFillReferenceColor() : nullptr,
           {0, 0, layout.GetWidth(), layout.GetHeight()}},
          fill);
}

void FillDrawing::DrawStroke(Canvas& canvas, const AutoShapeLayout& layout,
                             const LineFormatResolver& line, bool bevelled) const {
    if (!layout.GetStrokePath())
        return;
    // The attribute gets a pointer to this stroke, so it is declared before the guard and
    // destroyed after it.
    qro_renderer::Stroke stroke = CreateStroke(line, bevelled);
    CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetPaintStyle(Attribute::STROKE);
    attribute.Get().SetStroke(&stroke);
    attribute.Apply();
    const qro_drawing::ShapeStyle* style = layout.GetShape().GetShapeStyle();
    // A line lies half outside of its path. A width of 20 on a frame 100 wide gives gradients a
    // rectangle from -10 to 110, which covers the outer half too.
    Paint(canvas,
          {layout, *layout.GetStrokePath(), style ? &style->GetLineReferenceColor() : nullptr,
           Grow({0, 0, layout.GetWidth(), layout.GetHeight()}, stroke.GetWidth() / 2)},
          *line.GetFillFormatResolver());
}

void FillDrawing::Paint(Canvas& canvas, const Area& area, const FillFormatResolver& fill) const {
    const CanvasStateGuard state(canvas);
    const float scale = surface_.GetPixelsPerTwip();
    // Paths, line widths and rectangles are all in twips, so this one scale serves them together.
    canvas.Scale(scale, scale);
    switch (fill.GetFillType()) {
        case FillFormat::SOLID:
            DrawSolidFill(canvas, area, surface_.Resolve(fill.GetColor(), area.placeholder));
            break;
        case FillFormat::PATTERN:
            DrawPatternFill(canvas, area, fill);
            break;
        case FillFormat::PICTURE:
            if (fill.GetImageFill())
                pictures_.Draw(canvas, area.layout, area.path, *fill.GetImageFill());
            break;
        case FillFormat::GRADIENT:
            DrawGradientFill(canvas, area, fill);
            break;
        // A fill of any other type paints nothing.
        default:
            break;
    }
}

void FillDrawing::DrawSolidFill(Canvas& canvas, const Area& area, unsigned int argb) const {
    CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetColor(argb);
    attribute.Apply();
    canvas.DrawPath(&area.path);
}

void FillDrawing::DrawPatternFill(Canvas& canvas, const Area& area,
                                  const FillFormatResolver& fill) const {
    const qro_common::PatternFill* pattern = fill.GetPatternFill();
    if (!pattern || pattern->GetStyle() == qro_common::PatternImageValue::NONE)
        return;
    // Tiles have the same size at any zoom.
    float matrix[9];
    // Paint has scaled the canvas by now, so the matrix contains that scale as well.
    for (unsigned int index = 0; index < std::size(matrix); ++index)
        matrix[index] = canvas.GetTrasnformIndex(index);
    qro_graphics::AffineTransform toPixels;
    qro_graphics::TransformUtil::MakeDeterminantMtx(
        qro_graphics::AffineTransform(matrix, static_cast<int>(std::size(matrix))), toPixels);
    const std::unique_ptr<qro_graphics::Shader> shader(ShaderFactory::CreatePatternFillShader(
        toPixels, pattern->GetStyle(), surface_.Resolve(pattern->GetBackColor(), area.placeholder),
        surface_.Resolve(pattern->GetForeColor(), area.placeholder)));
    // Without a shader the shape still gets the plain colour of the fill.
    if (!shader) {
        DrawSolidFill(canvas, area, surface_.Resolve(fill.GetColor(), area.placeholder));
        return;
    }
    CanvasAttributeGuard attribute(canvas);
    attribute.Get().SetAlpha(255);
    attribute.Get().SetShader(shader.get());
    attribute.Apply();
    canvas.DrawPath(&area.path);
}

void FillDrawing::DrawGradientFill(Canvas& canvas, const Area& area,
                                   const FillFormatResolver& fill) const {
    const GradientFill* gradient = fill.GetGradientFill();
    const ShapePropertyLayouts* places = area.layout.GetPropertyLayouts();
    // Without the layouts there is no rotation to go by, and nothing is painted.
    if (!gradient || !places)
        return;
    const float rotation = qro_base::MathUtil::GetNormalizedDegree(places->transform.info.rotation);
    Rect rect = area.rect;
    // A gradient that doesn't turn with its shape runs through the turned rectangle. Only the copy
    // is changed, so the area keeps its own.
    if (rotation != 0 && !gradient->GetRotateWithShape())
        qro_graphics::TransformUtil::Rotate(rect, rotation);
    GradientDrawing(*gradient,
                    {fill.GetColor(), &fill.GetSecondColor(), surface_.colors, area.placeholder})
        .Draw(canvas, area.path, rect, rotation);
}

}  // namespace qro_drawing_ctrl

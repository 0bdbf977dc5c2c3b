/*
 * Draws lines, waves, figures and arrow heads with the stroke, colours and pattern of the current
 * attribute. Straight lines go right to the library, while wavy ones are laid out from ready-made
 * tiles along a turned axis. A path is filled with a pattern, drawn plainly or, when its stroke
 * has arrows, drawn after its heads. That order matters, because the heads cut their areas out of
 * the clip before the line is drawn. The paint is shared by these methods, so changes to it have
 * to end with the call that made them.
 */
#include "platform/graphics/SkiaCanvas.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "base/Saturate.h"
#include "common/graphics/GraphicsUtil.h"
#include "common/renderer/LineImageManager.h"
#include "common/renderer/PatternImageManager.h"
#include "common/renderer/Stroke.h"
#include "platform/graphics/ArrowUtil.h"
#include "platform/graphics/SkiaBitmap.h"
#include "platform/graphics/SkiaConvert.h"
#include "platform/graphics/SkiaPaintGuard.h"
#include "platform/graphics/SkiaPath.h"

namespace qro_ni {

using qro_common::PatternImageValue;
using qro_graphics::GraphicsUtil;
using qro_graphics::PathSegment;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_renderer::ArrowStyle;
using qro_renderer::Stroke;
using qro_renderer::StrokeType;

namespace {

constexpr float HEAVY_LINE_FACTOR = 1.5f;
constexpr float SMALLEST_ARROW_WIDTH = 40;

// A path as it looks from one of its ends.
struct LineEnd {
    std::vector<Point> points;  // from the tip on
    std::vector<Point> curve;   // the four points of a cubic at the tip, if there is one
};

// The library's point list holds control points too, so a curve other than a cubic at the tip is
// judged by its control points.
LineEnd LookFromStart(const SkiaPath& path) {
    LineEnd end;
    const SkPath& figure = path.GetSkPath();
    std::vector<SkPoint> points(static_cast<size_t>(figure.countPoints()));
    figure.getPoints(points.data(), figure.countPoints());
    for (const SkPoint& point : points)
        end.points.push_back(ConvertPoint(point));

    const auto& segments = path.GetSegments();
    // Skips the segments that only place the pen, to reach the first one that draws.
    const auto first = std::find_if(segments.begin(), segments.end(), [](const auto* segment) {
        return segment->type != PathSegment::START && segment->type != PathSegment::MOVE;
    });
    if (first != segments.end() && (*first)->type == PathSegment::CUBIC)
        end.curve = (*first)->points;
    return end;
}

// Reverses the start's points, so that index 0 is the tip in both views, and turns a final cubic
// round in the same way. If the path ends with another kind of segment, `curve` stays empty and
// only the points count.
LineEnd LookFromEnd(const SkiaPath& path, const LineEnd& start) {
    LineEnd end;
    end.points.assign(start.points.rbegin(), start.points.rend());
    const PathSegment* last = path.GetSegment(path.GetSegmentCount() - 1);
    if (last && last->type == PathSegment::CUBIC)
        end.curve.assign(last->points.rbegin(), last->points.rend());
    return end;
}

// The point at about that distance along the curve, or its end.
Point FindPointOnCurve(const std::vector<Point>& p, float distance) {
    constexpr float STEP = 0.02f;
    const auto lengthTo = [&](float t) {
        return GraphicsUtil::GetLengthFormBezier(p[0], p[1], p[2], p[3], t, 10);
    };
    // The first guess takes length to grow evenly with t; steps of 0.02 then correct it until the
    // measured length crosses the distance. For a distance of 30 on a curve 100 long, t starts at
    // 0.3. If the curve has covered 36 by there, t goes down through 0.28 and 0.26 until the
    // length is below 30.
    float t = distance / lengthTo(1);
    // The negated test also catches NaN, which 0 / 0 gives for a curve without length. A distance
    // beyond the curve starts at 1 too and stays there, which yields the end point.
    if (!(t > 0 && t <= 1))
        t = 1;
    if (distance <= lengthTo(t)) {
        while (t > STEP && lengthTo(t) >= distance)
            t -= STEP;
    } else {
        while (t < 1 && lengthTo(t) <= distance)
            t = std::min(t + STEP, 1.0f);
    }
    return GraphicsUtil::GetPointFromBezier(p[0], p[1], p[2], p[3], t);
}

// The point that the arrow head comes from. Nothing when the curve is a single point.
std::optional<Point> FindArrowOrigin(const LineEnd& end, float radius, const ArrowStyle& style) {
    // With a cubic at the tip the origin is taken on the curve itself, so that the head follows
    // the bend and not the control points.
    if (end.curve.size() == 4) {
        const Point& tip = end.curve.front();
        if (std::all_of(end.curve.begin(), end.curve.end(),
                        [&](const Point& point) { return point == tip; }))
            return std::nullopt;
        const float length =
            2 * ArrowUtil::GetArrowScaledRadius(radius, style.length, style.width).first;
        return FindPointOnCurve(end.curve, length);
    }
    const float length =
        ArrowUtil::GetArrowValidLength(radius, style.head, style.length, style.width);
    // Points closer than the arrow's length are passed over, since they would turn the head by a
    // tiny piece of the line. With a length of 10 and points 4, 9 and 15 away, the one at 15 is
    // taken. If none is far enough, the tip's neighbour serves, so at least two points are needed;
    // DrawArrows sees to that.
    const auto origin =
        std::find_if(end.points.begin() + 1, end.points.end(), [&](const Point& point) {
            return GraphicsUtil::GetDistance(end.points.front(), point) > length;
        });
    return origin == end.points.end() ? end.points[1] : *origin;
}

// Needs at least one point, which the callers check. The figure is left open, because an open
// arrow head must not get a closing edge.
SkPath CreatePolygon(const std::vector<Point>& points) {
    SkPath path;
    path.moveTo(points[0].x, points[0].y);
    for (size_t i = 1; i < points.size(); ++i)
        path.lineTo(points[i].x, points[i].y);
    return path;
}

// Points come in groups of four, but only the very first one starts the figure. The first point of
// each later group is skipped, so the group before must end there. Eight points give two joined
// cubics, and a rest of fewer than four is ignored.
SkPath CreateCurves(const std::vector<Point>& p) {
    SkPath path;
    path.moveTo(p[0].x, p[0].y);
    for (size_t i = 0; i + 3 < p.size(); i += 4)
        path.cubicTo(p[i + 1].x, p[i + 1].y, p[i + 2].x, p[i + 2].y, p[i + 3].x, p[i + 3].y);
    return path;
}

}  // namespace

void SkiaCanvas::DrawLine(float x1, float y1, float x2, float y2) {
    const Stroke* stroke = Current().GetStroke();
    const StrokeType::TYPE type = stroke ? stroke->GetType() : StrokeType::NO_LINE;
    // This and the tests below depend on the numeric order of the stroke types: nothing is drawn
    // up to NO_LINE, and everything from WAVE on is made of tiles.
    if (type <= StrokeType::NO_LINE)
        return;
    if (type >= StrokeType::WAVE) {
        DrawWave(x1, y1, x2, y2);
        return;
    }
    SkPaint& paint = Paint();
    const SkiaPaintGuard guard(paint, SkPaint::kStroke_Style);
    // Heavy lines are half as wide again, so a width of 2 becomes 3. The guard has to come first,
    // or the width would grow with each heavy line.
    if (type >= StrokeType::HEAVY_SOLID && type <= StrokeType::HEAVY_DASH_DOT_DOT)
        paint.setStrokeWidth(HEAVY_LINE_FACTOR * paint.getStrokeWidth());
    canvas_->drawLine(x1, y1, x2, y2, paint);
}

void SkiaCanvas::DrawWave(float x1, float y1, float x2, float y2) {
    const SkiaAttribute& attribute = Current();
    const Stroke* stroke = attribute.GetStroke();
    if (!stroke || !GetFontManager())
        return;
    const float lineWidth = stroke->GetWidth();
    const qro_graphics::Bitmap* tile = qro_renderer::LineImageManager::GetInstance().Get(
        *GetFontManager(), stroke->GetType(), attribute.GetColor(), attribute.GetSecondColor(),
        lineWidth);
    if (!tile)
        return;

    const SkiaCanvasRestorer restorer(*this);
    float length = 0;
    // From here on the line lies on the x axis from 0 to `length`, so tiles can be placed side by
    // side whatever the line's slope.
    RotateAxis(x1, y1, x2, y2, length);
    const float top = -3 * lineWidth;
    // Cuts the last tile off where the line ends. Vertically there is room to spare: a line width
    // of 2 and a tile height of 6 give a range from -6 to 18.
    ClipRect({0, top, length, 3 * static_cast<float>(tile->GetHeight()) - top},
             qro_graphics::Region::INTERSECT);
    Rect visible;
    if (!GetClipBounds(visible))
        return;
    // Tiles that can't be seen would only cost time.
    const auto tileWidth = static_cast<float>(tile->GetWidth());
    // With tiles 20 wide, a length of 100 and a visible range from 45 to 90, `first` is 2 and
    // `last` is 4, so the tiles at 40, 60 and 80 are drawn. Saturation keeps huge quotients within
    // int.
    const int first = qro_base::SaturateToInt(std::max(visible.x, 0.0f) / tileWidth);
    const int last =
        qro_base::SaturateToInt(std::min(visible.x + visible.width, length) / tileWidth);
    // Thin lines are moved up by one more unit, so widths of 1 and 2 both give -2.
    const float y = lineWidth > 1 ? -lineWidth : -lineWidth - 1;
    for (int i = first; i <= last; ++i)
        DrawBitmap(tile, static_cast<float>(i) * tileWidth, y, LINE_TILE_COLORS);
}

void SkiaCanvas::DrawLineWave(StrokeType::TYPE type, float x, float, float width, float height,
                              float, bool twoWaves) {
    SkPath waves;
    // One cubic makes a full wave, because its control points lie equally far on either side of
    // the middle. The curve reaches only about 0.29 of `reach`: at a height of 8, `middle` is 4
    // and `reach` 12, and the wave swings about 3.5 to each side, just inside the tile. Two waves
    // get a reach of 6 and swing about 1.7 within their own halves.
    const auto addWave = [&](float middle, float reach) {
        const float center = x + width / 2;
        waves.moveTo(x, middle);
        waves.cubicTo(center, middle + reach, center, middle - reach, x + width, middle);
    };
    const float middle = height / 2;
    if (twoWaves) {
        const float quarter = height / 4;
        addWave(middle - quarter, 3 * quarter);
        addWave(middle + quarter, 3 * quarter);
    } else {
        addWave(middle, 3 * middle);
    }
    // Moved by a quarter, so that the tiles join where the wave is steep.
    waves.transform(SkMatrix::Translate(-width / 4, 0));
    // The copy fills the quarter that the shift left empty. With x at 0 and a width of 8, the
    // waves cover -2 to 6 and the copy 6 to 14.
    waves.addPath(waves, SkMatrix::Translate(width, 0));

    SkPaint& paint = Paint();
    paint.setStrokeWidth(type == StrokeType::HEAVY_WAVE ? 2 : 1);
    const SkiaPaintGuard guard(paint, SkPaint::kStroke_Style);
    canvas_->drawPath(waves, paint);
}

bool SkiaCanvas::HasPattern() {
    const int pattern = Current().GetPatternStyle();
    return pattern != PatternImageValue::NONE && pattern != SkiaAttribute::PLAIN_PATTERN;
}

void SkiaCanvas::DrawFigure(const SkPath& figure) {
    if (HasPattern())
        FillPattern(figure);
    else
        canvas_->drawPath(figure, Paint());
}

void SkiaCanvas::FillPattern(const SkPath& figure) {
    const SkiaAttribute& attribute = Current();
    // The cast requires that the pattern manager hands out Skia bitmaps. Without a tile the figure
    // isn't drawn at all.
    const auto* tile =
        static_cast<const SkiaBitmap*>(qro_renderer::PatternImageManager::GetInstance().Get(
            static_cast<PatternImageValue::STYLE>(attribute.GetPatternStyle()),
            attribute.GetSecondColor(), attribute.GetColor()));
    if (!tile)
        return;
    const SkiaRef<SkShader> shader(SkShader::CreateBitmapShader(
        *tile->GetSkBitmap(), SkShader::kRepeat_TileMode, SkShader::kRepeat_TileMode));
    shader->setLocalMatrix(SkMatrix::Scale(GetPatternScale(), GetPatternScale()));
    SkPaint& paint = Paint();
    const SkiaPaintGuard guard(paint, SkPaint::kFill_Style);
    paint.setShader(shader.get());
    canvas_->drawPath(figure, paint);
    // Takes the pattern off the shared paint, since later figures would otherwise show it too.
    paint.setShader(nullptr);
}

void SkiaCanvas::DrawPath(const qro_graphics::Path* path) {
    if (!path || path->IsEmpty() || Current().GetDrawingMode() != SkiaAttribute::AS_PATH)
        return;
    // Only paths made for this canvas may be passed in, as the cast isn't checked.
    const auto& figure = static_cast<const SkiaPath&>(*path);
    const Stroke* stroke = Current().GetStroke();
    const bool hasArrows = stroke && (stroke->GetStartArrow().head != StrokeType::NO_ARROW ||
                                      stroke->GetEndArrow().head != StrokeType::NO_ARROW);
    // A pattern wins over arrows: such a figure is filled and gets no heads.
    if (!hasArrows || HasPattern()) {
        DrawFigure(figure.GetSkPath());
        return;
    }
    // Ends the clipping done by DrawArrows, which would otherwise leave holes in later drawing.
    const SkiaCanvasRestorer restorer(*this);
    if (DrawArrows(figure, *stroke))
        canvas_->drawPath(figure.GetSkPath(), Paint());
}

// Returns whether the line itself should still be drawn. It is false when a wanted arrow sits on a
// cubic that is a single point. A path with fewer than two points has no direction, so it gets no
// heads but is still drawn.
bool SkiaCanvas::DrawArrows(const SkiaPath& path, const Stroke& stroke) {
    const LineEnd start = LookFromStart(path);
    if (start.points.size() < 2)
        return true;
    const float radius = GetArrowRadius();
    const auto drawArrow = [&](const LineEnd& end, const ArrowStyle& style) {
        if (style.head == StrokeType::NO_ARROW)
            return true;
        std::optional<Point> origin = FindArrowOrigin(end, radius, style);
        if (!origin)
            return false;
        Point tip = end.points.front();
        DrawArrowHead(tip.x, tip.y, origin->x, origin->y, &style);
        // The gap is cut after the head is drawn, because it would clip the head as well. It keeps
        // the line, drawn later, out of that area.
        const std::vector<Point> gap =
            ArrowUtil::CreateDropPoints(tip, ArrowUtil::GetAngleFromPoints(tip, *origin), radius,
                                        style.head, style.length, style.width);
        if (!gap.empty())
            canvas_->clipPath(CreatePolygon(gap), SkRegion::kDifference_Op, false);
        return true;
    };
    // The cuts made for the start arrow already apply when the end arrow is drawn, so the order
    // shows where the two overlap.
    return drawArrow(start, stroke.GetStartArrow()) &&
           drawArrow(LookFromEnd(path, start), stroke.GetEndArrow());
}

float SkiaCanvas::GetArrowRadius() {
    const Stroke* stroke = Current().GetStroke();
    const float width = stroke ? stroke->GetWidth() : 0;
    // Lines thinner than 40 get heads as if they were 40 wide: a width of 12 counts as 40, while
    // 60 stays 60.
    return std::max(width, SMALLEST_ARROW_WIDTH) * ArrowUtil::s_ArrowSizeExtra;
}

void SkiaCanvas::DrawArrowHead(float& x1, float& y1, float& x2, float& y2,
                               const ArrowStyle* style) {
    const Point tip(x1, y1);
    const std::vector<Point> points =
        ArrowUtil::CreateArrowPoints(tip, ArrowUtil::GetAngleFromPoints(tip, {x2, y2}),
                                     GetArrowRadius(), style->head, style->length, style->width);
    if (points.empty())
        return;
    SkPath head =
        ArrowUtil::IsBezierPoints(style->head) ? CreateCurves(points) : CreatePolygon(points);
    // Works on a copy, so nothing needs to be put back. The path effect goes, because a dashed
    // line would otherwise get a dashed head.
    SkPaint paint = Paint();
    paint.setPathEffect(nullptr);
    // An open head is only stroked and doesn't cut its own shape out of the clip.
    if (style->head == StrokeType::OPEN_ARROW) {
        paint.setStyle(SkPaint::kStroke_Style);
        paint.setStrokeJoin(SkPaint::kMiter_Join);
        paint.setStrokeCap(SkPaint::kRound_Cap);
        canvas_->drawPath(head, paint);
        return;
    }
    head.close();
    if (style->head == StrokeType::OVAL_ARROW) {
        // A translucent oval is only filled, which makes it smaller by half the stroke width all
        // round.
        const bool opaque = paint.getAlpha() == 255;
        paint.setAntiAlias(true);
        paint.setStyle(opaque ? SkPaint::kStrokeAndFill_Style : SkPaint::kFill_Style);
    } else {
        paint.setAntiAlias(false);
        paint.setStrokeWidth(1);
        paint.setStyle(SkPaint::kFill_Style);
    }
    canvas_->drawPath(head, paint);
    // Closes the head's area to later drawing, so that the line doesn't paint over it and darken a
    // translucent head.
    canvas_->clipPath(head, SkRegion::kDifference_Op, false);
}

}  // namespace qro_ni

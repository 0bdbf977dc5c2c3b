/*
 * Draws paints, paths, glyph outlines and bitmaps through a cairo context, on pixel and on vector
 * surfaces. A drawing passes through stages: clip, source, operator with edge smoothing, path, and
 * at last fill or stroke. The order matters, because setting a clip throws away the current path,
 * and handing over a path may switch off the smoothing chosen before. Between drawings the context
 * keeps the identity matrix, and paths reach it already mapped. The last clip is remembered to
 * save work, the matrix of the source for painting by way of a copy.
 */
#include "platform/standin/skia/SkCairoSink.h"

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkBitmapPlace.h"
#include "platform/standin/skia/SkCairo.h"

namespace {

// On paper the thinnest line is half a point wide, on a screen one pixel.
constexpr double kHairlineOnPaper = 0.5;
constexpr double kHairlineInPixels = 1;
// Wider ones would only cost cairo all memory.
constexpr float kWidestLine = 1e6f;

// Modes without a case of their own are painted as plain OVER, which is also what a paint without
// a mode gets in `useOperator`.
cairo_operator_t operatorFor(SkXfermode::Mode mode) {
    switch (mode) {
        case SkXfermode::kClear_Mode:
            return CAIRO_OPERATOR_CLEAR;
        case SkXfermode::kSrc_Mode:
            return CAIRO_OPERATOR_SOURCE;
        case SkXfermode::kDst_Mode:
            return CAIRO_OPERATOR_DEST;
        case SkXfermode::kDstOver_Mode:
            return CAIRO_OPERATOR_DEST_OVER;
        case SkXfermode::kSrcIn_Mode:
            return CAIRO_OPERATOR_IN;
        case SkXfermode::kDstIn_Mode:
            return CAIRO_OPERATOR_DEST_IN;
        case SkXfermode::kSrcOut_Mode:
            return CAIRO_OPERATOR_OUT;
        case SkXfermode::kDstOut_Mode:
            return CAIRO_OPERATOR_DEST_OUT;
        case SkXfermode::kSrcATop_Mode:
            return CAIRO_OPERATOR_ATOP;
        case SkXfermode::kDstATop_Mode:
            return CAIRO_OPERATOR_DEST_ATOP;
        case SkXfermode::kXor_Mode:
            return CAIRO_OPERATOR_XOR;
        default:
            return CAIRO_OPERATOR_OVER;
    }
}

/// These empty everything around the shape too.
bool reachesBeyondShape(cairo_operator_t op) {
    // The other operators leave the target alone where there is no shape, so cairo can fill or
    // stroke with them directly.
    return op == CAIRO_OPERATOR_IN || op == CAIRO_OPERATOR_OUT || op == CAIRO_OPERATOR_DEST_IN ||
           op == CAIRO_OPERATOR_DEST_ATOP;
}

cairo_line_cap_t toCairo(SkPaint::Cap cap) {
    return cap == SkPaint::kRound_Cap    ? CAIRO_LINE_CAP_ROUND
           : cap == SkPaint::kSquare_Cap ? CAIRO_LINE_CAP_SQUARE
                                         : CAIRO_LINE_CAP_BUTT;
}

cairo_line_join_t toCairo(SkPaint::Join join) {
    return join == SkPaint::kRound_Join   ? CAIRO_LINE_JOIN_ROUND
           : join == SkPaint::kBevel_Join ? CAIRO_LINE_JOIN_BEVEL
                                          : CAIRO_LINE_JOIN_MITER;
}

cairo_fill_rule_t fillRuleOf(const SkPath& path) {
    // The lowest bit marks even-odd. `fillPath` doesn't ask for inverse types, as it turns those
    // into a path with a rule of its own.
    return (path.getFillType() & 1) != 0 ? CAIRO_FILL_RULE_EVEN_ODD : CAIRO_FILL_RULE_WINDING;
}

/// Cuts the path off where its lines have crossed that many rows of the area, and answers how many
/// they cross.
double limitRows(SkPath* path, const SkRect& area, double most) {
    double rows = 0;
    SkPath kept;
    SkPoint last;
    const SkPoint* p = path->points().data();
    // Counts the rows between two points as far as they lie within the area, and one more, so that
    // level lines and lines outside cost something too. With an area from 0 to 100, a line from y
    // = -50 to y = 30 counts 30 + 1 = 31.
    const auto cross = [&](const SkPoint& point) {
        rows += std::abs(std::clamp(point.y, area.top, area.bottom) -
                         std::clamp(last.y, area.top, area.bottom)) +
                1;
        last = point;
    };
    for (const SkPath::Verb verb : path->verbs()) {
        // The test comes before the next verb, so the count can pass the limit by one line or
        // curve, and a path that passes it with its last verb stays whole. The caller's path is
        // replaced only here; otherwise `kept` is thrown away.
        if (rows > most) {
            kept.setFillType(path->getFillType());
            *path = kept;
            break;
        }
        switch (verb) {
            case SkPath::kMove_Verb:
                last = *p++;
                kept.moveTo(last.x, last.y);
                break;
            case SkPath::kLine_Verb:
                cross(p[0]);
                kept.lineTo(p[0].x, p[0].y);
                p += 1;
                break;
            case SkPath::kQuad_Verb:
                // Curves are measured along their control points. That way is never shorter than
                // the curve, so the count errs on the high side.
                std::for_each_n(p, 2, cross);
                kept.quadTo(p[0].x, p[0].y, p[1].x, p[1].y);
                p += 2;
                break;
            case SkPath::kCubic_Verb:
                std::for_each_n(p, 3, cross);
                kept.cubicTo(p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
                p += 3;
                break;
            case SkPath::kClose_Verb:
                kept.close();
                break;
        }
    }
    return rows;
}

// Without hinting, the shapes and widths of glyphs don't snap to whole pixels. `recover` comes
// through here as well, so a replacement context has the same options as the first.
cairo_t* createContext(cairo_surface_t* surface) {
    cairo_t* cairo = cairo_create(surface);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    cairo_set_font_options(cairo, options);
    cairo_font_options_destroy(options);
    return cairo;
}

}  // namespace

// Takes a reference of its own on the surface, because `recover` needs it for a new context after
// the old one is gone. The caller keeps, and must release, the reference it came with.
SkCairoSink::SkCairoSink(cairo_surface_t* surface, Medium medium)
    : surface_(cairo_surface_reference(surface)), cairo_(createContext(surface)), medium_(medium) {
    cairo_matrix_init_identity(&sourceMatrix_);
}

SkCairoSink::~SkCairoSink() {
    cairo_destroy(cairo_);
    cairo_surface_destroy(surface_);
}

void SkCairoSink::recover() {
    if (cairo_status(cairo_) == CAIRO_STATUS_SUCCESS) {
        return;
    }
    cairo_destroy(cairo_);
    cairo_ = createContext(surface_);
    // A new context has no clip, so the remembered one must not count as set; otherwise the next
    // drawing with an equal clip would go unclipped.
    forgetClip();
}

void SkCairoSink::useClip(const SkClip& clip) {
    recover();
    if (clipIsSet_ && clip_ == clip) {
        return;
    }
    // Cairo can only narrow a clip, so a different one has to start again from everything. The
    // matrix and the leftover path are cleared as well, for `applyClip` to find a known state.
    cairo_identity_matrix(cairo_);
    cairo_reset_clip(cairo_);
    cairo_new_path(cairo_);
    applyClip(clip);
    // `paintShape` and `paintShapeOnCopy` read this copy too, so it must match what cairo has
    // whenever a shape is painted.
    clip_ = clip;
    clipIsSet_ = true;
}

void SkCairoSink::useSource(const State& state, const SkPaint& paint, const SkRect& area) {
    const bool swaps = medium_ == Medium::pixels;
    cairo_pattern_t* pattern = nullptr;
    sourceMatrix_ = SkToCairo(SkMatrix());
    SkMatrix inverse;
    // A matrix without an inverse can't place a shader, so such a drawing gets the plain colour
    // below, as does one whose shader yields no pattern.
    if (paint.getShader() && state.matrix.invert(&inverse)) {
        // The shader only has to cover what is both inside the clip and painted. The clip is in
        // device units, hence the way back through the inverse before the two are intersected.
        SkRect visible = inverse.mapRect(state.clip.bounds());
        visible.intersect(area);
        pattern = paint.getShader()->createPattern({.swapsRedBlue = swaps,
                                                    .alpha = paint.getAlpha(),
                                                    .filter = paint.getColorFilter(),
                                                    .smooth = paint.getFilterLevel() != 0,
                                                    .area = visible,
                                                    .scale = state.matrix.meanScale()});
        sourceMatrix_ = SkToCairo(state.matrix);
    }
    if (!pattern) {
        const SkColorFilter* filter = paint.getColorFilter();
        pattern = SkCreateCairoColor(
            filter ? filter->applyToColor(paint.getColor()) : paint.getColor(), swaps);
    }
    // Cairo ties a pattern to the matrix in force when it becomes the source. The shader is thus
    // fixed in local units, and going back to identity doesn't move it. The context holds its own
    // reference, so ours can go at once.
    cairo_set_matrix(cairo_, &sourceMatrix_);
    cairo_set_source(cairo_, pattern);
    cairo_identity_matrix(cairo_);
    cairo_pattern_destroy(pattern);
}

// Sources may show pixels of others, who free them once they are drawn.
void SkCairoSink::dropSource() {
    cairo_set_source_rgb(cairo_, 0, 0, 0);
}

// Sets the smoothing anew for each drawing. Whoever wants hard edges, as `drawBitmap` and
// `setPath` do, must switch it off after this call.
void SkCairoSink::useOperator(const SkPaint& paint) {
    cairo_operator_t op =
        paint.getXfermode() ? operatorFor(paint.getXfermode()->mode()) : CAIRO_OPERATOR_OVER;
    // PDF has no way to replace what is there; where the paint covers it, that makes no difference.
    if (medium_ == Medium::vectors && op == CAIRO_OPERATOR_SOURCE && paint.getAlpha() == 255) {
        op = CAIRO_OPERATOR_OVER;
    }
    cairo_set_operator(cairo_, op);
    cairo_set_antialias(cairo_,
                        paint.isAntiAlias() ? CAIRO_ANTIALIAS_DEFAULT : CAIRO_ANTIALIAS_NONE);
}

void SkCairoSink::drawPaint(const State& state, const SkPaint& paint) {
    if (state.clip.isEmpty()) {
        return;
    }
    SkMatrix inverse;
    state.matrix.invert(&inverse);
    useClip(state.clip);
    useSource(state, paint, inverse.mapRect(state.clip.bounds()));
    useOperator(paint);
    cairo_paint(cairo_);
    dropSource();
}

void SkCairoSink::drawPath(const State& state, const SkPath& path, const SkPaint& paint) {
    if (state.clip.isEmpty()) {
        return;
    }
    const bool fills = paint.getStyle() != SkPaint::kStroke_Style;
    // A line of no width adds nothing to an area that is filled as well.
    const bool strokes =
        !fills || (paint.getStyle() == SkPaint::kStrokeAndFill_Style && paint.getStrokeWidth() > 0);
    useClip(state.clip);
    SkRect area = path.getBounds();
    // The sides of a stroke reach out by half its width. The shader is told of the full width, in
    // local units like the bounds.
    area.outset(paint.getStrokeWidth(), paint.getStrokeWidth());
    useSource(state, paint, area);
    useOperator(paint);
    // With alpha 128, fill and stroke painted in turn would add up to about 192 where they
    // overlap. Opaque plain colours hide the overlap and can do without the group, and so go the
    // cheaper way.
    if (fills && strokes && (paint.getAlpha() < 255 || paint.getShader()) && !paint.getXfermode()) {
        fillAndStrokeAsOne(state, path, paint);
    } else {
        if (fills) {
            fillPath(state, path);
        }
        if (strokes) {
            strokePath(state, path, paint);
        }
    }
    // A plain colour shows nobody's pixels and may stay until the next drawing replaces it.
    if (paint.getShader()) {
        dropSource();
    }
}

/// Drawn one over the other, the inner half of a translucent stroke would show.
void SkCairoSink::fillAndStrokeAsOne(const State& state, const SkPath& path, const SkPaint& paint) {
    // Black in an alpha-only group records just the coverage, where overlaps of opaque parts don't
    // add up. Popping the group brings back the paint's own source, which then goes through the
    // mask once.
    cairo_push_group_with_content(cairo_, CAIRO_CONTENT_ALPHA);
    cairo_set_source_rgb(cairo_, 0, 0, 0);
    fillPath(state, path);
    strokePath(state, path, paint);
    cairo_pattern_t* mask = cairo_pop_group(cairo_);
    cairo_mask(cairo_, mask);
    cairo_pattern_destroy(mask);
}

void SkCairoSink::setPath(const State& state, const SkPath& path, Shape shape) {
    constexpr int kFewPoints = 2000;
    // Of the rows that lines cross. With smooth edges each of them takes about a microsecond.
    constexpr double kMostSmooth = 2e6;
    constexpr double kMost = 1e7;
    constexpr double kSidesOfStroke = 4;
    const bool toBeFilled = shape == Shape::fill;
    cairo_new_path(cairo_);
    // Set for each path, since `paintShape` decides by it how to deal with a clip that is no
    // rectangle. Vector surfaces never count as having many lines, so their paths are not cut
    // here.
    hasManyLines_ = medium_ == Medium::pixels && path.countPoints() > kFewPoints;
    if (!hasManyLines_) {
        SkAddToCairoPath(cairo_, path, state.matrix, toBeFilled);
        return;
    }
    SkPath mapped = SkMapToReach(path, state.matrix, toBeFilled);
    // A stroke has outlines on both sides of each line, and ends or joins besides, so it gets a
    // quarter of the budget: smooth edges up to 500,000 rows and a cut after 2,500,000, against 2
    // and 10 million for fills.
    const double sides = toBeFilled ? 1 : kSidesOfStroke;
    if (limitRows(&mapped, state.clip.bounds(), kMost / sides) > kMostSmooth / sides) {
        cairo_set_antialias(cairo_, CAIRO_ANTIALIAS_NONE);
    }
    // The path is in device units already; mapping it by the state's matrix again would move it
    // twice.
    SkAddToCairoPath(cairo_, mapped, SkMatrix(), toBeFilled);
}

void SkCairoSink::fillPath(const State& state, const SkPath& path) {
    if (path.isInverseFillType()) {
        SkPath mapped;
        path.transform(state.matrix, &mapped);
        // What lies outside the path has no end, so it is bounded by the clip. Both are in device
        // units by then, which is why the state passed on has an identity matrix. The even-odd
        // rule below holds whatever the rule of the original was.
        setPath({SkMatrix(), state.clip}, SkInvertPath(mapped, state.clip.bounds()), Shape::fill);
        cairo_set_fill_rule(cairo_, CAIRO_FILL_RULE_EVEN_ODD);
    } else {
        setPath(state, path, Shape::fill);
        cairo_set_fill_rule(cairo_, fillRuleOf(path));
    }
    paintShape(Shape::fill);
}

void SkCairoSink::strokePath(const State& state, const SkPath& path, const SkPaint& paint) {
    // Cairo stops working altogether when given a pen matrix without an inverse, and the widths
    // below are divided by its scale. Fills have no pen and don't need this test.
    if (!state.matrix.invert(nullptr)) {
        return;
    }
    SkPath changed;
    const SkPathEffect::Result result =
        paint.getPathEffect()
            ? paint.getPathEffect()->filterPath(path, state.matrix.meanScale(), &changed)
            : SkPathEffect::Result::unchanged;
    // An effect may answer with an area instead of a line. Its outline is then filled, and the
    // pen's width, caps and joins no longer matter.
    if (result == SkPathEffect::Result::fill) {
        fillPath(state, changed);
    } else {
        strokeOutline(state, result == SkPathEffect::Result::stroke ? changed : path, paint);
    }
}

void SkCairoSink::strokeOutline(const State& state, const SkPath& path, const SkPaint& paint) {
    setPath(state, path, Shape::stroke);
    cairo_set_line_cap(cairo_, toCairo(paint.getStrokeCap()));
    cairo_set_line_join(cairo_, toCairo(paint.getStrokeJoin()));
    cairo_set_miter_limit(cairo_, std::max(paint.getStrokeMiter(), 1.0f));
    if (paint.getStrokeWidth() > 0) {
        // Cairo keeps the path in device units, so a matrix set now shapes only the pen: under
        // uneven scaling, lines become thicker in one direction. The cap is divided by the scale
        // to hold in device units, so at scale 2 it is 500,000 local units.
        const cairo_matrix_t pen = SkToCairo(state.matrix);
        cairo_set_matrix(cairo_, &pen);
        cairo_set_line_width(
            cairo_, std::min(paint.getStrokeWidth(), kWidestLine / state.matrix.meanScale()));
    } else {
        // Here the matrix is still identity, so the thinnest line keeps its width however far the
        // drawing is enlarged.
        cairo_set_line_width(cairo_,
                             medium_ == Medium::pixels ? kHairlineInPixels : kHairlineOnPaper);
    }
    paintShape(Shape::stroke);
    cairo_identity_matrix(cairo_);
}

void SkCairoSink::paintShape(Shape shape) {
    if (reachesBeyondShape(cairo_get_operator(cairo_))) {
        // This test comes first, since the mask would be painted with the same operator and empty
        // its surroundings too.
        paintShapeOnCopy(shape);
    } else if (hasManyLines_ && !clip_.isRect()) {
        paintShapeAsMask(shape);
    } else {
        shape == Shape::fill ? cairo_fill(cairo_) : cairo_stroke(cairo_);
    }
}

/// Cairo would cut each line along each side of the clip, and then look for their crossings.
void SkCairoSink::paintShapeAsMask(Shape shape) {
    cairo_push_group_with_content(cairo_, CAIRO_CONTENT_ALPHA);
    // The path isn't part of what a group saves, so the one set before is still there to be drawn
    // without a clip. Popping the group brings back clip, source and operator, and the clip then
    // acts on the finished mask.
    cairo_reset_clip(cairo_);
    cairo_set_source_rgb(cairo_, 0, 0, 0);
    cairo_set_operator(cairo_, CAIRO_OPERATOR_OVER);
    shape == Shape::fill ? cairo_fill(cairo_) : cairo_stroke(cairo_);
    cairo_pattern_t* mask = cairo_pop_group(cairo_);
    cairo_mask(cairo_, mask);
    cairo_pattern_destroy(mask);
}

/// Applies the mode to a copy of everything, then lets only the shape through.
void SkCairoSink::paintShapeOnCopy(Shape shape) {
    cairo_save(cairo_);
    if (medium_ == Medium::vectors) {
        if (shape == Shape::fill) {
            // With the shape as clip, the operator can reach no further than the shape. Restoring
            // takes the shape out again, so the remembered clip stays true. Cairo clips to filled
            // areas only, so strokes are painted with plain OVER.
            cairo_clip(cairo_);
            cairo_paint(cairo_);
        } else {
            cairo_set_operator(cairo_, CAIRO_OPERATOR_OVER);
            cairo_stroke(cairo_);
        }
        cairo_restore(cairo_);
        return;
    }
    const SkIRect box = clip_.bounds().roundOut();
    cairo_surface_t* copy =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, box.width(), box.height());
    // Lets the copy be addressed in the target's coordinates: with a box starting at (10, 20),
    // device pixel (10, 20) lands on the copy's (0, 0).
    cairo_surface_set_device_offset(copy, -box.left, -box.top);
    cairo_t* onCopy = cairo_create(copy);
    cairo_set_operator(onCopy, CAIRO_OPERATOR_SOURCE);
    cairo_set_source_surface(onCopy, cairo_get_group_target(cairo_), 0, 0);
    cairo_paint(onCopy);
    cairo_set_operator(onCopy, cairo_get_operator(cairo_));
    // The source must be tied to the same matrix as on the first context, or shaders and bitmaps
    // would shift. Painting without a shape applies the operator to the whole box, its effect on
    // the surroundings included.
    cairo_set_matrix(onCopy, &sourceMatrix_);
    cairo_set_source(onCopy, cairo_get_source(cairo_));
    cairo_paint(onCopy);
    cairo_destroy(onCopy);

    cairo_matrix_t pen;
    cairo_get_matrix(cairo_, &pen);
    // The copy must lie on the device pixels, but a stroke still needs its pen, so identity holds
    // only while the source is set. SOURCE then replaces what is under the shape and leaves the
    // rest.
    cairo_identity_matrix(cairo_);
    cairo_set_source_surface(cairo_, copy, 0, 0);
    cairo_set_matrix(cairo_, &pen);
    cairo_set_operator(cairo_, CAIRO_OPERATOR_SOURCE);
    shape == Shape::fill ? cairo_fill(cairo_) : cairo_stroke(cairo_);
    cairo_restore(cairo_);
    cairo_surface_destroy(copy);
}

void SkCairoSink::drawGlyphs(const State& state, const SkGlyphRun& glyphs, const SkPaint& paint) {
    const SkPath outline = paint.outlineOf(glyphs);
    drawPath(state, outline, paint);
    // Bold is a second stroke around the filled outlines. The copied paint is stroke-only, so
    // nothing is filled twice.
    if (paint.fakeBoldWidth() > 0 && paint.getStyle() != SkPaint::kStroke_Style) {
        SkPaint bold = paint;
        bold.setStyle(SkPaint::kStroke_Style);
        bold.setStrokeWidth(paint.fakeBoldWidth());
        drawPath(state, outline, bold);
    }
}

cairo_surface_t* SkCairoSink::createSurface(const SkBitmap& bitmap, const SkIRect& part,
                                            const SkPaint& paint) {
    return SkCreateCairoSurface(bitmap, part, medium_ == Medium::pixels, paint.getAlpha(),
                                paint.getColorFilter());
}

void SkCairoSink::drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                             const SkRect& destination, const SkPaint& paint) {
    const SkBitmapPlace place{state.matrix, source, destination};
    if (state.clip.isEmpty() || !place.isDrawable()) {
        return;
    }
    // Alpha and colour filter go into the surface here, which is why `useSource` isn't called
    // below.
    cairo_surface_t* surface = createSurface(bitmap, source, paint);
    if (!surface) {
        return;
    }
    useClip(state.clip);
    useOperator(paint);

    // Pattern matrices lead from the drawing to the pixels. For 100 pixels shown from x = 10 to 60
    // the scale is 2 and the offset -20, so 10 maps to 0 and 60 to 100. The surface starts at the
    // part's own corner, so the part's position doesn't enter.
    const double scaleX = source.width() / double{destination.width()};
    const double scaleY = source.height() / double{destination.height()};
    const cairo_matrix_t toPixels = {
        scaleX, 0, 0, scaleY, -destination.left * scaleX, -destination.top * scaleY};
    cairo_pattern_t* pattern = cairo_pattern_create_for_surface(surface);
    cairo_pattern_set_matrix(pattern, &toPixels);
    cairo_pattern_set_filter(pattern,
                             place.isSmoothed(paint) ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
    if (medium_ == Medium::pixels) {
        // Without it the outer pixels of enlarged pictures fade away.
        cairo_pattern_set_extend(pattern, CAIRO_EXTEND_PAD);
        // Upright pictures end at whole pixels, so that neighbours join without a seam.
        if (state.matrix.mapsRectsToRects()) {
            cairo_set_antialias(cairo_, CAIRO_ANTIALIAS_NONE);
        }
    }
    sourceMatrix_ = SkToCairo(state.matrix);
    cairo_set_matrix(cairo_, &sourceMatrix_);
    cairo_set_source(cairo_, pattern);
    cairo_identity_matrix(cairo_);

    SkPath frame;
    frame.addRect(destination);
    fillPath(state, frame);

    // The context would otherwise hold on to the surface, and with it the bitmap's pixels, after
    // this call.
    dropSource();
    cairo_pattern_destroy(pattern);
    cairo_surface_destroy(surface);
}

void SkCairoSink::beginLayer(const State& state) {
    // The clip comes first, so that the group needs to be no larger than it. An empty clip is no
    // reason to return, since `endLayer` pops a group in any case.
    useClip(state.clip);
    cairo_push_group(cairo_);
    forgetClip();
}

void SkCairoSink::endLayer(const State& state, const SkPaint& paint) {
    cairo_pattern_t* layer = cairo_pop_group(cairo_);
    // Popping brings back the clip from before the layer, while `clip_` may still hold one set
    // inside it.
    forgetClip();
    useClip(state.clip);
    cairo_surface_t* surface = nullptr;
    if (paint.getColorFilter() && medium_ == Medium::pixels &&
        cairo_pattern_get_surface(layer, &surface) == CAIRO_STATUS_SUCCESS) {
        SkBitmap pixels;
        // Cairo must finish its own work before the pixels are changed by hand, and be told
        // afterwards. The bitmap works directly on the surface's memory, and the surface belongs
        // to the pattern, so neither is freed here.
        cairo_surface_flush(surface);
        pixels.setConfig(SkBitmap::kARGB_8888_Config, cairo_image_surface_get_width(surface),
                         cairo_image_surface_get_height(surface),
                         cairo_image_surface_get_stride(surface));
        pixels.setPixels(cairo_image_surface_get_data(surface));
        for (int y = 0; y < pixels.height(); ++y) {
            for (int x = 0; x < pixels.width(); ++x) {
                pixels.setPixel(x, y, paint.getColorFilter()->apply(pixels.getPixel(x, y)));
            }
        }
        cairo_surface_mark_dirty(surface);
    }
    cairo_identity_matrix(cairo_);
    cairo_set_source(cairo_, layer);
    useOperator(paint);
    // The layer was drawn at full strength, so its alpha applies once to the whole: 128 gives
    // about 0.5, and overlaps inside the layer don't show.
    cairo_paint_with_alpha(cairo_, paint.getAlpha() / 255.0);
    dropSource();
    cairo_pattern_destroy(layer);
}

/*
 * Hands matrices, colours, bitmaps and paths over to cairo. A caller that swaps red and blue has
 * to do so for colours and surfaces alike, since bitmap pixels then pass in their own channel
 * order. Paths go through SkMapToReach, which applies the matrix and keeps the points within the
 * distance that cairo can hold; SkAddToCairoPath then replays the result verb by verb. The
 * patterns and surfaces returned are the caller's to destroy.
 */
#include "platform/standin/skia/SkCairo.h"

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkClip.h"
#include "platform/standin/skia/SkColorFilter.h"
#include "platform/standin/skia/SkPath.h"
#include "platform/standin/skia/SkPathMeasure.h"

namespace {

// Cairo's coordinates wrap around at twice this distance.
constexpr float kFarthest = 4e6f;
constexpr SkRect kReach{-kFarthest, -kFarthest, kFarthest, kFarthest};

// Turns 0xFF112233 into 0xFF332211; a second call restores it.
SkPMColor swapRedBlue(SkPMColor color) {
    return (color & 0xFF00FF00) | (color & 0xFF) << 16 | (color >> 16 & 0xFF);
}

SkPMColor scaleAlpha(SkPMColor color, unsigned alpha) {
    SkPMColor result = 0;
    // The colour is premultiplied, so its channels have to shrink along with alpha.
    for (int shift = 0; shift < 32; shift += 8) {
        result |= SkMulDiv255(color >> shift & 0xFF, alpha) << shift;
    }
    return result;
}

bool isFinite(const SkPath& path) {
    return std::all_of(path.points().begin(), path.points().end(), [](const SkPoint& point) {
        return std::isfinite(point.x) && std::isfinite(point.y);
    });
}

/// The part of a line that lies within reach, as a pair of positions from 0 to 1.
bool cutLine(SkPoint from, SkPoint to, double* start, double* end) {
    *start = 0;
    *end = 1;
    // Takes the distance from the start to one edge and the movement towards that edge. Moving
    // outwards limits the end, moving inwards the start: from x = 0 to 8e6 the right edge is 4e6
    // away, so the end drops to 0.5. A line parallel to the edge stays only if it isn't beyond it.
    const auto cut = [&](double distance, double direction) {
        if (direction == 0) {
            return distance >= 0;
        }
        const double t = distance / direction;
        direction > 0 ? * end = std::min(*end, t) : * start = std::max(*start, t);
        return *start < *end;
    };
    // The difference of two far floats can exceed the range of a float, so it is taken in doubles.
    const double dx = double{to.x} - from.x;
    const double dy = double{to.y} - from.y;
    return cut(kReach.right - from.x, dx) && cut(from.x - kReach.left, -dx) &&
           cut(kReach.bottom - from.y, dy) && cut(from.y - kReach.top, -dy);
}

SkPath cutLines(const SkPath& path) {
    SkPath result;
    for (const SkContour& contour : SkFlattenPath(path, 0.1f)) {
        bool connected = false;
        for (size_t i = 0; i + 1 < contour.points().size(); ++i) {
            const SkPoint a = contour.points()[i];
            const SkPoint b = contour.points()[i + 1];
            double start;
            double end;
            if (!cutLine(a, b, &start, &end)) {
                connected = false;
                continue;
            }
            const auto at = [&](double t) {
                return SkPoint{static_cast<float>(a.x + (double{b.x} - a.x) * t),
                               static_cast<float>(a.y + (double{b.y} - a.y) * t)};
            };
            // A piece that follows a gap or has lost its start begins anew; otherwise a line would
            // bridge the part left out.
            if (!connected || start > 0) {
                result.moveTo(at(start).x, at(start).y);
            }
            result.lineTo(at(end).x, at(end).y);
            // The end is still exactly 1 when no edge has cut it.
            connected = end == 1;
        }
    }
    return result;
}

void addPath(cairo_t* cairo, const SkPath& path) {
    // Moves on by as many points as each verb uses, so verbs and points must stay in step.
    const SkPoint* p = path.points().data();
    for (const SkPath::Verb verb : path.verbs()) {
        switch (verb) {
            case SkPath::kMove_Verb:
                cairo_move_to(cairo, p[0].x, p[0].y);
                p += 1;
                break;
            case SkPath::kLine_Verb:
                cairo_line_to(cairo, p[0].x, p[0].y);
                p += 1;
                break;
            case SkPath::kQuad_Verb: {
                double x = 0;
                double y = 0;
                cairo_get_current_point(cairo, &x, &y);
                // Cairo has only cubic curves. The same curve as a cubic has its controls two
                // thirds of the way from either end to p[0]: ends 0 and 6 with the control 3 give
                // 2 and 4.
                cairo_curve_to(cairo, x + 2.0 / 3 * (p[0].x - x), y + 2.0 / 3 * (p[0].y - y),
                               p[1].x + 2.0 / 3 * (p[0].x - p[1].x),
                               p[1].y + 2.0 / 3 * (p[0].y - p[1].y), p[1].x, p[1].y);
                p += 2;
                break;
            }
            case SkPath::kCubic_Verb:
                cairo_curve_to(cairo, p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
                p += 3;
                break;
            case SkPath::kClose_Verb:
                cairo_close_path(cairo);
                break;
        }
    }
}

}  // namespace

cairo_matrix_t SkToCairo(const SkMatrix& matrix) {
    // Cairo wants the matrix column by column, while SkMatrix counts row by row. A perspective row
    // isn't carried over.
    return {matrix.get(0), matrix.get(3), matrix.get(1),
            matrix.get(4), matrix.get(2), matrix.get(5)};
}

cairo_pattern_t* SkCreateCairoColor(SkColor color, bool swapsRedBlue) {
    const double red = (color >> 16 & 0xFF) / 255.0;
    const double green = (color >> 8 & 0xFF) / 255.0;
    const double blue = (color & 0xFF) / 255.0;
    const double alpha = (color >> 24) / 255.0;
    return swapsRedBlue ? cairo_pattern_create_rgba(blue, green, red, alpha)
                        : cairo_pattern_create_rgba(red, green, blue, alpha);
}

cairo_surface_t* SkCreateCairoSurface(const SkBitmap& bitmap, const SkIRect& part,
                                      bool swapsRedBlue, unsigned alpha,
                                      const SkColorFilter* filter) {
    if (!bitmap.readPixels()) {
        return nullptr;
    }
    cairo_surface_t* surface = nullptr;
    // Pixels that need no change are used where they are, so the bitmap's memory must outlive the
    // surface. Cairo accepts only row bytes that are a multiple of 4 for this format.
    if (swapsRedBlue && alpha == 255 && !filter && bitmap.config() == SkBitmap::kARGB_8888_Config &&
        bitmap.rowBytes() % 4 == 0) {
        auto* first = static_cast<unsigned char*>(const_cast<void*>(bitmap.readPixels())) +
                      static_cast<ptrdiff_t>(part.top) * bitmap.rowBytes() +
                      ptrdiff_t{part.left} * 4;
        surface = cairo_image_surface_create_for_data(first, CAIRO_FORMAT_ARGB32, part.width(),
                                                      part.height(), bitmap.rowBytes());
    } else {
        surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, part.width(), part.height());
        if (cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS) {
            SkBitmap copy;
            copy.setConfig(SkBitmap::kARGB_8888_Config, part.width(), part.height(),
                           cairo_image_surface_get_stride(surface));
            // Lets setPixel write straight into the surface, with the row bytes that cairo chose.
            copy.setPixels(cairo_image_surface_get_data(surface));
            for (int y = 0; y < part.height(); ++y) {
                for (int x = 0; x < part.width(); ++x) {
                    SkPMColor color = bitmap.getPixel(part.left + x, part.top + y);
                    color = filter ? filter->apply(color) : color;
                    color = alpha < 255 ? scaleAlpha(color, alpha) : color;
                    copy.setPixel(x, y, swapsRedBlue ? color : swapRedBlue(color));
                }
            }
            // Cairo has to be told about pixels that were changed without its drawing calls.
            cairo_surface_mark_dirty(surface);
        }
    }
    // Cairo reports failure through an error surface, not a null pointer, and that is released
    // like any other.
    if (cairo_surface_status(surface) != CAIRO_STATUS_SUCCESS) {
        cairo_surface_destroy(surface);
        return nullptr;
    }
    return surface;
}

SkPath SkMapToReach(const SkPath& path, const SkMatrix& matrix, bool toBeFilled) {
    SkPath mapped;
    path.transform(matrix, &mapped);
    // A single NaN or infinite point voids the whole path, as it has no place to be cut at.
    if (!isFinite(mapped)) {
        return {};
    }
    const SkRect bounds = mapped.getBounds();
    if (bounds.left >= kReach.left && bounds.right <= kReach.right && bounds.top >= kReach.top &&
        bounds.bottom <= kReach.bottom) {
        return mapped;
    }
    if (!toBeFilled) {
        // Lines are left open where they are cut, so that no stroke runs along the edge of the
        // reach.
        return cutLines(mapped);
    }
    SkRect within = bounds;
    // intersect changes its rectangle, hence the copy. A shape wholly out of reach gives an empty
    // path.
    return within.intersect(kReach) ? SkCutPath(mapped, kReach) : SkPath();
}

void SkAddToCairoPath(cairo_t* cairo, const SkPath& path, const SkMatrix& matrix, bool toBeFilled) {
    // Adds to the path that cairo already has; cairo's own matrix still applies to these points.
    addPath(cairo, SkMapToReach(path, matrix, toBeFilled));
}

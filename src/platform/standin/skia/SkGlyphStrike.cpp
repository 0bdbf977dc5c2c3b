/*
 * Draws glyphs into coverage masks with Cairo and keeps them, so that each glyph and subpixel step
 * is drawn once per strike. The function mask looks a picture up under the mutex and calls draw
 * while still holding it; isFull tells from the bytes counted there whether the strike has grown
 * too large. Nothing is dropped from the map.
 */
#include "platform/standin/skia/SkGlyphStrike.h"

#include <algorithm>

#include "platform/standin/skia/SkCairo.h"
#include "platform/standin/skia/SkPath.h"
#include "platform/standin/skia/SkTypeface.h"

namespace {

constexpr size_t kMostBytes = 4 << 20;

}  // namespace

const SkGlyphMask& SkGlyphStrike::mask(const SkTypeface& face, uint32_t glyph, int stepX,
                                       int stepY) {
    // Steps must lie in 0 to 3, or ids would collide: glyph 5 at steps 2 and 3 gives (5 * 4 + 2) *
    // 4 + 3 = 91.
    const uint64_t id = (uint64_t{glyph} * kSteps + static_cast<unsigned>(stepX)) * kSteps +
                        static_cast<unsigned>(stepY);
    const std::lock_guard lock(mutex_);
    std::unique_ptr<SkGlyphMask>& mask = masks_[id];
    if (!mask) {
        // The map holds pointers so that a mask stays in place when the map grows; the returned
        // reference is used after the lock is gone.
        mask = std::make_unique<SkGlyphMask>(draw(face, glyph, static_cast<float>(stepX) / kSteps,
                                                  static_cast<float>(stepY) / kSteps));
        bytes_ += mask->coverage.size() + sizeof(SkGlyphMask);
    }
    return *mask;
}

bool SkGlyphStrike::isFull() const {
    const std::lock_guard lock(mutex_);
    return bytes_ > kMostBytes;
}

SkGlyphMask SkGlyphStrike::draw(const SkTypeface& face, uint32_t glyph, float x, float y) const {
    SkGlyphMask mask;
    const SkPath outline = face.outlineOf(glyph);
    if (outline.isEmpty()) {
        return mask;
    }
    const float values[9] = {
        key_.matrix[0], key_.matrix[1], x, key_.matrix[2], key_.matrix[3], y, 0, 0, 1};
    SkMatrix matrix;
    matrix.set9(values);
    SkRect bounds = matrix.mapRect(outline.getBounds());
    // A generous margin for the stroke: at scale 20 a width of 0.05 adds 2 pixels on each side,
    // while the stroke reaches out by 0.5.
    const float bold = key_.boldWidth * (std::abs(values[0]) + std::abs(values[1]) +
                                         std::abs(values[3]) + std::abs(values[4]));
    bounds.outset(bold, bold);
    const SkIRect box = bounds.roundOut();

    cairo_surface_t* surface =
        cairo_image_surface_create(CAIRO_FORMAT_A8, box.width(), box.height());
    cairo_surface_set_device_offset(surface, -box.left, -box.top);
    cairo_t* cairo = cairo_create(surface);
    cairo_set_antialias(cairo, key_.antiAlias ? CAIRO_ANTIALIAS_GOOD : CAIRO_ANTIALIAS_NONE);
    SkAddToCairoPath(cairo, outline, matrix, true);
    cairo_fill_preserve(cairo);
    if (key_.boldWidth > 0) {
        // Cairo keeps the path in device space, so this matrix affects only the pen, whose width
        // is in ems.
        const cairo_matrix_t pen = SkToCairo(matrix);
        cairo_set_matrix(cairo, &pen);
        cairo_set_line_width(cairo, key_.boldWidth);
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_stroke(cairo);
    }
    cairo_surface_flush(surface);
    if (cairo_status(cairo) == CAIRO_STATUS_SUCCESS) {
        mask = {box.left, box.top, box.width(), box.height(), {}};
        const unsigned char* rows = cairo_image_surface_get_data(surface);
        const int stride = cairo_image_surface_get_stride(surface);
        mask.coverage.reserve(static_cast<size_t>(mask.width) * static_cast<size_t>(mask.height));
        for (int row = 0; row < mask.height; ++row) {
            // Cairo pads its rows to the stride; the mask holds them without gaps.
            const unsigned char* first = rows + static_cast<ptrdiff_t>(row) * stride;
            mask.coverage.insert(mask.coverage.end(), first, first + mask.width);
        }
    }
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    return mask;
}

/*
 * Draws into a bitmap's pixels, mostly through cairo, but small plain text directly from cached
 * coverage masks. Create chooses a 32-bit canvas: the target itself if its form allows, else a
 * separate bitmap. In the second case an Exchange around a drawing loads the affected pixels into
 * the canvas and stores them in the target when it ends; inside layers this waits for endLayer.
 * Text that goes around cairo is written through Pixels, which keeps cairo informed about the
 * memory they share.
 */
#include "platform/standin/skia/SkRasterSink.h"

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkCairo.h"

namespace {

// Larger glyphs are few; they are drawn as outlines.
constexpr float kLargestMask = 200;
// Times kSteps this is 4,194,304, which fits an int and which a float still resolves to halves, as
// the rounding in positionOf needs.
constexpr float kFarthestGlyph = 1 << 20;

constexpr uint32_t kPair = 0x00FF00FF;

/// Two channels of a pixel, 16 bits apart, times amount / 255.
constexpr uint32_t scalePair(uint32_t pair, uint32_t amount) {
    // Adding 0x80 and then the high byte divides by 255 with rounding: 255 * 128 = 32640, plus 128
    // is 32768, plus its high byte 128 is 32896, and the shift leaves 128. The largest sum stays
    // below 65536, so the lower channel doesn't spill into the upper one.
    const uint32_t product = pair * amount + 0x00800080;
    return (product + (product >> 8 & kPair)) >> 8 & kPair;
}

constexpr SkPMColor scalePixel(SkPMColor color, uint32_t amount) {
    return scalePair(color & kPair, amount) | scalePair(color >> 8 & kPair, amount) << 8;
}

// Source-over with premultiplied colour. Coverage 0 leaves a pixel as it is; coverage 255 with an
// opaque colour replaces it. The plain addition can't carry between channels as long as no channel
// exceeds its alpha.
void blendRow(const uint8_t* coverage, int count, SkPMColor color, SkPMColor* pixels) {
    for (int i = 0; i < count; ++i) {
        const SkPMColor source = scalePixel(color, coverage[i]);
        pixels[i] = source + scalePixel(pixels[i], 255 - (source >> 24));
    }
}

/// The pixels that cairo draws on at the moment: the bitmap's or those of a layer.
class Pixels {
public:
    explicit Pixels(cairo_t* cairo) : surface_(cairo_get_group_target(cairo)) {
        // Drawing that cairo still holds back has to reach the memory before it is accessed
        // directly.
        cairo_surface_flush(surface_);
        double x = 0;
        double y = 0;
        cairo_surface_get_device_offset(surface_, &x, &y);
        // The surface of a layer may cover just a part of the picture. The offset says where the
        // picture's origin lies in it, so an offset of -30 means that its first column is column
        // 30.
        left_ = -static_cast<int>(x);
        top_ = -static_cast<int>(y);
        data_ = cairo_image_surface_get_data(surface_);
        stride_ = cairo_image_surface_get_stride(surface_);
        bounds_ = {left_, top_, left_ + cairo_image_surface_get_width(surface_),
                   top_ + cairo_image_surface_get_height(surface_)};
    }
    // Tells cairo that its memory was changed from outside, so that it doesn't go on with outdated
    // contents.
    ~Pixels() { cairo_surface_mark_dirty(surface_); }
    Pixels(const Pixels&) = delete;
    Pixels& operator=(const Pixels&) = delete;

    void blend(const SkGlyphMask& mask, int x, int y, SkIRect clip, SkPMColor color) const {
        const int left = x + mask.left;
        const int top = y + mask.top;
        // Both cuts must come before the pointers are computed, because the loop has no checks of
        // its own. The mask then counts from left and top, the surface from left_ and top_: with
        // left at 9 and the clip starting at 12, reading starts in column 3 of the mask.
        if (!clip.intersect(bounds_) ||
            !clip.intersect({left, top, left + mask.width, top + mask.height})) {
            return;
        }
        for (int row = clip.top; row < clip.bottom; ++row) {
            const uint8_t* coverage = mask.coverage.data() +
                                      static_cast<ptrdiff_t>(row - top) * mask.width +
                                      (clip.left - left);
            auto* pixels =
                reinterpret_cast<SkPMColor*>(data_ + static_cast<ptrdiff_t>(row - top_) * stride_ +
                                             ptrdiff_t{clip.left - left_} * 4);
            blendRow(coverage, clip.width(), color, pixels);
        }
    }

private:
    cairo_surface_t* surface_;
    unsigned char* data_;
    int stride_;
    int left_;
    int top_;
    SkIRect bounds_;
};

/// A position in whole pixels and steps between them.
struct GlyphPosition {
    int pixel;
    int step;
};

// Rounds to whole pixels or to quarters: 10.3 gives floor(41.2 + 0.5) = 41 steps, hence pixel 10
// and step 1. Shift and mask also agree below zero, where -0.25 is step 3 of pixel -1.
GlyphPosition positionOf(float coordinate, bool wholePixels) {
    if (wholePixels) {
        return {static_cast<int>(std::floor(coordinate + 0.5f)), 0};
    }
    const int steps = static_cast<int>(std::floor(coordinate * SkGlyphStrike::kSteps + 0.5f));
    return {steps >> 2, steps & 3};
}
// The shift by 2 and the mask 3 above hold for four steps only.
static_assert(SkGlyphStrike::kSteps == 4);

// Encloses the origins of the glyphs in device pixels, with a margin for their shapes. There must
// be at least one glyph, which drawGlyphs checks. Exchange copies no pixels beyond these bounds.
SkRect boundsOf(const std::vector<SkGlyph>& glyphs, const SkMatrix& matrix, float emSize) {
    const SkPoint first = matrix.mapPoint({glyphs.front().x, glyphs.front().y});
    SkRect bounds{first.x, first.y, first.x, first.y};
    for (const SkGlyph& glyph : glyphs) {
        const SkPoint origin = matrix.mapPoint({glyph.x, glyph.y});
        bounds = {std::min(bounds.left, origin.x), std::min(bounds.top, origin.y),
                  std::max(bounds.right, origin.x), std::max(bounds.bottom, origin.y)};
    }
    // Few glyphs are wider than four ems, and none that is drawn as a picture is so by much.
    bounds.outset(4 * emSize, 4 * emSize);
    return bounds;
}

// One colour laid over the pixels is what blendRow can do; the rest is left to cairo.
bool isPlainFill(const SkPaint& paint) {
    return !paint.getShader() && !paint.getXfermode() &&
           (paint.getStyle() == SkPaint::kFill_Style ||
            (paint.getStyle() == SkPaint::kStrokeAndFill_Style && paint.getStrokeWidth() <= 0));
}

}  // namespace

/// Bitmaps that aren't 32-bit are drawn on through a copy: while this lives, the copy holds the
/// pixels in question, and then they go back.
class SkRasterSink::Exchange {
public:
    Exchange(const SkRasterSink& sink, const SkClip& clip, SkRect bounds)
        : sink_(sink), area_(bounds.roundOut()) {
        // Equal pointers mean that there is no separate canvas. Within a layer cairo draws on the
        // layer's surface, so the canvas doesn't change yet. The empty area keeps the destructor
        // from copying too.
        if (sink.target_.getPixels() == sink.canvas_.getPixels() || sink.layers_ > 0) {
            area_ = {};
            return;
        }
        // Keeps the pixel-by-pixel copy short and its coordinates inside the bitmap.
        area_.intersect(clip.bounds().roundOut());
        area_.intersect({0, 0, sink.target_.width(), sink.target_.height()});
        copy(sink.target_, sink.canvas_);
    }
    // Stores the result, so an Exchange needs a name and must live until the drawing is done; a
    // temporary would copy back too early.
    ~Exchange() {
        if (!area_.isEmpty()) {
            copy(sink_.canvas_, sink_.target_);
        }
    }
    Exchange(const Exchange&) = delete;
    Exchange& operator=(const Exchange&) = delete;

private:
    void copy(const SkBitmap& from, const SkBitmap& to) const {
        for (int y = area_.top; y < area_.bottom; ++y) {
            for (int x = area_.left; x < area_.right; ++x) {
                to.setPixel(x, y, from.getPixel(x, y));
            }
        }
    }

    const SkRasterSink& sink_;
    SkIRect area_;
};

std::shared_ptr<SkRasterSink> SkRasterSink::Create(const SkBitmap& target) {
    const SkBitmap::Config config = target.config();
    if (!target.getPixels() || target.empty() || config == SkBitmap::kNo_Config ||
        config == SkBitmap::kA1_Config || config == SkBitmap::kIndex8_Config) {
        return nullptr;
    }
    SkBitmap canvas = target;
    // cairo wants rows whose length is a multiple of four bytes, so even a 32-bit bitmap may need
    // a separate canvas. That one starts without the target's contents, which each Exchange brings
    // in as needed.
    if (config != SkBitmap::kARGB_8888_Config || target.rowBytes() % 4 != 0) {
        canvas.setConfig(SkBitmap::kARGB_8888_Config, target.width(), target.height());
        if (!canvas.allocPixels()) {
            return nullptr;
        }
    }
    cairo_surface_t* surface =
        SkCreateCairoSurface(canvas, {0, 0, canvas.width(), canvas.height()}, true, 255, nullptr);
    if (!surface) {
        return nullptr;
    }
    std::shared_ptr<SkRasterSink> sink(new SkRasterSink(target, canvas, surface));
    cairo_surface_destroy(surface);
    return sink;
}

SkRasterSink::SkRasterSink(const SkBitmap& target, const SkBitmap& canvas, cairo_surface_t* surface)
    : SkCairoSink(surface, Medium::pixels), target_(target), canvas_(canvas) {}

void SkRasterSink::applyClip(const SkClip& clip) {
    clip.forEachPixelRect([this](const SkIRect& rect) {
        cairo_rectangle(cairo(), rect.left, rect.top, rect.width(), rect.height());
    });
    // Without antialiasing a pixel is either inside or outside, which matches blend(), where masks
    // are cut at the same rectangles.
    cairo_set_antialias(cairo(), CAIRO_ANTIALIAS_NONE);
    cairo_clip(cairo());
}

void SkRasterSink::drawPaint(const State& state, const SkPaint& paint) {
    const Exchange exchange(*this, state.clip, state.clip.bounds());
    SkCairoSink::drawPaint(state, paint);
}

void SkRasterSink::drawPath(const State& state, const SkPath& path, const SkPaint& paint) {
    // An inverse fill reaches beyond the path's bounds and a path effect may do so, hence the
    // whole clip is exchanged then.
    const bool known = !path.isInverseFillType() && !paint.getPathEffect();
    const Exchange exchange(
        *this, state.clip,
        known ? paint.drawnBounds(path.getBounds(), state.matrix) : state.clip.bounds());
    SkCairoSink::drawPath(state, path, paint);
}

// Keeps the last strike for as long as face and key stay the same and it has room. The face is
// compared first: before the first call strikeFace_ is null, so strike_ isn't touched while unset.
// Holding a reference also keeps the address from passing to another face.
void SkRasterSink::useStrike(const SkTypeface& face, const SkStrikeKey& key) {
    if (strikeFace_.get() != &face || strike_->key() != key || strike_->isFull()) {
        strikeFace_ = SkRefPtr(&face);
        strike_ = face.strike(key);
    }
}

/// Nearly all text comes here one character at a time. Cached pictures of the glyphs make that
/// cheap.
void SkRasterSink::drawGlyphs(const State& state, const SkGlyphRun& run, const SkPaint& paint) {
    const SkTypeface* face = paint.effectiveTypeface();
    if (!face || state.clip.isEmpty() || run.glyphs.empty()) {
        return;
    }
    SkMatrix em = state.matrix;
    em.preConcat(paint.textMatrix());
    const float reach = std::max(
        {std::abs(em.get(0)), std::abs(em.get(1)), std::abs(em.get(3)), std::abs(em.get(4))});
    // The negated comparison also sends a reach of NaN to cairo.
    if (!(reach <= kLargestMask) || !isPlainFill(paint)) {
        SkCairoSink::drawGlyphs(state, run, paint);
        return;
    }

    const float size = paint.getTextSize();
    // The key leaves out the translation, so text in another place can share the masks.
    useStrike(*face, {{em.get(0), em.get(1), em.get(3), em.get(4)},
                      size > 0 ? paint.fakeBoldWidth() / size : 0,
                      paint.isAntiAlias()});
    // With a single colour the filter needs to run just once, not for each pixel.
    const SkColorFilter* filter = paint.getColorFilter();
    const SkPMColor color = filter ? filter->apply(SkPreMultiplyColor(paint.getColor()))
                                   : SkPreMultiplyColor(paint.getColor());

    // The baseline lies on whole pixels, which keeps upright text crisp; along it glyphs may stand
    // between them, which keeps their distances even.
    const bool isLevel = state.matrix.get(3) == 0;
    // Here the baseline runs up or down, so x is the coordinate to round. At other angles both
    // coordinates keep their quarter steps.
    const bool isUpright = state.matrix.get(0) == 0;
    // Must be made before Pixels: it is then destroyed after it, and copies back once the surface
    // has been marked dirty.
    const Exchange exchange(*this, state.clip, boundsOf(run.glyphs, state.matrix, reach));
    recover();
    const Pixels pixels(cairo());
    for (const SkGlyph& glyph : run.glyphs) {
        const SkPoint origin = state.matrix.mapPoint({glyph.x, glyph.y});
        // Written so that NaN fails as well, since converting it to int is undefined.
        if (!(std::abs(origin.x) < kFarthestGlyph && std::abs(origin.y) < kFarthestGlyph)) {
            continue;
        }
        const GlyphPosition x = positionOf(origin.x, isUpright);
        const GlyphPosition y = positionOf(origin.y, isLevel);
        const SkGlyphMask& mask = strike_->mask(*face, glyph.id, x.step, y.step);
        state.clip.forEachPixelRect(
            [&](const SkIRect& rect) { pixels.blend(mask, x.pixel, y.pixel, rect, color); });
    }
}

void SkRasterSink::drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                              const SkRect& destination, const SkPaint& paint) {
    const Exchange exchange(*this, state.clip, paint.drawnBounds(destination, state.matrix));
    SkCairoSink::drawBitmap(state, bitmap, source, destination, paint);
}

void SkRasterSink::beginLayer(const State& state) {
    SkCairoSink::beginLayer(state);
    ++layers_;
}

void SkRasterSink::endLayer(const State& state, const SkPaint& paint) {
    // Comes first so that Exchange sees the count without this layer. At 0 it loads the pixels
    // underneath, cairo lays the layer over them, and the result is stored. While an outer layer
    // is open, nothing is copied.
    --layers_;
    const Exchange exchange(*this, state.clip, state.clip.bounds());
    SkCairoSink::endLayer(state, paint);
}

#pragma once

#include <memory>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkCairoSink.h"
#include "platform/standin/skia/SkGlyphStrike.h"

/// Draws into the pixels of a bitmap.
class SkRasterSink : public SkCairoSink {
public:
    /// Null for bitmaps without pixels and for forms that can't be drawn on.
    static std::shared_ptr<SkRasterSink> Create(const SkBitmap& target);

    void drawPaint(const State& state, const SkPaint& paint) override;
    void drawPath(const State& state, const SkPath& path, const SkPaint& paint) override;
    void drawGlyphs(const State& state, const SkGlyphRun& glyphs, const SkPaint& paint) override;
    void drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                    const SkRect& destination, const SkPaint& paint) override;
    void beginLayer(const State& state) override;
    void endLayer(const State& state, const SkPaint& paint) override;

protected:
    void applyClip(const SkClip& clip) override;

private:
    class Exchange;

    SkRasterSink(const SkBitmap& target, const SkBitmap& canvas, cairo_surface_t* surface);
    void useStrike(const SkTypeface& face, const SkStrikeKey& key);

    /// Where the pixels end up, and the 32-bit bitmap that is drawn on: the same, when it can be.
    SkBitmap target_;
    SkBitmap canvas_;
    int layers_ = 0;

    SkRefPtr<const SkTypeface> strikeFace_;
    std::shared_ptr<SkGlyphStrike> strike_;
};

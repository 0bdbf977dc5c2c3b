#pragma once

#include "platform/standin/skia/SkGlyph.h"
#include "platform/standin/skia/SkRect.h"

class SkBitmap;
class SkClip;
class SkMatrix;
class SkPaint;
class SkPath;

/// What a canvas draws into. Every call comes with the matrix and the clip of the moment, so a sink
/// has no state of its own but its layers.
class SkDrawSink {
public:
    struct State {
        const SkMatrix& matrix;
        const SkClip& clip;
    };

    virtual ~SkDrawSink() = default;

    virtual void drawPaint(const State& state, const SkPaint& paint) = 0;
    virtual void drawPath(const State& state, const SkPath& path, const SkPaint& paint) = 0;
    virtual void drawGlyphs(const State& state, const SkGlyphRun& glyphs, const SkPaint& paint) = 0;
    virtual void drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                            const SkRect& destination, const SkPaint& paint) = 0;
    /// Everything until `endLayer` goes into a transparent layer of the size of the clip.
    virtual void beginLayer(const State& state) = 0;
    /// Paints the layer with the paint's alpha, mode and filter.
    virtual void endLayer(const State& state, const SkPaint& paint) = 0;
};

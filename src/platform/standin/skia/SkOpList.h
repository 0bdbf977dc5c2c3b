#pragma once

#include <variant>
#include <vector>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkClip.h"
#include "platform/standin/skia/SkDrawSink.h"
#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkPaint.h"
#include "platform/standin/skia/SkPath.h"

class SkPictureReader;
class SkPictureWriter;

/// Remembers drawing calls with everything they need, to repeat them into another sink.
class SkOpList : public SkDrawSink {
public:
    void drawPaint(const State& state, const SkPaint& paint) override;
    void drawPath(const State& state, const SkPath& path, const SkPaint& paint) override;
    void drawGlyphs(const State& state, const SkGlyphRun& glyphs, const SkPaint& paint) override;
    void drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                    const SkRect& destination, const SkPaint& paint) override;
    void beginLayer(const State& state) override;
    void endLayer(const State& state, const SkPaint& paint) override;

    /// Repeats the calls, mapped, inside a clip.
    void replay(SkDrawSink& sink, const SkMatrix& matrix, const SkClip& clip) const;

    void write(SkPictureWriter& writer) const;
    /// Replaces the calls; false when the data is damaged.
    bool read(SkPictureReader& reader);

private:
    struct FillAll {};
    struct BeginLayer {};
    struct EndLayer {};
    struct Picture {
        SkBitmap bitmap;
        SkIRect source;
        SkRect destination;
    };
    /// The indices point into the lists below.
    struct Op {
        size_t matrix;
        size_t clip;
        size_t paint;
        std::variant<FillAll, SkPath, SkGlyphRun, Picture, BeginLayer, EndLayer> what;
    };
    /// The pixels behind a bitmap when it was drawn.
    struct Copy {
        const void* original;
        SkBitmap bitmap;
    };

    static SkGlyphRun readGlyphs(SkPictureReader& reader);
    static Picture readPicture(SkPictureReader& reader);
    Op& add(const State& state, const SkPaint& paint);
    void keepPaint(const SkPaint& paint);
    const SkBitmap& keepPixels(const SkBitmap& bitmap);

    std::vector<Op> ops_;
    std::vector<SkMatrix> matrices_;
    std::vector<SkClip> clips_;
    std::vector<SkPaint> paints_;
    std::vector<Copy> copies_;
    /// The last shader that was copied, and its copy.
    SkRefPtr<SkShader> shader_;
    SkRefPtr<SkShader> shaderCopy_;
};

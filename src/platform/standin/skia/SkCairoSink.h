#pragma once

#include <cairo.h>

#include "platform/standin/skia/SkClip.h"
#include "platform/standin/skia/SkDrawSink.h"
#include "platform/standin/skia/SkPaint.h"

/// Draws with cairo: what pixels and PDF pages have in common.
class SkCairoSink : public SkDrawSink {
public:
    ~SkCairoSink() override;
    SkCairoSink(const SkCairoSink&) = delete;
    SkCairoSink& operator=(const SkCairoSink&) = delete;

    void drawPaint(const State& state, const SkPaint& paint) override;
    void drawPath(const State& state, const SkPath& path, const SkPaint& paint) override;
    /// As outlines.
    void drawGlyphs(const State& state, const SkGlyphRun& glyphs, const SkPaint& paint) override;
    void drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                    const SkRect& destination, const SkPaint& paint) override;
    void beginLayer(const State& state) override;
    void endLayer(const State& state, const SkPaint& paint) override;

protected:
    enum class Medium { pixels, vectors };

    SkCairoSink(cairo_surface_t* surface, Medium medium);

    cairo_t* cairo() const { return cairo_; }
    /// A context that was once asked for something impossible ignores all that follows. This starts
    /// a new one, so that only the one drawing is missing.
    void recover();
    void useClip(const SkClip& clip);
    void forgetClip() { clipIsSet_ = false; }
    /// Makes the paint's colour or shader the source; `area` is what will be painted, in local
    /// units.
    void useSource(const State& state, const SkPaint& paint, const SkRect& area);
    void useOperator(const SkPaint& paint);
    void strokePath(const State& state, const SkPath& path, const SkPaint& paint);

    /// Narrows cairo's clip, which covers everything.
    virtual void applyClip(const SkClip& clip) = 0;
    /// As `SkCreateCairoSurface`.
    virtual cairo_surface_t* createSurface(const SkBitmap& bitmap, const SkIRect& part,
                                           const SkPaint& paint);

private:
    enum class Shape { fill, stroke };

    /// Hands the path to cairo. Figures of very many lines lose their smooth edges, and in the end
    /// what nobody can tell from the rest.
    void setPath(const State& state, const SkPath& path, Shape shape);
    void fillPath(const State& state, const SkPath& path);
    void strokeOutline(const State& state, const SkPath& path, const SkPaint& paint);
    void fillAndStrokeAsOne(const State& state, const SkPath& path, const SkPaint& paint);
    /// Lets the source through the path that cairo holds.
    void paintShape(Shape shape);
    void paintShapeOnCopy(Shape shape);
    void paintShapeAsMask(Shape shape);
    void dropSource();

    cairo_surface_t* surface_;
    cairo_t* cairo_;
    Medium medium_;
    bool clipIsSet_ = false;
    bool hasManyLines_ = false;  ///< in the path that cairo holds
    SkClip clip_;
    cairo_matrix_t sourceMatrix_;
};

#pragma once

#include <string>
#include <vector>

#include "platform/standin/skia/SkCairoSink.h"

struct SkGlyphCluster;

/// Draws the pages of a PDF file that cairo writes, keeping text as text.
class SkPdfSink : public SkCairoSink {
public:
    /// The surface is a PDF surface; it stays the caller's.
    explicit SkPdfSink(cairo_surface_t* surface);

    void finishPage();

    void drawGlyphs(const State& state, const SkGlyphRun& run, const SkPaint& paint) override;

protected:
    void applyClip(const SkClip& clip) override;

private:
    void addCluster(const SkGlyphCluster& cluster);

    /// What goes to cairo together.
    std::string text_;
    std::vector<cairo_glyph_t> glyphs_;
    std::vector<cairo_text_cluster_t> clusters_;
};

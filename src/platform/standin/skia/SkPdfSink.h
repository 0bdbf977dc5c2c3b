#pragma once

#include <cstdlib>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkCairoSink.h"

/// Draws the pages of one PDF file, keeping text as text.
class SkPdfSink : public SkCairoSink {
public:
    /// The surface is a PDF surface; it stays the caller's.
    explicit SkPdfSink(cairo_surface_t* surface);
    ~SkPdfSink() override;

    void finishPage();

    void drawGlyphs(const State& state, const SkGlyphRun& run, const SkPaint& paint) override;

protected:
    void applyClip(const SkClip& clip) override;
    cairo_surface_t* createSurface(const SkBitmap& bitmap, const SkIRect& part,
                                   const SkPaint& paint) override;

private:
    struct Image {
        SkBitmap bitmap;
        SkIRect part;
        cairo_surface_t* surface;
    };

    void addClusters(const SkGlyphRun& run, const SkTypeface& face);
    cairo_surface_t* createPhotograph(const SkBitmap& bitmap);
    void addCluster(std::span<const SkGlyph> glyphs, std::u32string_view text,
                    const SkTypeface& face);

    /// Stand in for the pixels of photographs, which nobody reads.
    std::vector<std::unique_ptr<void, decltype(&std::free)>> blanks_;
    size_t blankSize_ = 0;

    /// By the identity of the picture. What is drawn again isn't stored again.
    std::unordered_multimap<const void*, Image> images_;

    /// What goes to cairo together.
    std::string text_;
    std::vector<cairo_glyph_t> glyphs_;
    std::vector<cairo_text_cluster_t> clusters_;
};

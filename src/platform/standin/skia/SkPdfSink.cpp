/*
 * Sends glyph runs to cairo together with their characters, so that a PDF page holds them as text
 * and not only as shapes. A run is gathered cluster by cluster into three buffers, then shown in
 * one call once clip, source and matrices are set. Stroked or huge text goes to the base class
 * instead, and bold text gets a stroke on top of the fill.
 */
#include "platform/standin/skia/SkPdfSink.h"

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkCairo.h"
#include "platform/standin/skia/SkGlyphClusters.h"

namespace {

void appendUtf8(char32_t c, std::string* text) {
    // Surrogates and numbers past the last code point have no valid UTF-8 form, and cairo refuses
    // a whole run whose text isn't valid.
    if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) {
        c = 0xFFFD;
    }
    const auto add = [text](char32_t byte) { text->push_back(static_cast<char>(byte)); };
    if (c < 0x80) {
        add(c);
    } else if (c < 0x800) {
        add(0xC0 | c >> 6);
        add(0x80 | (c & 63));
    } else if (c < 0x10000) {
        // U+20AC becomes E2 82 AC: the top 4 bits, then two groups of 6.
        add(0xE0 | c >> 12);
        add(0x80 | (c >> 6 & 63));
        add(0x80 | (c & 63));
    } else {
        add(0xF0 | c >> 18);
        add(0x80 | (c >> 12 & 63));
        add(0x80 | (c >> 6 & 63));
        add(0x80 | (c & 63));
    }
}

/// Fonts this large can't be loaded, and would spoil the whole file.
bool isTooLargeForFont(const SkMatrix& em) {
    constexpr float kLargestSize = 10000;
    const float size = std::max(
        {std::abs(em.get(0)), std::abs(em.get(1)), std::abs(em.get(3)), std::abs(em.get(4))});
    // The negated comparison makes a NaN size count as too large.
    return !(size < kLargestSize);
}

}  // namespace

SkPdfSink::SkPdfSink(cairo_surface_t* surface) : SkCairoSink(surface, Medium::vectors) {}

void SkPdfSink::finishPage() {
    recover();
    cairo_show_page(cairo());
    forgetClip();
}

void SkPdfSink::applyClip(const SkClip& clip) {
    const SkPath path = clip.path();
    SkAddToCairoPath(cairo(), path, SkMatrix(), true);
    cairo_set_fill_rule(cairo(), (path.getFillType() & 1) != 0 ? CAIRO_FILL_RULE_EVEN_ODD
                                                               : CAIRO_FILL_RULE_WINDING);
    // Narrows the clip cairo already has and uses up the current path, so that none of it gets
    // into the next drawing.
    cairo_clip(cairo());
}

void SkPdfSink::addCluster(const SkGlyphCluster& cluster) {
    const size_t before = text_.size();
    for (const char32_t c : cluster.text) {
        appendUtf8(c, &text_);
    }
    for (const SkGlyph& glyph : cluster.glyphs) {
        glyphs_.push_back({glyph.id, glyph.x, glyph.y});
    }
    // Counts bytes, not characters: U+20AC shown by one glyph gives {3, 1}. The clusters together
    // must cover all of `text_` and `glyphs_`, or cairo rejects the run.
    clusters_.push_back(
        {static_cast<int>(text_.size() - before), static_cast<int>(cluster.glyphs.size())});
}

void SkPdfSink::drawGlyphs(const State& state, const SkGlyphRun& run, const SkPaint& paint) {
    const SkTypeface* face = paint.effectiveTypeface();
    if (!face || state.clip.isEmpty()) {
        return;
    }
    SkMatrix em = state.matrix;
    em.preConcat(paint.textMatrix());
    if (paint.getStyle() == SkPaint::kStroke_Style || isTooLargeForFont(em)) {
        SkCairoSink::drawGlyphs(state, run, paint);
        return;
    }
    // A matrix without an inverse leaves nothing to see, and cairo_set_matrix would put the
    // context into a lasting error state.
    if (!state.matrix.invert(nullptr) || !em.invert(nullptr)) {
        return;
    }
    text_.clear();
    glyphs_.clear();
    clusters_.clear();
    SkForEachCluster(run, *face, [this](const SkGlyphCluster& cluster) { addCluster(cluster); });
    if (glyphs_.empty()) {
        return;
    }
    SkRect area;
    for (const cairo_glyph_t& glyph : glyphs_) {
        const auto x = static_cast<float>(glyph.x);
        const auto y = static_cast<float>(glyph.y);
        area = {std::min(area.left, x), std::min(area.top, y), std::max(area.right, x),
                std::max(area.bottom, y)};
    }
    // The box holds only glyph origins; the margin makes room for the shapes around them, 24 on
    // each side at text size 12.
    area.outset(2 * paint.getTextSize(), 2 * paint.getTextSize());

    useClip(state.clip);
    useSource(state, paint, area);
    useOperator(paint);
    // Glyph positions go through `place` alone, glyph shapes through `size` and then `place`.
    const cairo_matrix_t place = SkToCairo(state.matrix);
    const cairo_matrix_t size = SkToCairo(paint.textMatrix());
    cairo_set_matrix(cairo(), &place);
    cairo_set_font_face(cairo(), face->cairoFace());
    cairo_set_font_matrix(cairo(), &size);
    cairo_show_text_glyphs(cairo(), text_.data(), static_cast<int>(text_.size()), glyphs_.data(),
                           static_cast<int>(glyphs_.size()), clusters_.data(),
                           static_cast<int>(clusters_.size()),
                           static_cast<cairo_text_cluster_flags_t>(0));
    cairo_identity_matrix(cairo());

    const bool strokes =
        paint.getStyle() == SkPaint::kStrokeAndFill_Style && paint.getStrokeWidth() > 0;
    const float bold = std::max(paint.fakeBoldWidth(), strokes ? paint.getStrokeWidth() : 0);
    if (bold > 0) {
        SkPaint pen = paint;
        pen.setStrokeWidth(bold);
        pen.setStrokeJoin(SkPaint::kRound_Join);
        strokePath(state, paint.outlineOf(run), pen);
    }
}

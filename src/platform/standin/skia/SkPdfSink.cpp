#include "platform/standin/skia/SkPdfSink.h"

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkCairo.h"

namespace {

void appendUtf8(char32_t c, std::string* text) {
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

/// Stores a photograph as the file it came in: no loss, and a fraction of the size.
void attachJpeg(cairo_surface_t* surface, const SkBitmap& bitmap, const SkIRect& part) {
    const bool isWhole = part == SkIRect{0, 0, bitmap.width(), bitmap.height()};
    const std::vector<uint8_t>* jpeg = isWhole ? bitmap.jpegSource() : nullptr;
    if (!jpeg) {
        return;
    }
    // Cairo asks for the data until the file is finished, perhaps after the bitmap is gone.
    auto* copy = new std::vector<uint8_t>(*jpeg);
    const auto release = [](void* data) { delete static_cast<std::vector<uint8_t>*>(data); };
    if (cairo_surface_set_mime_data(surface, CAIRO_MIME_TYPE_JPEG, copy->data(), copy->size(),
                                    release, copy) != CAIRO_STATUS_SUCCESS) {
        release(copy);
    }
}

/// Fonts this large can't be loaded, and would spoil the whole file.
bool isTooLargeForFont(const SkMatrix& em) {
    constexpr float kLargestSize = 10000;
    const float size = std::max({std::abs(em.get(0)), std::abs(em.get(1)), std::abs(em.get(3)),
                                 std::abs(em.get(4))});
    return !(size < kLargestSize);
}

}  // namespace

SkPdfSink::SkPdfSink(cairo_surface_t* surface)
    : SkCairoSink(surface, Medium::vectors) {}

SkPdfSink::~SkPdfSink() {
    for (const auto& [pixels, image] : images_) {
        cairo_surface_destroy(image.surface);
    }
}

void SkPdfSink::finishPage() {
    recover();
    cairo_show_page(cairo());
    forgetClip();
}

void SkPdfSink::applyClip(const SkClip& clip) {
    SkAddToCairoPath(cairo(), clip.path(), SkMatrix(), true);
    cairo_set_fill_rule(cairo(), CAIRO_FILL_RULE_EVEN_ODD);
    cairo_clip(cairo());
}

void SkPdfSink::drawGlyphs(const State& state, const SkGlyphRun& glyphs, const SkPaint& paint) {
    const SkTypeface* face = paint.effectiveTypeface();
    if (!face || state.clip.isEmpty()) {
        return;
    }
    SkMatrix em = state.matrix;
    em.preConcat(paint.textMatrix());
    if (paint.getStyle() == SkPaint::kStroke_Style || isTooLargeForFont(em)) {
        SkCairoSink::drawGlyphs(state, glyphs, paint);
        return;
    }
    if (!state.matrix.invert(nullptr) || !em.invert(nullptr)) {
        return;
    }

    text_.clear();
    glyphs_.clear();
    clusters_.clear();
    SkRect area;
    for (const SkGlyph& glyph : glyphs) {
        if (!std::isfinite(glyph.x) || !std::isfinite(glyph.y)) {
            continue;
        }
        const size_t before = text_.size();
        if (glyph.character != 0) {
            appendUtf8(glyph.character, &text_);
        } else {
            for (const char32_t character : face->textOf(glyph.id)) {
                appendUtf8(character, &text_);
            }
        }
        glyphs_.push_back({glyph.id, glyph.x, glyph.y});
        clusters_.push_back({static_cast<int>(text_.size() - before), 1});
        area = {std::min(area.left, glyph.x), std::min(area.top, glyph.y),
                std::max(area.right, glyph.x), std::max(area.bottom, glyph.y)};
    }
    if (glyphs_.empty()) {
        return;
    }
    area.outset(2 * paint.getTextSize(), 2 * paint.getTextSize());

    useClip(state.clip);
    useSource(state, paint, area);
    useOperator(paint);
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
        strokePath(state, paint.outlineOf(glyphs), pen);
    }
}

cairo_surface_t* SkPdfSink::createSurface(const SkBitmap& bitmap, const SkIRect& part,
                                          const SkPaint& paint) {
    if (paint.getAlpha() < 255 || paint.getColorFilter()) {
        return SkCairoSink::createSurface(bitmap, part, paint);
    }
    const auto [first, last] = images_.equal_range(bitmap.getPixels());
    for (auto image = first; image != last; ++image) {
        if (image->second.part == part) {
            return cairo_surface_reference(image->second.surface);
        }
    }
    cairo_surface_t* surface = SkCairoSink::createSurface(bitmap, part, paint);
    if (surface) {
        attachJpeg(surface, bitmap, part);
        images_.emplace(bitmap.getPixels(), Image{bitmap, part, cairo_surface_reference(surface)});
    }
    return surface;
}

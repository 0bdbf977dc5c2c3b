#include "platform/standin/skia/SkPdfSink.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkCairo.h"
#include "platform/standin/skia/SkImageCodecs.h"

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

bool isRightToLeft(std::u32string_view text) {
    return std::ranges::any_of(text, [](char32_t c) {
        const UCharDirection direction = u_charDirection(static_cast<UChar32>(c));
        return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
    });
}

/// Stores a photograph as the file it came in: no loss, and a fraction of the size. False when the
/// surface keeps its pixels.
bool attachJpeg(cairo_surface_t* surface, const SkBitmap& bitmap, const SkIRect& part) {
    const bool isWhole = part == SkIRect{0, 0, bitmap.width(), bitmap.height()};
    const std::vector<uint8_t>* jpeg = isWhole ? bitmap.jpegSource() : nullptr;
    if (!jpeg) {
        return false;
    }
    // Cairo asks for the data until the file is finished, perhaps after the bitmap is gone.
    auto* copy = new std::vector<uint8_t>(*jpeg);
    const auto release = [](void* data) { delete static_cast<std::vector<uint8_t>*>(data); };
    const bool attached =
        cairo_surface_set_mime_data(surface, CAIRO_MIME_TYPE_JPEG, copy->data(), copy->size(),
                                    release, copy) == CAIRO_STATUS_SUCCESS;
    if (!attached) {
        release(copy);
    }
    return attached;
}

/// Cairo looks for transparent pixels on every page that shows a picture, unless it can have none.
cairo_surface_t* dropOpaqueAlpha(cairo_surface_t* surface) {
    const int width = cairo_image_surface_get_width(surface);
    const int height = cairo_image_surface_get_height(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    unsigned char* const data = cairo_image_surface_get_data(surface);
    for (int y = 0; y < height; ++y) {
        const auto* row = reinterpret_cast<const uint32_t*>(data + ptrdiff_t{y} * stride);
        if (!std::all_of(row, row + width, [](uint32_t pixel) { return pixel >> 24 == 0xFF; })) {
            return surface;
        }
    }
    cairo_surface_t* opaque =
        cairo_image_surface_create_for_data(data, CAIRO_FORMAT_RGB24, width, height, stride);
    static const cairo_user_data_key_t kPixels{};
    const auto release = [](void* pixels) {
        cairo_surface_destroy(static_cast<cairo_surface_t*>(pixels));
    };
    if (cairo_surface_set_user_data(opaque, &kPixels, surface, release) != CAIRO_STATUS_SUCCESS) {
        cairo_surface_destroy(opaque);
        return surface;
    }
    return opaque;
}

/// Whether cairo finds the size of the picture, without which it would store the pixels.
bool hasPlainFrame(std::span<const uint8_t> file) {
    size_t at = 0;
    while (at + 1 < file.size() && file[at] == 0xFF) {
        const uint8_t marker = file[at + 1];
        const bool isFrame =
            marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (isFrame) {
            return at + 10 <= file.size();
        }
        const bool standsAlone = marker == 0x01 || (marker >= 0xD0 && marker <= 0xD9);
        if (standsAlone) {
            at += 2;
        } else if (marker == 0xFF || at + 4 > file.size()) {
            return false;
        } else {
            at += 2 + size_t{file[at + 2]} * 256 + file[at + 3];
        }
    }
    return false;
}

/// Fonts this large can't be loaded, and would spoil the whole file.
bool isTooLargeForFont(const SkMatrix& em) {
    constexpr float kLargestSize = 10000;
    const float size = std::max(
        {std::abs(em.get(0)), std::abs(em.get(1)), std::abs(em.get(3)), std::abs(em.get(4))});
    return !(size < kLargestSize);
}

}  // namespace

SkPdfSink::SkPdfSink(cairo_surface_t* surface) : SkCairoSink(surface, Medium::vectors) {}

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

void SkPdfSink::addClusters(const SkGlyphRun& run, const SkTypeface& face) {
    text_.clear();
    glyphs_.clear();
    clusters_.clear();
    std::u32string_view text = run.text;
    for (std::span<const SkGlyph> rest = run.glyphs; !rest.empty();) {
        const auto next = std::find_if(rest.begin() + 1, rest.end(), [](const SkGlyph& glyph) {
            return glyph.characterCount != 0;
        });
        const auto glyphs = rest.first(static_cast<size_t>(next - rest.begin()));
        rest = rest.subspan(glyphs.size());
        if (glyphs.front().characterCount == SkGlyph::kUnknownText) {
            addCluster(glyphs, face.textOf(glyphs.front().id), face);
            continue;
        }
        const auto count = static_cast<size_t>(glyphs.front().characterCount);
        addCluster(glyphs, text.substr(0, count), face);
        text.remove_prefix(std::min(count, text.size()));
    }
}

/// Readers of PDF files turn right-to-left text around character by character, so it is stored as
/// it is drawn, and whole with the letter that its marks belong to.
void SkPdfSink::addCluster(std::span<const SkGlyph> glyphs, std::u32string_view text,
                           const SkTypeface& face) {
    if (!std::ranges::all_of(glyphs, [](const SkGlyph& glyph) {
            return std::isfinite(glyph.x) && std::isfinite(glyph.y);
        })) {
        return;
    }
    const size_t before = text_.size();
    const bool turns = isRightToLeft(text);
    for (size_t i = 0; i < text.size(); ++i) {
        appendUtf8(text[turns ? text.size() - 1 - i : i], &text_);
    }
    for (const SkGlyph& glyph : glyphs) {
        glyphs_.push_back({glyph.id, glyph.x, glyph.y});
    }
    // They take a text to be as wide as from its first glyph to its last one, and see a space where
    // a mark that stands over the letter ends it.
    const bool isLetterWithMarks = std::ranges::all_of(
        glyphs.subspan(1), [&face](const SkGlyph& glyph) { return face.advanceOf(glyph.id) == 0; });
    const bool marksAreApart = turns || isLetterWithMarks;
    const auto count = static_cast<int>(glyphs.size());
    clusters_.push_back({static_cast<int>(text_.size() - before), marksAreApart ? 1 : count});
    for (int mark = 1; marksAreApart && mark < count; ++mark) {
        clusters_.push_back({0, 1});
    }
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
    if (!state.matrix.invert(nullptr) || !em.invert(nullptr)) {
        return;
    }
    addClusters(run, *face);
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
        strokePath(state, paint.outlineOf(run), pen);
    }
}

/// Null unless the file can be stored as it is.
cairo_surface_t* SkPdfSink::createPhotograph(const SkBitmap& bitmap) {
    const std::vector<uint8_t>* file = bitmap.jpegSource();
    if (!file || !hasPlainFrame(*file)) {
        return nullptr;
    }
    const int stride = cairo_format_stride_for_width(CAIRO_FORMAT_RGB24, bitmap.width());
    const size_t size = static_cast<size_t>(stride) * static_cast<size_t>(bitmap.height());
    if (size > blankSize_) {
        blanks_.emplace_back(std::calloc(size, 1), std::free);
        blankSize_ = size;
    }
    if (!blanks_.back()) {
        blankSize_ = 0;
        return nullptr;
    }
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        static_cast<unsigned char*>(blanks_.back().get()), CAIRO_FORMAT_RGB24, bitmap.width(),
        bitmap.height(), stride);
    if (!attachJpeg(surface, bitmap, {0, 0, bitmap.width(), bitmap.height()})) {
        cairo_surface_destroy(surface);
        return nullptr;
    }
    return surface;
}

cairo_surface_t* SkPdfSink::createSurface(const SkBitmap& bitmap, const SkIRect& part,
                                          const SkPaint& paint) {
    const bool isPlain = paint.getAlpha() == 255 && !paint.getColorFilter();
    const auto [first, last] = images_.equal_range(bitmap.identity());
    for (auto image = first; isPlain && image != last; ++image) {
        if (image->second.part == part) {
            return cairo_surface_reference(image->second.surface);
        }
    }
    const bool isWhole = part == SkIRect{0, 0, bitmap.width(), bitmap.height()};
    cairo_surface_t* surface = nullptr;
    if (bitmap.isFileOnly() && isPlain && isWhole) {
        surface = createPhotograph(bitmap);
    }
    if (!surface) {
        SkBitmap decoded;
        if (bitmap.isFileOnly() && !SkDecodeJpeg(*bitmap.jpegSource(), true, &decoded)) {
            return nullptr;
        }
        surface = SkCairoSink::createSurface(bitmap.isFileOnly() ? decoded : bitmap, part, paint);
        if (!surface || !isPlain) {
            return surface;
        }
        surface = dropOpaqueAlpha(surface);
        attachJpeg(surface, bitmap, part);
    }
    images_.emplace(bitmap.identity(), Image{bitmap, part, cairo_surface_reference(surface)});
    return surface;
}

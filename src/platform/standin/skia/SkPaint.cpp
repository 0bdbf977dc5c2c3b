/*
 * Turns the text and stroke settings of a paint into glyphs, lengths, outlines and bounds. Text
 * goes through addGlyphs(), which reads characters with TextReader, looks each one up in the
 * effective typeface and places it after the one before. Measuring, widths and text outlines are
 * taken from the run it fills or the end position it returns. Typeface values are in ems, so they
 * are multiplied by the text size here, and advances also by the horizontal scale.
 */
#include "platform/standin/skia/SkPaint.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

namespace {

// The outline that turns a regular face into a bold one, in ems.
constexpr float kBoldWidth = 0.03f;

/// Takes a text apart into characters. A character that begins before the end is taken whole, but
/// what only continues it is never looked for beyond the end.
class TextReader {
public:
    TextReader(const void* text, size_t byteLength, SkPaint::TextEncoding encoding)
        : bytes_(static_cast<const unsigned char*>(text)),
          end_(text ? byteLength : 0),
          encoding_(encoding) {}

    bool isAtEnd() const { return position_ >= end_; }

    char32_t next() {
        switch (encoding_) {
            case SkPaint::kUTF16_TextEncoding:
                return nextUtf16();
            case SkPaint::kUTF32_TextEncoding:
                return take<uint32_t>();
            case SkPaint::kGlyphID_TextEncoding:
                return take<uint16_t>();
            default:
                return nextUtf8();
        }
    }

private:
    template <typename Unit>
    Unit take() {
        Unit unit;
        // Copied bytewise because the text needn't be aligned for the unit.
        std::memcpy(&unit, bytes_ + position_, sizeof unit);
        position_ += sizeof unit;
        return unit;
    }

    // Joins a surrogate pair into one character: 0xD83D 0xDE00 gives 0x10000 + (0x3D << 10) +
    // 0x200 = 0x1F600. A half without its partner is returned as it is, and the unit after a lone
    // high half is put back to be read again.
    char32_t nextUtf16() {
        const char32_t high = take<uint16_t>();
        if (high < 0xD800 || high > 0xDBFF || isAtEnd()) {
            return high;
        }
        const size_t before = position_;
        const char32_t low = take<uint16_t>();
        if (low < 0xDC00 || low > 0xDFFF) {
            position_ = before;
            return high;
        }
        return 0x10000 + ((high - 0xD800) << 10) + (low - 0xDC00);
    }

    // A byte that begins no valid sequence stands for itself.
    char32_t nextUtf8() {
        const unsigned char lead = bytes_[position_++];
        // Leads 0xC0 and 0xC1 are left out because they could only begin overlong forms of ASCII.
        const int more = lead >= 0xF0 && lead < 0xF8   ? 3
                         : lead >= 0xE0 && lead < 0xF0 ? 2
                         : lead >= 0xC2 && lead < 0xE0 ? 1
                                                       : 0;
        if (more == 0 || end_ - position_ < static_cast<size_t>(more)) {
            return lead;
        }
        // The mask keeps the payload bits of the lead: five, four or three for one, two or three
        // further bytes. So 0xE2 0x82 0xAC starts with 2, grows to 0x82 and ends as 0x20AC.
        char32_t character = lead & (0x3F >> more);
        for (int i = 0; i < more; ++i) {
            const unsigned char byte = bytes_[position_ + static_cast<size_t>(i)];
            if ((byte & 0xC0) != 0x80) {
                return lead;
            }
            character = character << 6 | (byte & 0x3F);
        }
        // Moves on only once all the bytes have proved to be continuations; after a broken
        // sequence, reading resumes right behind the lead.
        position_ += static_cast<size_t>(more);
        return character;
    }

    const unsigned char* bytes_;
    size_t end_;
    size_t position_ = 0;
    SkPaint::TextEncoding encoding_;
};

}  // namespace

SkTypeface* SkPaint::effectiveTypeface() const {
    return typeface_ ? typeface_.get() : SkTypeface::GetDefault();
}

float SkPaint::addGlyphs(const void* text, size_t byteLength, float x, float y,
                         SkGlyphRun* run) const {
    const SkTypeface* typeface = effectiveTypeface();
    if (!typeface) {
        return x;
    }
    const float unit = textSize_ * textScaleX_;
    TextReader reader(text, byteLength, encoding_);
    while (!reader.isAtEnd()) {
        const char32_t code = reader.next();
        // A zero is padding, such as the upper half of a wide character taken for narrow text.
        if (code == 0) {
            continue;
        }
        const bool isGlyph = encoding_ == kGlyphID_TextEncoding;
        const SkTypeface::Letter letter = isGlyph
                                              ? SkTypeface::Letter{code, typeface->advanceOf(code)}
                                              : typeface->letterOf(code);
        // Text given as glyph numbers has no known characters, so such a glyph is marked and adds
        // nothing to the run's text; any other glyph stands for exactly one character of it.
        run->glyphs.push_back({letter.glyph, isGlyph ? SkGlyph::kUnknownText : 1, x, y});
        if (!isGlyph) {
            run->text += code;
        }
        x += letter.advance * unit;
    }
    return x;
}

float SkPaint::measureText(const void* text, size_t byteLength) const {
    SkGlyphRun run;
    return addGlyphs(text, byteLength, 0, 0, &run);
}

int SkPaint::getTextWidths(const void* text, size_t byteLength, float widths[]) const {
    SkGlyphRun run;
    addGlyphs(text, byteLength, 0, 0, &run);
    const std::vector<SkGlyph>& glyphs = run.glyphs;
    if (widths && !glyphs.empty()) {
        const SkTypeface* typeface = effectiveTypeface();
        std::transform(glyphs.begin(), glyphs.end(), widths, [&](const SkGlyph& glyph) {
            return typeface->advanceOf(glyph.id) * textSize_ * textScaleX_;
        });
    }
    // Can be less than the number of characters, since zeros yield no glyph.
    return static_cast<int>(glyphs.size());
}

float SkPaint::getFontMetrics(FontMetrics* metrics, float scale) const {
    const SkTypeface* typeface = effectiveTypeface();
    const SkTypeface::Metrics em = typeface ? typeface->metrics() : SkTypeface::Metrics();
    const float size = scale != 0 ? scale : textSize_;
    if (metrics) {
        *metrics = {em.top * size, em.ascent * size, em.descent * size, em.bottom * size,
                    em.leading * size};
    }
    // The ascent is negative, so subtracting it adds its height: -0.9, 0.2 and no leading at size
    // 10 give 11.
    return (em.descent - em.ascent + em.leading) * size;
}

void SkPaint::getTextPath(const void* text, size_t byteLength, float x, float y,
                          SkPath* path) const {
    SkGlyphRun run;
    addGlyphs(text, byteLength, x, y, &run);
    *path = outlineOf(run);
}

// The skew moves a point sideways in proportion to its height. At size 12 and skew -0.25, a point
// one em above the baseline, (0, -1), lands at (3, -12).
SkMatrix SkPaint::textMatrix() const {
    const float values[9] = {
        textSize_ * textScaleX_, textSize_ * textSkewX_, 0, 0, textSize_, 0, 0, 0, 1};
    SkMatrix matrix;
    matrix.set9(values);
    return matrix;
}

SkPath SkPaint::outlineOf(const SkGlyphRun& run) const {
    SkPath path;
    const SkTypeface* typeface = effectiveTypeface();
    const SkMatrix size = textMatrix();
    for (const SkGlyph& glyph : run.glyphs) {
        SkMatrix place = size;
        // Applied after the size, so that the glyph's position isn't scaled as well.
        place.postConcat(SkMatrix::Translate(glyph.x, glyph.y));
        path.addPath(typeface->outlineOf(glyph.id), place);
    }
    return path;
}

SkRect SkPaint::drawnBounds(const SkRect& bounds, const SkMatrix& matrix) const {
    SkRect reach = bounds.sorted();
    if (style_ != kFill_Style) {
        // A miter's tip may reach the limit times half the width from the line. The floor of 1.5
        // covers the corner of a square cap, which lies about 1.41 half widths away. Width 4 with
        // limit 4 gives a margin of 8.
        const float longestCorner = join_ == kMiter_Join ? std::max(strokeMiter_, 1.5f) : 1.5f;
        const float margin = strokeWidth_ / 2 * longestCorner;
        reach.outset(margin, margin);
    }
    // Mapped after the margin is added, because the stroke width scales with the matrix too.
    reach = matrix.mapRect(reach);
    // Room for smoothed edges and the thinnest line.
    reach.outset(2, 2);
    return reach;
}

// A face that is bold already gets no extra line. Otherwise the width follows the text size: 20
// gives 0.6.
float SkPaint::fakeBoldWidth() const {
    const SkTypeface* typeface = fakeBold_ ? effectiveTypeface() : nullptr;
    return typeface && !typeface->isBold() ? textSize_ * kBoldWidth : 0;
}

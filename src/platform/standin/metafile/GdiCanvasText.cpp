/*
 * Lays out and draws text. textStyle turns the selected font into a paint and a matrix, drawText
 * adds up the advances to find where each letter starts and then aligns and turns the whole line,
 * and drawLetters draws the letters or adds their outlines to the recorded path. Measuring and
 * drawing both ask typefaceFor, so a letter taken from another font is measured with the face that
 * draws it.
 */
#include <algorithm>
#include <cmath>
#include <cstdint>

#include "platform/standin/metafile/FontFinder.h"
#include "platform/standin/metafile/GdiCanvas.h"

namespace {

// Shared by textStyle and typefaceFor, so that both look for the same face.
FontFinder::Request requestOf(const GdiFont& font) {
    return {font.name, font.weight >= GdiFont::kBoldWeight, font.italic};
}

float lengthOf(float x, float y) {
    return std::hypot(x, y);
}

// Zero counts as positive, so scaling by the result never flattens the text.
float signOf(float number) {
    return number < 0 ? -1.f : 1.f;
}

}  // namespace

GdiCanvas::TextStyle GdiCanvas::textStyle() const {
    constexpr float kUsualPixels = 16;
    constexpr float kLeanOfItalics = -0.25f;
    const GdiFont& font = state_.font;
    const FontFinder::Request request = requestOf(font);
    const SkRefPtr<SkTypeface> typeface = FontFinder::Find(request);

    TextStyle style;
    // Units that run to the left or upwards don't mirror the letters.
    const SkPoint scale = state_.mapping.scale();
    style.matrix = state_.mapping.matrix();
    style.matrix.preConcat(SkMatrix::Scale(signOf(scale.x), signOf(scale.y)));
    // The lengths in pixels of one unit across and one unit down, which hold for a turned mapping
    // as well. With 2 and 1 the letters are scaled by 0.5 across, so 10 units make 10 pixels both
    // ways.
    const float unitX = lengthOf(style.matrix.get(0), style.matrix.get(3));
    const float unitY = lengthOf(style.matrix.get(1), style.matrix.get(4));

    SkPaint& paint = style.paint;
    paint.setAntiAlias(true);
    paint.setTextEncoding(SkPaint::kUTF32_TextEncoding);
    paint.setColor(state_.textColor);
    paint.setTypeface(typeface.get());
    paint.setFakeBoldText(request.isBold && typeface && !typeface->isBold());
    paint.setTextSkewX(request.isItalic && typeface && !typeface->isItalic() ? kLeanOfItalics : 0);
    // Letters keep their shape when the units aren't square.
    paint.setTextScaleX(unitX > 0 && unitY > 0 ? unitY / unitX : 1);

    // Metrics at size 1 are shares of the size, so they can both find the size and be multiplied
    // by it afterwards.
    paint.setTextSize(1);
    SkPaint::FontMetrics metrics;
    paint.getFontMetrics(&metrics);
    float size = -font.height;
    // A negative height is the size itself; a positive one spans ascent and descent. With -0.9 and
    // 0.3, a height of 24 gives a size of 20. The lower bound keeps a font with no usable metrics
    // from growing without limit.
    if (font.height > 0) {
        size = font.height / std::max(metrics.descent - metrics.ascent, 0.1f);
    } else if (font.height == 0) {
        size = kUsualPixels / std::abs(scale.y);
    }
    paint.setTextSize(size);
    style.ascent = -metrics.ascent * size;
    style.descent = metrics.descent * size;
    return style;
}

// May replace the character by the code under which the returned face has it, so callers pass a
// copy and then use both together. If no face has a glyph for it, the font's own face is returned.
SkRefPtr<SkTypeface> GdiCanvas::typefaceFor(char32_t* character) const {
    const FontFinder::Request request = requestOf(state_.font);
    const SkRefPtr<SkTypeface> typeface = FontFinder::Find(request);
    if (!typeface || typeface->glyphOf(*character) != 0) {
        return typeface;
    }
    // Fonts of symbols keep them in the private area, by their old codes.
    constexpr char32_t kPrivate = 0xF000;
    const char32_t code = GdiSymbolCode(*character, state_.font);
    if (code != 0 && typeface->glyphOf(code + kPrivate) != 0) {
        *character = code + kPrivate;
        return typeface;
    }
    const SkRefPtr<SkTypeface> other = FontFinder::FindFor(*character, request);
    return other ? other : typeface;
}

void GdiCanvas::drawText(const Text& text) {
    const TextStyle style = textStyle();
    const SkPaint& paint = style.paint;
    std::vector<float> places;
    float width = 0;
    size_t unit = 0;
    for (const GdiLetter& letter : text.letters) {
        places.push_back(width);
        const size_t end = unit + letter.units;
        // A letter may take several units and then gets the sum of their advances. When too few
        // are left for it, it is measured instead.
        if (end <= text.advances.size()) {
            for (; unit < end; ++unit) {
                width += text.advances[unit];
            }
        } else {
            char32_t character = letter.character;
            SkPaint shown = paint;
            shown.setTypeface(typefaceFor(&character).get());
            width += shown.measureText(&character, sizeof character);
        }
        unit = end;
    }

    const uint32_t align = state_.textAlign;
    // Copied before the position moves on, so this text still starts at the old place.
    const SkPoint at = align & GdiState::kUpdatePosition ? state_.position : text.at;
    if (align & GdiState::kUpdatePosition) {
        state_.position.x += width;
    }
    // kCenter serves as the mask because it includes the bit of kRight; testing kRight alone would
    // also match centred text.
    const uint32_t side = align & GdiState::kCenter;
    const float left = side == GdiState::kCenter  ? -width / 2
                       : side == GdiState::kRight ? -width
                                                  : 0;
    const uint32_t line = align & GdiState::kBaseline;
    // How far the baseline lies below the point. With an ascent of 18 and a descent of 6 it is 18
    // when the point is at the top and -6 when it is at the bottom.
    const float baseline = line == GdiState::kBaseline ? 0
                           : line == GdiState::kBottom ? -style.descent
                                                       : style.ascent;

    TextStyle placed = style;
    // The point is mapped without the change of signs in the text's matrix, which would put it on
    // the wrong side. Only the difference to the text's origin is then added.
    const SkPoint pixel = state_.mapping.matrix().mapPoint(at);
    const SkPoint origin = style.matrix.mapPoint({0, 0});
    placed.matrix.postConcat(SkMatrix::Translate(pixel.x - origin.x, pixel.y - origin.y));
    SkMatrix turn;
    // The escapement is in tenths of a degree, counterclockwise, while setRotate turns clockwise:
    // 900 becomes -90, and the text runs upwards. The alignment is concatenated after it and so
    // acts first, which makes the text turn about its point.
    turn.setRotate(-static_cast<float>(state_.font.escapement) / 10);
    placed.matrix.preConcat(turn);
    placed.matrix.preConcat(SkMatrix::Translate(left, baseline));

    if (text.options & Text::kOpaque) {
        fillRect(text.frame, {.color = state_.backgroundColor});
    }
    // A recorded path takes the outlines alone, without background, clip or lines.
    if (recordsPath_) {
        drawLetters(text, placed, places);
        return;
    }
    canvas_.save();
    if (text.options & Text::kClipped) {
        clipRect(text.frame, SkRegion::kIntersect_Op);
    }
    canvas_.setMatrix(placed.matrix);
    SkPaint plain;
    // Drawn in the text's own units, so it turns with the text. A filled frame takes its place.
    if (state_.isOpaque && (text.options & Text::kOpaque) == 0) {
        plain.setColor(state_.backgroundColor);
        canvas_.drawRect({0, -style.ascent, width, style.descent}, plain);
    }
    drawLetters(text, placed, places);

    // Lines below and through the text, as parts of its size.
    constexpr float kThickness = 0.06f;
    constexpr float kBelow = 0.1f;
    constexpr float kThrough = -0.28f;
    const float size = paint.getTextSize();
    plain.setColor(state_.textColor);
    plain.setAntiAlias(true);
    // With a size of 50 the underline runs from 5 to 8 below the baseline, and the other line from
    // 14 to 11 above it.
    if (state_.font.underline) {
        canvas_.drawRect({0, kBelow * size, width, (kBelow + kThickness) * size}, plain);
    }
    if (state_.font.strikeOut) {
        canvas_.drawRect({0, kThrough * size, width, (kThrough + kThickness) * size}, plain);
    }
    canvas_.restore();
}

void GdiCanvas::drawLetters(const Text& text, const TextStyle& style,
                            std::span<const float> places) {
    SkPaint paint = style.paint;
    const double size = double{paint.getTextSize()} * style.matrix.meanScale();
    const double largest = double{static_cast<double>(target_.width())} * target_.height();
    // Each letter is charged for its square in pixels, at most the whole target. The first one
    // that is refused ends the text, and the rest is left out.
    for (size_t i = 0; i < text.letters.size() && spend(std::min(size * size, largest)); ++i) {
        char32_t character = text.letters[i].character;
        if (text.options & Text::kGlyphs) {
            paint.setTextEncoding(SkPaint::kGlyphID_TextEncoding);
        } else {
            paint.setTypeface(typefaceFor(&character).get());
        }
        // A glyph number is read from the first two bytes of the character, its low half on a
        // little-endian processor. It means something only in the font's own face, so no other is
        // looked for.
        const size_t length = text.options & Text::kGlyphs ? sizeof(uint16_t) : sizeof character;
        if (recordsPath_) {
            SkPath outline;
            paint.getTextPath(&character, length, places[i], 0, &outline);
            // record takes pixels, while drawText on the canvas relies on the caller having set
            // the same matrix there.
            outline.transform(style.matrix);
            record(outline);
        } else {
            canvas_.drawText(&character, length, places[i], 0, paint);
        }
    }
}

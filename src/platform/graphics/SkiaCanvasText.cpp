/*
 * Draws characters, strings and placed glyphs, along with effects such as shadow, relief and
 * outline. For a single character it first settles which font can show it, and changes the
 * typeface and text scale for the length of that draw. Text and glyphs then take the same way: a
 * callable that draws once at a horizontal offset goes to DrawEffects, which runs it for the
 * copies behind and reports whether the plain text must follow. Typeface, scale and colour live in
 * the shared paint, so temporary changes have to be undone before the next draw.
 */
#include "platform/graphics/SkiaCanvas.h"

#include <cmath>

#include "fonts/FontManager.h"
#include "platform/graphics/SkiaPaintGuard.h"

namespace qro_ni {

namespace {

constexpr unsigned int SHADOW_COLOR = 0xFFC0C0C0;
constexpr unsigned int RELIEF_COLOR = 0xFF808080;
constexpr unsigned int HOLLOW_COLOR = 0xFFFFFFFF;

// The text scale at which a character of another font takes about the width that its own font would
// have given it. `ratio` is the width in its own font over that in the other one.
float FitTextScale(float scale, float ratio) {
    // Catches what a division by a zero advance leaves behind, infinity or NaN, as well as zero
    // and negative ratios.
    if (!std::isfinite(ratio) || !(ratio > 0))
        return scale;
    // Text that is already scaled changes only when the widths differ by a fifth or more: a scale
    // of 0.5 becomes 0.65 at a ratio of 1.3 but stays 0.5 at 1.1.
    if (scale != 1)
        return ratio >= 1.2f || ratio <= 0.8f ? ratio * scale : scale;
    // Unscaled text gets one of four fixed steps: ratios of 0.7, 0.8, 1 and 1.3 give 0.73, 0.86, 1
    // and 1.18.
    if (ratio <= 0.75f)
        return 0.73f;
    if (ratio <= 0.86f)
        return 0.86f;
    return ratio < 1.2f ? 1 : 1.18f;
}

}  // namespace

void SkiaCanvas::DrawChar(char16_t character, float x, float y) {
    DrawChar(static_cast<char32_t>(character), x, y);
}

void SkiaCanvas::DrawChar(char32_t character, float x, float y) {
    SkiaAttribute& attribute = Current();
    qro_common::FontManager* fonts = GetFontManager();
    // Glyph numbers aren't characters, so no other font can be searched for them.
    if (!fonts || attribute.GetTextEncoding() == SkiaAttribute::GLYPH_ID) {
        DrawFontEffect(character, x, y, SHADOW_COLOR);
        return;
    }
    const bool bold = attribute.HasFlag(SkiaAttribute::BOLD);
    const bool italic = attribute.HasFlag(SkiaAttribute::ITALIC);
    const int font = attribute.GetFontIndex();
    // These copies may be changed by the font manager. `font` and `character` keep what was asked
    // for, because the width ratio needs both sides.
    int shownFont = font;
    unsigned int shown = character;
    const bool substituted = fonts->ConfirmVisibleChar(shownFont, shown, bold, italic);
    const bool lacksStyle = fonts->LacksStyledChar(shownFont, shown, bold, italic);
    if (!substituted && !lacksStyle) {
        DrawFontEffect(static_cast<char32_t>(shown), x, y, SHADOW_COLOR);
        return;
    }
    const float ratio = fonts->GetCharAdvanceRatio(font, character, bold, italic) /
                        fonts->GetCharAdvanceRatio(shownFont, shown, bold, italic);
    SkPaint& paint = attribute.GetSkPaint();
    const float scale = paint.getTextScaleX();
    // Keeps a reference of its own, since the paint gives up this typeface when another is set,
    // and it has to be put back after the draw.
    const SkiaRef<SkTypeface> typeface = ShareSkiaRef(paint.getTypeface());
    attribute.SetSkTypeface(lacksStyle ? attribute.FindPlainSkTypeface(shownFont)
                                       : attribute.FindSkTypeface(shownFont));
    paint.setTextScaleX(FitTextScale(scale, ratio));
    DrawFontEffect(static_cast<char32_t>(shown), x, y, SHADOW_COLOR);
    paint.setTextScaleX(scale);
    attribute.SetSkTypeface(typeface.get());
}

void SkiaCanvas::DrawFontEffect(char16_t character, float x, float y, unsigned int argb) {
    DrawFontEffect(static_cast<char32_t>(character), x, y, argb);
}

void SkiaCanvas::DrawFontEffect(char32_t character, float x, float y, unsigned int) {
    DrawText(Span(&character, 1), x, y, true);
}

void SkiaCanvas::DrawText(const SkiaTextSpan& span, float x, float y, bool whole) {
    // `whole` decides only about the plain text; effect copies draw the span in one call.
    const auto draw = [&](float offset) { DrawSpan(span, x + offset, y); };
    if (!DrawEffects(draw))
        return;
    if (whole)
        draw(0);
    else
        DrawCharacters(span, x, y);
}

unsigned int SkiaCanvas::FindGlyph(char32_t character) {
    const SkTypeface* typeface = Paint().getTypeface();
    return typeface ? typeface->glyphOf(character) : 0;
}

void SkiaCanvas::DrawGlyphs(std::span<const PlacedGlyph> glyphs, std::u32string_view text) {
    glyphs_.glyphs.clear();
    for (const PlacedGlyph& glyph : glyphs)
        glyphs_.glyphs.push_back({glyph.id, 0, glyph.x, glyph.y});
    // Has to come before front(), which needs at least one glyph.
    if (glyphs.empty())
        return;
    // The first glyph carries the character count of the whole run and the others keep 0, so three
    // glyphs for two characters get 2, 0 and 0.
    glyphs_.glyphs.front().characterCount =
        text.empty() ? SkGlyph::kUnknownText : static_cast<int>(text.size());
    glyphs_.text = text;
    const auto draw = [&](float offset) {
        // Counts from the caller's positions each time, so that the offsets of several copies
        // don't add up.
        for (size_t i = 0; i < glyphs.size(); ++i)
            glyphs_.glyphs[i].x = glyphs[i].x + offset;
        canvas_->drawGlyphs(glyphs_, Paint());
    };
    if (DrawEffects(draw))
        draw(0);
}

// Draws the copies that lie behind the text. The flags are tested one after another, so several
// effects can be combined, and engraving uses the offset of embossing with the opposite sign. An
// outline takes the place of the plain text, hence the false at the end.
template <typename Draw>
bool SkiaCanvas::DrawEffects(const Draw& draw) {
    const SkiaAttribute& attribute = Current();
    const float size = attribute.GetFontSize();
    const auto drawCopy = [&](float offset, unsigned int argb) {
        DrawColored(argb, [&] { draw(offset); });
    };
    if (attribute.HasFlag(SkiaAttribute::SHADOW))
        drawCopy(size / SHADOW_DISTANCE, SHADOW_COLOR);
    if (attribute.HasFlag(SkiaAttribute::EMBOSS))
        drawCopy(size / EMBOSS_DISTANCE, RELIEF_COLOR);
    if (attribute.HasFlag(SkiaAttribute::ENGRAVE))
        drawCopy(-size / EMBOSS_DISTANCE, RELIEF_COLOR);
    if (!attribute.HasFlag(SkiaAttribute::OUTLINE))
        return true;
    DrawStroked(size / SHADOW_DISTANCE, [&] { draw(0); });
    return false;
}

template <typename Draw>
void SkiaCanvas::DrawColored(unsigned int argb, const Draw& draw) {
    // Must come before the colour change, so that the plain text drawn after the copies has its
    // own colour again.
    const SkiaPaintGuard guard(Paint());
    Paint().setColor(argb);
    draw();
}

template <typename Draw>
void SkiaCanvas::DrawStroked(float strokeWidth, const Draw& draw) {
    const SkiaPaintGuard guard(Paint(), SkPaint::kStroke_Style);
    Paint().setStrokeWidth(strokeWidth / STROKE_OUTLINE);
    draw();
}

void SkiaCanvas::DrawSpan(const SkiaTextSpan& span, float x, float y) {
    SkPaint& paint = Paint();
    // Set for each span, because the text is passed as bytes and the encoding tells how to read
    // them.
    paint.setTextEncoding(span.GetEncoding());
    canvas_->drawText(span.GetText(), span.GetByteCount(), x, y, paint);
}

// Takes the span by value, as TakeCharacter uses it up. Each character starts where the measured
// width of the one before ends.
void SkiaCanvas::DrawCharacters(SkiaTextSpan span, float x, float y) {
    while (!span.IsEmpty()) {
        const SkiaTextSpan character = span.TakeCharacter();
        DrawSpan(character, x, y);
        x += Current().GetStringWidth(character);
    }
}

void SkiaCanvas::DrawCopy(const SkiaTextSpan& span, float x, float y, float offset,
                          unsigned int argb) {
    DrawColored(argb, [&] { DrawSpan(span, x + offset, y); });
}

void SkiaCanvas::DrawOutline(const SkiaTextSpan& span, float x, float y, float strokeWidth) {
    DrawStroked(strokeWidth, [&] { DrawSpan(span, x, y); });
}

void SkiaCanvas::DrawHollowText(const SkiaTextSpan& span, float x, float y) {
    SkPaint& paint = Paint();
    // Read before white replaces it, since the outline is drawn in the text's own colour on top of
    // the white filling.
    const SkColor color = paint.getColor();
    const SkiaPaintGuard guard(paint, SkPaint::kFill_Style);
    paint.setColor(HOLLOW_COLOR);
    DrawSpan(span, x, y);
    SkPath outline;
    paint.getTextPath(span.GetText(), span.GetByteCount(), x, y, &outline);
    paint.setStyle(SkPaint::kStroke_Style);
    paint.setColor(color);
    canvas_->drawPath(outline, paint);
}

}  // namespace qro_ni

/*
 * Turns a font's design units into twips for the size that was set. Index, size and style must be
 * set before Measure, whose results stay as they are until it runs again.
 */
#include "text/measure/FontMeasurer.h"

#include <cstdlib>

#include "fonts/Font.h"
#include "fonts/FontManager.h"
#include "fonts/metrics/FontMetrics.h"

namespace qro_text_ctrl {

FontMeasurer::FontMeasurer() : fontManager_(qro_common::FontManager::instance) {}

const qro_common::FontMetrics* FontMeasurer::ResolveFontMetrics() {
    return fontManager_->GetFontMetrics(fontIndex_, bold_, italic_);
}

float FontMeasurer::GetCharacterWidth(uint32_t codePoint) {
    return fontManager_->GetCharAdvanceRatio(fontIndex_, codePoint, bold_, italic_) * size_;
}

void FontMeasurer::Measure() {
    // Cleared first, so the early return below leaves zeros and not the last font's values.
    unitsPerEm_ = ascent_ = descent_ = leading_ = 0;

    const qro_common::FontMetrics* metrics = ResolveFontMetrics();
    if (!metrics)
        metrics = fontManager_->ResolveFontMetrics(fontIndex_);
    // Bitmap fonts and damaged ones have no em.
    if (!metrics || metrics->unitsPerEm == 0)
        return;

    float ascent = metrics->ascent;
    // The sign is dropped because fonts often store the descent as a negative number.
    float descent = static_cast<float>(std::abs(metrics->descent));
    float leading = metrics->lineGap;
    const qro_common::Font* font = fontManager_->GetFont(fontIndex_);
    if (font && font->cjk) {
        // East Asian lines are set wider, by the same amount above and below.
        constexpr float WIDENING = 0.15f;
        leading = (ascent + descent) * WIDENING;
        descent += leading;
    }
    // The ascent now includes the leading. A cjk font with 880 and 120 gets leading 150, ascent
    // 1030 and descent 270.
    ascent += leading;

    unitsPerEm_ = metrics->unitsPerEm;
    ascent_ = ascent / unitsPerEm_ * size_;
    descent_ = descent / unitsPerEm_ * size_;
    leading_ = leading / unitsPerEm_ * size_;
}

}  // namespace qro_text_ctrl

/*
 * Sets up four measurers, one for each font slot of a run, and collects their line metrics.
 * SetRunFontsSize comes first; GetMeasurer then gives the measurer for a character type, still set
 * to that font, size and style. The next SetRunFontsSize changes the same measurers, so a
 * reference kept from before follows it.
 */
#include "text/measure/RunFontsMeasureInfo.h"

#include "base/characters/CharacterType.h"
#include "base/environment/Environment.h"
#include "text/measure/CSFontMeasurer.h"
#include "text/measure/FontSizeStorage.h"
#include "text/measure/RunFontsSize.h"

namespace qro_text_ctrl {

RunFontsMeasureInfo::RunFontsMeasureInfo() {
    if (qro_base::Environment::GetInstance()->GetSupportBidi())
        csMeasurer_ = std::make_unique<CSFontMeasurer>();
    else
        csMeasurer_ = std::make_unique<FontMeasurer>();
}

RunFontsMeasureInfo::~RunFontsMeasureInfo() = default;

void RunFontsMeasureInfo::SetRunFontsSize(const qro_renderer::FontSizeStorage& fontSizes,
                                          const RunFontsSize& sizes) {
    // Only the address is kept, so the sizes must outlive its use.
    current_ = &sizes;
    metrics_ = RunFontsMetrics();
    Measure(fontSizes, sizes.GetAsciiSize(), asciiMeasurer_, metrics_.ascii);
    Measure(fontSizes, sizes.GetHAnsiSize(), hAnsiMeasurer_, metrics_.hAnsi);
    Measure(fontSizes, sizes.GetEastAsiaSize(), eastAsiaMeasurer_, metrics_.eastAsia);
    Measure(fontSizes, sizes.GetCsSize(), *csMeasurer_, metrics_.cs);
}

void RunFontsMeasureInfo::Measure(const qro_renderer::FontSizeStorage& fontSizes, int fontSizeIndex,
                                  FontMeasurer& measurer, qro_renderer::FontMetricsInt& metrics) {
    constexpr float TWIPS_PER_POINT = 20;
    // Throws for an index that was never registered, which leaves the slots after it at their
    // fresh values.
    const qro_renderer::FontSize& fontSize = fontSizes.Get(fontSizeIndex);
    measurer.SetFontIndex(fontSize.GetFontIndex());
    // The measurer works in twips: 12 points become 240.
    measurer.SetSize(fontSize.GetSize() * TWIPS_PER_POINT);
    measurer.SetStyle(fontSize.GetBold(), fontSize.GetItalic());
    measurer.Measure();
    metrics.ascent = measurer.GetAscent();
    metrics.descent = measurer.GetDescent();
    metrics.leading = measurer.GetLeading();
}

FontMeasurer& RunFontsMeasureInfo::GetMeasurer(int charType) {
    // Expects the bare type, already masked with TYPE_MASK; other values get the hAnsi measurer,
    // just as RunFonts::GetSlot falls back to H_ANSI.
    switch (charType) {
        case qro_base::CharacterType::TYPE_BASIC:
            return asciiMeasurer_;
        case qro_base::CharacterType::TYPE_EAST_ASIAN:
            return eastAsiaMeasurer_;
        case qro_base::CharacterType::TYPE_COMPLEX:
            return *csMeasurer_;
        default:
            return hAnsiMeasurer_;
    }
}

}  // namespace qro_text_ctrl

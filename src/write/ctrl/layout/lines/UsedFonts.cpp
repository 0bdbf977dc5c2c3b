/*
 * Maps a class of characters to one of the four fonts of a run, and finds the tallest font among
 * those marked as used. The results refer into the metrics passed in, so they last no longer than
 * those.
 */
#include "write/ctrl/layout/lines/UsedFonts.h"

#include "text/measure/RunFontsMetrics.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_renderer::FontMetricsInt;

namespace {

// The order has to match the indexes of GetIndex, which also index used_.
std::array<const FontMetricsInt*, 4> getFonts(const qro_text_ctrl::RunFontsMetrics& metrics) {
    return {&metrics.ascii, &metrics.hAnsi, &metrics.eastAsia, &metrics.cs};
}

}  // namespace

size_t UsedFonts::GetIndex(int charType) {
    switch (charType) {
        case CharacterType::TYPE_LATIN:
            return 1;
        case CharacterType::TYPE_EAST_ASIAN:
            return 2;
        case CharacterType::TYPE_COMPLEX:
            return 3;
        default:
            return 0;
    }
}

const FontMetricsInt& UsedFonts::GetMetrics(const qro_text_ctrl::RunFontsMetrics& metrics,
                                            int charType) {
    return *getFonts(metrics)[GetIndex(charType)];
}

const FontMetricsInt& UsedFonts::GetTallest(const qro_text_ctrl::RunFontsMetrics& metrics) const {
    const auto fonts = getFonts(metrics);
    const FontMetricsInt* tallest = nullptr;
    for (size_t font = 0; font < fonts.size(); ++font) {
        // The sum of ascent and descent decides. Of 200 + 50 and 220 + 30, both 250, the earlier
        // font stays.
        if (used_[font] && (!tallest || fonts[font]->ascent + fonts[font]->descent >
                                            tallest->ascent + tallest->descent))
            tallest = fonts[font];
    }
    return tallest ? *tallest : *fonts.front();
}

}  // namespace qro_write_ctrl

#pragma once

#include "text/measure/FontMeasurer.h"

namespace qro_text_ctrl {

// Measures complex-script text by its glyphs, in the installed font that shapes it.
class CSFontMeasurer final : public FontMeasurer {
public:
    using FontMeasurer::GetCharacterWidth;

    const qro_common::FontMetrics* ResolveFontMetrics() override;
    float GetCharacterWidth(const CharInfo& c) override;
};

}  // namespace qro_text_ctrl

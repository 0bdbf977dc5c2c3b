#pragma once

#include "text/measure/FontMeasurer.h"

namespace qro_text_ctrl {

// Measures the fonts of complex scripts by the installed font that stands for them.
class CSFontMeasurer final : public FontMeasurer {
public:
    const qro_common::FontMetrics* ResolveFontMetrics() override;
};

}  // namespace qro_text_ctrl

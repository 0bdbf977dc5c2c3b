#include "text/measure/CSFontMeasurer.h"

#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/metrics/FontMetrics.h"
#include "text/shaping/CharInfo.h"

namespace qro_text_ctrl {

const qro_common::FontMetrics* CSFontMeasurer::ResolveFontMetrics() {
    const qro_common::FontInfo* font =
        fontManager_->ResolveSystemFontInfo(fontIndex_, bold_, italic_);
    return font ? font->metrics.get() : nullptr;
}

float CSFontMeasurer::GetCharacterWidth(const CharInfo& c) {
    // The glyph of the character before it covers a character without one.
    if (c.glyph < 0)
        return 0;
    return fontManager_->GetGlyphAdvanceRatio(fontIndex_, c.face,
                                              static_cast<unsigned int>(c.glyph), bold_, italic_) *
           size_;
}

}  // namespace qro_text_ctrl

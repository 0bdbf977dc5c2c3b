/*
 * Finds metrics through the installed font that is resolved for the index and style.
 */
#include "text/measure/CSFontMeasurer.h"

#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/metrics/FontMetrics.h"

namespace qro_text_ctrl {

const qro_common::FontMetrics* CSFontMeasurer::ResolveFontMetrics() {
    const qro_common::FontInfo* font =
        fontManager_->ResolveSystemFontInfo(fontIndex_, bold_, italic_);
    // Null sends Measure to its fallback.
    return font ? font->metrics.get() : nullptr;
}

}  // namespace qro_text_ctrl

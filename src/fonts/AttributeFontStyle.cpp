#include "common/renderer/Attribute.h"

#include "fonts/FontManager.h"

namespace qro_renderer {

// Lives with the fonts, because the paint state itself knows nothing of them.
void Attribute::SetFontStyle(int font, signed char script, bool bold, bool italic) {
    const qro_common::FontManager* manager = qro_common::FontManager::instance;
    SetFlag(BOLD, bold || (manager && manager->IsFontBold(font)));
    SetFlag(ITALIC, italic);
    SetFlag(PAINT_CHANGED, true);
    fontIndex_ = font;
    script_ = script;
}

}  // namespace qro_renderer

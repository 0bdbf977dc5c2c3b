#include "drawing/ctrl/layout/GeoTextOutline.h"

#include "base/characters/CharacterType.h"
#include "base/environment/RequireMemory.h"
#include "common/graphics/AffineTransform.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "drawing/model/GeoTextFormat.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "fonts/metrics/FontMetrics.h"

namespace qro_drawing_ctrl {

using qro_graphics::Path;

namespace {

// Answers how far the next character stands behind this one, in the units of the outline.
float AddCharacter(qro_common::FontManager& fonts, const qro_drawing::GeoTextFormat& format,
                   char16_t character, float x, float y, Path& outline) {
    int font = format.GetFontIndex();
    if (font < 0) {
        font = fonts.GetDefaultFontIndexByCharType(qro_base::CharacterType::charTypes[character] &
                                                   qro_base::CharacterType::TYPE_MASK);
    }
    unsigned int code = character;
    fonts.ConfirmVisibleChar(font, code, format.GetBold(), format.GetItalic());
    const qro_common::FontInfo* info =
        fonts.ResolveSystemFontInfo(font, format.GetBold(), format.GetItalic());
    const std::unique_ptr<Path> glyph(qro_graphics::PathFactory::instance->Create());
    float advance = 0;
    float baseline = 0;
    if (!info || fonts.OutlineToPath(info, code, advance, baseline, glyph.get()) != 0)
        return 0;
    glyph->Close();
    const float unitsPerEm = info->metrics ? info->metrics->unitsPerEm : GeoTextOutline::EM;
    const float scale = GeoTextOutline::EM / unitsPerEm;
    qro_graphics::AffineTransform place;
    place.Translate(x, y);
    place.Scale(scale, scale);
    glyph->TransForm(place);
    outline.AddPath(*glyph);
    return advance * scale;
}

}  // namespace

std::unique_ptr<Path> GeoTextOutline::Create(const qro_drawing::GeoTextFormat& format) {
    std::unique_ptr<Path> outline(qro_graphics::PathFactory::instance->Create());
    qro_common::FontManager* const fonts = qro_common::FontManager::instance;
    float x = 0;
    float y = format.GetFontSize();
    for (const char16_t character : format.GetText()) {
        // Some hundred letters; in one line, nobody could read more.
        constexpr int MOST_SEGMENTS = 12000;
        if (outline->GetSegmentCount() > MOST_SEGMENTS)
            break;
        qro_base::RequireMemory();
        if (character == u'\n') {
            x = 0;
            y += EM;
        } else if (character != u'\r' && fonts) {
            x += AddCharacter(*fonts, format, character, x, y, *outline);
        }
    }
    return outline;
}

}  // namespace qro_drawing_ctrl

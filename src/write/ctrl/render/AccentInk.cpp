/*
 * Asks the font manager which fonts can show a letter and its accent, and measures the ink of
 * single characters. The functions keep no state. They start from the font index of a FontSize and
 * let ConfirmVisibleChar replace it by the font that shows the character, so their answers hold
 * for the font that is used and not just for the one that was asked for.
 */
#include "write/ctrl/render/AccentInk.h"

#include <algorithm>
#include <iterator>
#include <memory>

#include "base/characters/CharacterType.h"
#include "common/graphics/Path.h"
#include "common/graphics/PathFactory.h"
#include "fonts/FontManager.h"
#include "fonts/metrics/FontMetrics.h"
#include "text/measure/FontSizeStorage.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_common::FontManager;

bool AccentInk::HasSameFont(const qro_renderer::FontSize& font, uint32_t letter,
                            uint32_t accented) {
    FontManager* fonts = FontManager::instance;
    // Without a font manager nothing speaks against the font, so the answer is true.
    if (!fonts)
        return true;
    int letterFont = font.GetFontIndex();
    int accentedFont = letterFont;
    fonts->ConfirmVisibleChar(letterFont, letter, font.GetBold(), font.GetItalic());
    // ConfirmVisibleChar may replace the character as well as the font. The copy shows whether the
    // accented one was kept; a substitute in the same font doesn't count.
    const uint32_t wanted = accented;
    fonts->ConfirmVisibleChar(accentedFont, accented, font.GetBold(), font.GetItalic());
    return letterFont == accentedFont && accented == wanted;
}

bool AccentInk::FindSharedFont(const qro_renderer::FontSize& font, uint32_t letter, uint32_t accent,
                               int& shared, float& stretch) {
    FontManager* fonts = FontManager::instance;
    if (!fonts)
        return false;
    const auto findFont = [&](uint32_t code) {
        int shown = font.GetFontIndex();
        fonts->ConfirmVisibleChar(shown, code, font.GetBold(), font.GetItalic());
        return shown;
    };
    // The accent's own font comes last: it may be made for another script, with larger letters.
    const int candidates[] = {
        findFont(letter), fonts->GetDefaultFontIndexByCharType(CharacterType::TYPE_BASIC),
        fonts->GetDefaultFontIndexByCharType(CharacterType::TYPE_LATIN), findFont(accent)};
    // Takes the first candidate that has both characters, so the order of the list is the order of
    // preference. The font manager's own search is used when none of them does.
    const auto found = std::ranges::find_if(candidates, [&](int candidate) {
        return HasCharacter(candidate, letter) && HasCharacter(candidate, accent);
    });
    const int index = found != std::end(candidates)
                          ? *found
                          : fonts->FindAccentingFont(font.GetFontIndex(), letter, accent);
    if (index < 0)
        return false;
    const auto measure = [&](int fontIndex) {
        return fonts->GetCharAdvanceRatio(fontIndex, letter, font.GetBold(), font.GetItalic());
    };
    const float width = measure(index);
    shared = index;
    // If the letter's advance ratio is 0.6 in the font asked for and 0.5 in the shared one, the
    // stretch is 1.2. A letter without width can't be divided by and stays as it is.
    stretch = width > 0 ? measure(font.GetFontIndex()) / width : 1;
    return true;
}

bool AccentInk::HasCharacter(int fontIndex, uint32_t code) {
    return FontManager::instance && FontManager::instance->IsVisibleChar(fontIndex, code);
}

qro_graphics::Rect AccentInk::GetBounds(const qro_renderer::FontSize& font, uint32_t code) {
    constexpr float TWIPS_PER_POINT = 20;
    FontManager* fonts = FontManager::instance;
    if (!fonts || !qro_graphics::PathFactory::instance)
        return {};
    int index = font.GetFontIndex();
    fonts->ConfirmVisibleChar(index, code, font.GetBold(), font.GetItalic());
    const std::unique_ptr<qro_graphics::Path> path(qro_graphics::PathFactory::instance->Create());
    float x = 0;
    float y = 0;
    const qro_common::FontInfo* file =
        fonts->ResolveSystemFontInfo(index, font.GetBold(), font.GetItalic());
    const qro_common::FontMetrics* metrics =
        fonts->GetFontMetrics(index, font.GetBold(), font.GetItalic());
    // The check for 0 units keeps the division below valid. A result other than 0 from
    // OutlineToPath gives empty bounds too.
    if (!file || !metrics || metrics->unitsPerEm == 0 ||
        fonts->OutlineToPath(file, code, x, y, path.get()) != 0)
        return {};
    // Twips for one unit of the font's design: at 12 points and 2000 units per em it is 12 * 20 /
    // 2000 = 0.12, so ink 1000 units wide measures 120 twips.
    const float unit = font.GetSize() * TWIPS_PER_POINT / static_cast<float>(metrics->unitsPerEm);
    const qro_graphics::Rect ink = path->GetBounds();
    return {ink.x * unit, ink.y * unit, ink.width * unit, ink.height * unit};
}

}  // namespace qro_write_ctrl

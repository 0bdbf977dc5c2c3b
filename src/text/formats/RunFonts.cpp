/*
 * Chooses the font slot for a character, packs the theme choice of a slot into its two bits, and
 * compares records through one shared key.
 */
#include "text/formats/RunFonts.h"

#include <tuple>

#include "base/characters/CharacterType.h"

namespace qro_text {

RunFonts::SLOT RunFonts::GetSlot(char16_t character) {
    using qro_base::CharacterType;
    switch (CharacterType::charTypes[character] & CharacterType::TYPE_MASK) {
        case CharacterType::TYPE_BASIC:
            return ASCII;
        case CharacterType::TYPE_EAST_ASIAN:
            return EAST_ASIA;
        case CharacterType::TYPE_COMPLEX:
            return CS;
        default:
            return H_ANSI;
    }
}

void RunFonts::SetThemeFont(SLOT slot, THEME_FONT font, bool major) {
    slots_[slot] = font;
    // Both bits are cleared first, so a former major bit can't survive. Slot 2 gets 0x30 for a
    // major font and 0x10 otherwise.
    const unsigned flags = themeFlags_ & ~(3u << 2 * slot);
    themeFlags_ = static_cast<uint8_t>(flags | (major ? 3u : 1u) << 2 * slot);
}

// The return type is deduced, so this must stand above both comparisons.
auto RunFonts::Key() const {
    return std::make_tuple(themeFlags_, GetAscii(), GetHAnsi(), GetEastAsia(), GetCs(), hint_);
}

bool RunFonts::operator==(const RunFonts& other) const {
    return Key() == other.Key();
}

bool RunFonts::operator<(const RunFonts& other) const {
    return Key() < other.Key();
}

}  // namespace qro_text

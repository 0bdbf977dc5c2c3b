#pragma once

#include <array>
#include <cstdint>

namespace qro_text_ctrl {

// A character as a paragraph reader hands it out.
struct CharInfo {
    enum FLAG : uint32_t {
        NOT_SHAPED = 1,     // needs shaping: position the reader here to get it
        MIRRORED = 2,       // for a glyph: its text is right to left
        RIGHT_TO_LEFT = 4,  // the run is
        SHAPED = 8,
        BREAK_BEFORE = 0x10,   // of a glyph: the line may end before it
        CLUSTER_START = 0x20,  // of a glyph: the caret may stand before it
        WITHOUT_GLYPH = 0x40,  // an earlier glyph shows this character too
    };

    uint32_t code = 0;
    int pos = -1;             // from the start of the story
    bool isCharacter = true;  // false for the second and later glyphs of a shaped character
    int charType = 7;         // a qro_base::CharacterType::Type
    int face = -1;            // the script type of a shaped character
    int glyph = -1;           // -1 for a character that isn't shaped
    std::array<float, 4> glyphMetrics = {};
    int langCode = 0;
    uint32_t flags = 0;  // FLAG, and above them the three numbers below

    bool HasFlag(FLAG flag) const { return flags & flag; }
    // Of a glyph: its number among the glyphs of its character, how many more of these follow, and
    // how many of the characters behind it the glyph shows too.
    uint8_t GetGlyphNumber() const { return static_cast<uint8_t>(flags >> 7); }
    uint8_t GetExtraGlyphCount() const { return static_cast<uint8_t>(flags >> 15); }
    uint8_t GetExtraCharacterCount() const { return static_cast<uint8_t>(flags >> 23); }
    void SetGlyphCounts(uint8_t number, uint8_t extraGlyphs, uint8_t extraCharacters) {
        flags = (flags & 0x7F) | uint32_t{number} << 7 | uint32_t{extraGlyphs} << 15 |
                uint32_t{extraCharacters} << 23;
    }
};

}  // namespace qro_text_ctrl

#pragma once

#include <array>
#include <cstdint>

namespace qro_text_ctrl {

// A character as a paragraph reader hands it out.
struct CharInfo {
    uint32_t code = 0;
    int pos = -1;             // from the start of the story
    bool isCharacter = true;  // false for the second and later glyphs of a shaped character
    int charType = 7;         // a qro_base::CharacterType::Type
    int face = -1;            // the script type of a shaped character
    int glyph = -1;           // -1 for a character that isn't shaped
    std::array<float, 4> glyphMetrics = {};
    int langCode = 0;
    uint32_t flags = 0;
};

}  // namespace qro_text_ctrl

#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

#include "common/LangCode.h"

namespace qro_base {

// Directions and mirror images of characters, for bidirectional text.
class ICharacterAttributes {
public:
    enum Direction : int { LEFT_TO_RIGHT = 0, RIGHT_TO_LEFT = 1, NEUTRAL = 2 };

    virtual ~ICharacterAttributes() = default;

    // One of Direction; numbers count as left to right.
    virtual int GetCharDirection(char32_t ch) = 0;
    // The same in text of a language: in Hebrew the percent sign is left to right.
    virtual int GetCharDirection(qro_common::LangCode::LANGUAGE_CODE language, char32_t ch) = 0;
    // Of the character at an index of a text. The second half of a surrogate pair counts as
    // neutral, as it goes with the first.
    int GetDirectionAt(std::u16string_view text, size_t index);
    // How a paragraph reads that marks no directions, for each unit: text on odd levels runs from
    // right to left, and what is embedded in it stands one level higher.
    virtual std::vector<uint8_t> GetLevels(std::u16string_view text, bool rightToLeft) = 0;
    // The character itself when it has no mirror image.
    virtual char16_t GetMirrorChar(char16_t ch) = 0;
    // The letter that shows another one with an accent; 0 when there is none.
    virtual uint32_t Compose(uint32_t letter, uint32_t accent) = 0;
};

}  // namespace qro_base

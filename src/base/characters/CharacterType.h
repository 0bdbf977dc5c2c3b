#pragma once

#include "base/NonCopyable.h"

#include <array>
#include <cstdint>
#include <string>

namespace qro_base {

// Classes and case of single UTF-16 units, as in Unicode 4.0.0: no locale, no expansion, and
// nothing outside the Basic Multilingual Plane.
class CharacterType : public NonCopyable {
public:
    // The bits of an entry of charTypes.
    enum Flag : uint8_t {
        LOWER_CASE = 0x80,
        UPPER_CASE = 0x40,
        LETTER = 0x20,
        DIGIT = 0x10,
        WHITE_SPACE = 0x08,
        TYPE_MASK = 0x07
    };

    // The script type of a unit, held in the bits of TYPE_MASK; 2 and 3 never occur.
    enum Type : uint8_t {
        TYPE_BASIC = 0,       // ASCII, Greek, Cyrillic and other simple scripts
        TYPE_EAST_ASIAN = 1,
        TYPE_LATIN = 4,       // Latin beyond ASCII
        TYPE_COMPLEX = 5,     // Hebrew, Arabic, Indic, Thai and their like
        TYPE_SYMBOL = 6,      // marks, punctuation, symbols and private use
        TYPE_UNASSIGNED = 7
    };

    static const std::array<uint8_t, 0x10000> charTypes;

    static char16_t ToLowerCase(char16_t c);
    static char16_t ToUpperCase(char16_t c);
};

// Replace the content of the destination, which must be another string than the source.
void toLowerCase(const std::u16string& source, std::u16string& destination);
void toUpperCase(const std::u16string& source, std::u16string& destination);

}  // namespace qro_base

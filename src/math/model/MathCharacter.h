#pragma once

#include <cstdint>

namespace qro_math {

class MathRunFormat;

// What a character means in an equation, and how it looks there.
class MathCharacter {
public:
    enum Kind : uint8_t {
        ORDINARY,  // a digit, or a sign that stands for itself
        VARIABLE,  // a letter that stands for a quantity
        OPERATOR,  // between two operands
        RELATION,
        OPENING,
        CLOSING,
        PUNCTUATION,
        SPACE
    };
    struct Look {
        char32_t character;
        bool bold;
        bool italic;
    };

    static Kind GetKind(char16_t character);
    // Variables lean, and a hyphen is a minus sign. The format, which may be null, can ask for
    // another style or alphabet. Whether text is bold by its ordinary format counts where the
    // mathematical one says nothing.
    static Look GetLook(char32_t character, const MathRunFormat* format, bool boldText);
};

}  // namespace qro_math

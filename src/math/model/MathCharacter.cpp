#include "math/model/MathCharacter.h"

#include <algorithm>
#include <string_view>

#include "math/model/MathRunFormat.h"
#include "math/model/MathValue.h"

namespace qro_math {

namespace {

constexpr std::u16string_view OPERATORS = u"+-*\u00B1\u00B7\u00D7\u00F7\u2020\u2021\u2022";
constexpr std::u16string_view RELATIONS = u"<=>";
constexpr std::u16string_view OPENING_BRACKETS = u"([{\u2308\u230A\u2329\u27E6\u27E8";
constexpr std::u16string_view CLOSING_BRACKETS = u")]}\u2309\u230B\u232A\u27E7\u27E9";

struct Signs {
    char16_t first;
    char16_t last;
    MathCharacter::Kind kind;
};

// The operators and relations among the mathematical signs, in order.
constexpr Signs SIGNS[] = {
    {0x2190, 0x21FF, MathCharacter::RELATION},  // arrows
    {0x2208, 0x220D, MathCharacter::RELATION},  // elements
    {0x2212, 0x2219, MathCharacter::OPERATOR},  // minus to bullet
    {0x221D, 0x221D, MathCharacter::RELATION},  // proportional to
    {0x2223, 0x2226, MathCharacter::RELATION},  // divides, parallel to
    {0x2227, 0x222A, MathCharacter::OPERATOR},  // and, or, intersection, union
    {0x2234, 0x2237, MathCharacter::RELATION},  // therefore to proportion
    {0x2238, 0x2238, MathCharacter::OPERATOR},  // dot minus
    {0x2239, 0x223D, MathCharacter::RELATION},  // excess to reversed tilde
    {0x2240, 0x2240, MathCharacter::OPERATOR},  // wreath product
    {0x2241, 0x228B, MathCharacter::RELATION},  // not tilde to subset with not equal to
    {0x228C, 0x228E, MathCharacter::OPERATOR},  // multisets
    {0x228F, 0x2292, MathCharacter::RELATION},  // square images
    {0x2293, 0x22A1, MathCharacter::OPERATOR},  // square caps, operators in circles and squares
    {0x22A2, 0x22B8, MathCharacter::RELATION},  // tacks, turnstiles, normal subgroups
    {0x22B9, 0x22BD, MathCharacter::OPERATOR},  // hermitian conjugate to nor
    {0x22C4, 0x22C7, MathCharacter::OPERATOR},  // diamond to division times
    {0x22C8, 0x22C8, MathCharacter::RELATION},  // bowtie
    {0x22C9, 0x22CC, MathCharacter::OPERATOR},  // semidirect products
    {0x22CD, 0x22CD, MathCharacter::RELATION},  // reversed tilde equals
    {0x22CE, 0x22CF, MathCharacter::OPERATOR},  // curly or, curly and
    {0x22D0, 0x22D1, MathCharacter::RELATION},  // double subsets
    {0x22D2, 0x22D3, MathCharacter::OPERATOR},  // double intersection, double union
    {0x22D4, 0x22ED, MathCharacter::RELATION},  // pitchfork to normal subgroups
    {0x22F2, 0x22FF, MathCharacter::RELATION},  // further elements
    {0x27F0, 0x27FF, MathCharacter::RELATION},  // long arrows
    {0x2900, 0x297F, MathCharacter::RELATION},  // further arrows
    {0x2A22, 0x2A65, MathCharacter::OPERATOR},  // further sums, products and unions
    {0x2A66, 0x2AFF, MathCharacter::RELATION},  // further equals and inequalities
};

bool IsBetween(char32_t character, char32_t first, char32_t last) {
    return first <= character && character <= last;
}

bool IsLetter(char32_t character) {
    return IsBetween(character, U'a', U'z') || IsBetween(character, U'A', U'Z') ||
           IsBetween(character, 0x0391, 0x03F6) || character == 0x0131;
}

// An alphabet of its own that Unicode has for mathematics. 0 where it has no digits.
struct Alphabet {
    int script;
    char32_t capitals;
    char32_t smallLetters;
    char32_t digits;
};

constexpr Alphabet ALPHABETS[] = {
    {MathValue::SCRIPT_DOUBLE_STRUCK, 0x1D538, 0x1D552, 0x1D7D8},
    {MathValue::SCRIPT_FRAKTUR, 0x1D504, 0x1D51E, 0},
    {MathValue::SCRIPT_MONOSPACE, 0x1D670, 0x1D68A, 0x1D7F6},
    {MathValue::SCRIPT_SANS_SERIF, 0x1D5A0, 0x1D5BA, 0x1D7E2},
    {MathValue::SCRIPT_SCRIPT, 0x1D49C, 0x1D4B6, 0},
};

// Letters that were there before the alphabets, whose places are empty.
constexpr struct {
    char32_t place;
    char32_t character;
} OLDER_LETTERS[] = {
    {0x1D49D, 0x212C}, {0x1D4A0, 0x2130}, {0x1D4A1, 0x2131}, {0x1D4A3, 0x210B}, {0x1D4A4, 0x2110},
    {0x1D4A7, 0x2112}, {0x1D4A8, 0x2133}, {0x1D4AD, 0x211B}, {0x1D4BA, 0x212F}, {0x1D4BC, 0x210A},
    {0x1D4C4, 0x2134}, {0x1D506, 0x212D}, {0x1D50B, 0x210C}, {0x1D50C, 0x2111}, {0x1D515, 0x211C},
    {0x1D51D, 0x2128}, {0x1D53A, 0x2102}, {0x1D53F, 0x210D}, {0x1D545, 0x2115}, {0x1D547, 0x2119},
    {0x1D548, 0x211A}, {0x1D549, 0x211D}, {0x1D551, 0x2124},
};

// The character itself for one that the alphabet lacks.
char32_t MapToAlphabet(char32_t character, int script) {
    const auto* alphabet = std::ranges::find(ALPHABETS, script, &Alphabet::script);
    if (alphabet == std::end(ALPHABETS))
        return character;
    char32_t mapped = character;
    if (IsBetween(character, U'A', U'Z'))
        mapped = alphabet->capitals + (character - U'A');
    else if (IsBetween(character, U'a', U'z'))
        mapped = alphabet->smallLetters + (character - U'a');
    else if (IsBetween(character, U'0', U'9') && alphabet->digits)
        mapped = alphabet->digits + (character - U'0');
    for (const auto& letter : OLDER_LETTERS) {
        if (letter.place == mapped)
            return letter.character;
    }
    return mapped;
}

}  // namespace

MathCharacter::Kind MathCharacter::GetKind(char16_t character) {
    if (character == u' ' || character == 0xA0 || IsBetween(character, 0x2000, 0x200A))
        return SPACE;
    if (IsLetter(character))
        return VARIABLE;
    if (OPERATORS.find(character) != std::u16string_view::npos)
        return OPERATOR;
    if (RELATIONS.find(character) != std::u16string_view::npos)
        return RELATION;
    if (OPENING_BRACKETS.find(character) != std::u16string_view::npos)
        return OPENING;
    if (CLOSING_BRACKETS.find(character) != std::u16string_view::npos)
        return CLOSING;
    if (character == u',' || character == u';')
        return PUNCTUATION;
    const auto* signs = std::ranges::lower_bound(SIGNS, character, {}, &Signs::last);
    return signs != std::end(SIGNS) && signs->first <= character ? signs->kind : ORDINARY;
}

MathCharacter::Look MathCharacter::GetLook(char32_t character, const MathRunFormat* format,
                                           bool boldText) {
    if (format && format->GetNormalText())
        return {character, boldText, false};
    if (character == U'-')
        return {U'\u2212', boldText, false};
    if (character == U'*')
        return {U'\u2217', boldText, false};
    if (format && format->HasScript()) {
        const char32_t mapped = MapToAlphabet(character, format->GetScript());
        if (mapped != character)
            return {mapped, false, false};
    }
    const int style = format && format->HasStyle() ? format->GetStyle() : MathValue::STYLE_ITALIC;
    const bool bold = format && format->HasStyle()
                          ? style == MathValue::STYLE_BOLD || style == MathValue::STYLE_BOLD_ITALIC
                          : boldText;
    const bool italic = style == MathValue::STYLE_ITALIC || style == MathValue::STYLE_BOLD_ITALIC;
    return {character, bold, italic && IsLetter(character)};
}

}  // namespace qro_math

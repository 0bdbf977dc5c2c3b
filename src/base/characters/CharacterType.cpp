#include "base/characters/CharacterType.h"

#include "base/characters/CharacterTables.h"

#include <algorithm>
#include <iterator>

namespace qro_base {

namespace {

struct TypeRange {
    char16_t first;
    char16_t last;
    CharacterType::Type type;
};

// Every unit that is in none of these is TYPE_BASIC.
constexpr TypeRange TYPE_RANGES[] = {
    {0x0080, 0x024F, CharacterType::TYPE_LATIN},
    {0x0250, 0x036F, CharacterType::TYPE_SYMBOL},
    {0x0530, 0x074F, CharacterType::TYPE_COMPLEX},
    {0x0750, 0x077F, CharacterType::TYPE_UNASSIGNED},
    {0x0780, 0x07BF, CharacterType::TYPE_COMPLEX},
    {0x07C0, 0x08FF, CharacterType::TYPE_UNASSIGNED},
    {0x0900, 0x0EFF, CharacterType::TYPE_COMPLEX},
    {0x10A0, 0x10FF, CharacterType::TYPE_COMPLEX},
    {0x1100, 0x11FF, CharacterType::TYPE_EAST_ASIAN},
    {0x1380, 0x139F, CharacterType::TYPE_UNASSIGNED},
    {0x1780, 0x17FF, CharacterType::TYPE_COMPLEX},
    {0x18B0, 0x18FF, CharacterType::TYPE_UNASSIGNED},
    {0x1980, 0x19DF, CharacterType::TYPE_UNASSIGNED},
    {0x1A00, 0x1CFF, CharacterType::TYPE_UNASSIGNED},
    {0x1D80, 0x1DFF, CharacterType::TYPE_UNASSIGNED},
    {0x1E00, 0x1EFF, CharacterType::TYPE_LATIN},
    {0x2000, 0x243F, CharacterType::TYPE_SYMBOL},
    {0x2460, 0x27BF, CharacterType::TYPE_SYMBOL},
    {0x2800, 0x28FF, CharacterType::TYPE_SYMBOL},
    {0x2C00, 0x2E7F, CharacterType::TYPE_UNASSIGNED},
    {0x2E80, 0x2FDF, CharacterType::TYPE_EAST_ASIAN},
    {0x2FE0, 0x2FEF, CharacterType::TYPE_UNASSIGNED},
    {0x2FF0, 0x31BF, CharacterType::TYPE_EAST_ASIAN},
    {0x31C0, 0x31EF, CharacterType::TYPE_UNASSIGNED},
    {0x3200, 0x32FF, CharacterType::TYPE_SYMBOL},
    {0x3400, 0x4DBF, CharacterType::TYPE_EAST_ASIAN},
    {0x4E00, 0xA4CF, CharacterType::TYPE_EAST_ASIAN},
    {0xA4D0, 0xABFF, CharacterType::TYPE_UNASSIGNED},
    {0xAC00, 0xD7AF, CharacterType::TYPE_EAST_ASIAN},
    {0xD7B0, 0xD7FF, CharacterType::TYPE_UNASSIGNED},
    {0xE000, 0xF8FF, CharacterType::TYPE_SYMBOL},
    {0xF900, 0xFAFF, CharacterType::TYPE_EAST_ASIAN},
    {0xFB50, 0xFDFF, CharacterType::TYPE_COMPLEX},
    {0xFE10, 0xFE1F, CharacterType::TYPE_UNASSIGNED},
    {0xFE20, 0xFE2F, CharacterType::TYPE_SYMBOL},
    {0xFE70, 0xFEFF, CharacterType::TYPE_COMPLEX},
    {0xFF00, 0xFF60, CharacterType::TYPE_EAST_ASIAN},
    {0xFF61, 0xFF64, CharacterType::TYPE_SYMBOL},
    {0xFF65, 0xFFEF, CharacterType::TYPE_EAST_ASIAN},
    {0xFFF0, 0xFFFF, CharacterType::TYPE_SYMBOL},
};

// No-break spaces are not white space here.
constexpr CharacterRange WHITE_SPACE_RANGES[] = {
    {0x0009, 0x000D}, {0x001C, 0x0020}, {0x1680, 0x1680}, {0x180E, 0x180E}, {0x2000, 0x2006},
    {0x2008, 0x200B}, {0x2028, 0x2029}, {0x205F, 0x205F}, {0x3000, 0x3000},
};

constexpr std::array<uint8_t, 0x10000> makeCharTypes() {
    std::array<uint8_t, 0x10000> types{};
    const auto mark = [&types](uint32_t first, uint32_t last, uint8_t bits) {
        for (uint32_t c = first; c <= last; ++c)
            types[c] |= bits;
    };
    for (const TypeRange& range : TYPE_RANGES)
        mark(range.first, range.last, range.type);
    for (const CharacterRange& range : WHITE_SPACE_RANGES)
        mark(range.first, range.last, CharacterType::WHITE_SPACE);
    for (const CharacterRange& range : DIGIT_RANGES)
        mark(range.first, range.last, CharacterType::DIGIT);
    for (const CharacterRange& range : LETTER_RANGES)
        mark(range.first, range.last, CharacterType::LETTER);
    for (const CasePair& pair : LOWER_CASE_OF)
        types[pair.from] |= CharacterType::UPPER_CASE;
    for (const CasePair& pair : UPPER_CASE_OF)
        types[pair.from] |= CharacterType::LOWER_CASE;
    return types;
}

template <size_t N>
char16_t mapCase(const CasePair (&pairs)[N], char16_t c) {
    const CasePair* pair = std::lower_bound(
        std::begin(pairs), std::end(pairs), c,
        [](const CasePair& candidate, char16_t key) { return candidate.from < key; });
    return pair != std::end(pairs) && pair->from == c ? pair->to : c;
}

}  // namespace

constexpr std::array<uint8_t, 0x10000> CharacterType::charTypes = makeCharTypes();

char16_t CharacterType::ToLowerCase(char16_t c) {
    return mapCase(LOWER_CASE_OF, c);
}

char16_t CharacterType::ToUpperCase(char16_t c) {
    return mapCase(UPPER_CASE_OF, c);
}

void toLowerCase(const std::u16string& source, std::u16string& destination) {
    destination.clear();
    for (const char16_t c : source) {
        const bool upper = CharacterType::charTypes[c] & CharacterType::UPPER_CASE;
        destination += upper ? CharacterType::ToLowerCase(c) : c;
    }
}

void toUpperCase(const std::u16string& source, std::u16string& destination) {
    destination.clear();
    for (const char16_t c : source) {
        const bool lower = CharacterType::charTypes[c] & CharacterType::LOWER_CASE;
        destination += lower ? CharacterType::ToUpperCase(c) : c;
    }
}

}  // namespace qro_base

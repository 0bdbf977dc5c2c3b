// Writes src/base/CharacterTables.h: the letters, digits and simple case pairs of the Basic
// Multilingual Plane as Unicode 4.0.0 had them, which keeps text classes and case stable whatever
// ICU is installed. Build and run from the top folder:
//   c++ -std=c++20 tools/make_char_tables.cpp -licuuc -o /tmp/make_char_tables
//   /tmp/make_char_tables > src/base/CharacterTables.h

#include <unicode/uchar.h>

#include <cstdio>
#include <functional>

namespace {

constexpr UChar32 LAST = 0xFFFF;

bool isIn(UChar32 c, UChar32 first, UChar32 last) {
    return c >= first && c <= last;
}

bool isAssigned(UChar32 c) {
    UVersionInfo age;
    u_charAge(c, age);
    return age[0] != 0 && (age[0] < 4 || (age[0] == 4 && age[1] == 0));
}

// The general category, where it has changed since 4.0.0 as it was then.
int categoryOf(UChar32 c) {
    if (!isAssigned(c))
        return U_UNASSIGNED;
    if (isIn(c, 0x13A0, 0x13F4) || isIn(c, 0x10D0, 0x10F8) || c == 0x1885 || c == 0x1886)
        return U_OTHER_LETTER;
    if (c == 0x2132 || c == 0x2183 || c == 0x02EC || c == 0x0374)
        return U_OTHER_SYMBOL;
    if (c == 0x00AA || c == 0x00BA || c == 0x0294 || isIn(c, 0x1D62, 0x1D6A) || c == 0x2071 ||
        c == 0x207F)
        return U_LOWERCASE_LETTER;
    if (isIn(c, 0x1369, 0x1371))
        return U_DECIMAL_DIGIT_NUMBER;
    return u_charType(c);
}

void writeRanges(const char* name, const std::function<bool(UChar32)>& belongs) {
    std::printf("\nconstexpr CharacterRange %s[] = {", name);
    int column = 0;
    for (UChar32 c = 0; c <= LAST; ++c) {
        if (!belongs(c))
            continue;
        const UChar32 first = c;
        while (c < LAST && belongs(c + 1))
            ++c;
        std::printf("%s{0x%04X, 0x%04X},", column++ % 5 ? " " : "\n    ", first, c);
    }
    std::printf("\n};\n");
}

void writePairs(const char* name, int category, UChar32 (*map)(UChar32)) {
    std::printf("\nconstexpr CasePair %s[] = {", name);
    int column = 0;
    for (UChar32 c = 0; c <= LAST; ++c) {
        if (categoryOf(c) != category)
            continue;
        const UChar32 other = map(c);
        std::printf("%s{0x%04X, 0x%04X},", column++ % 5 ? " " : "\n    ", c,
                    isAssigned(other) ? other : c);
    }
    std::printf("\n};\n");
}

}  // namespace

int main() {
    std::printf("// Written by tools/make_char_tables.cpp; don't edit.\n#pragma once\n\n"
                "namespace qro_base {\n\n"
                "struct CharacterRange {\n    char16_t first;\n    char16_t last;\n};\n\n"
                "struct CasePair {\n    char16_t from;\n    char16_t to;\n};\n");
    writeRanges("LETTER_RANGES", [](UChar32 c) {
        const int category = categoryOf(c);
        return category >= U_UPPERCASE_LETTER && category <= U_OTHER_LETTER;
    });
    writeRanges("DIGIT_RANGES",
                [](UChar32 c) { return categoryOf(c) == U_DECIMAL_DIGIT_NUMBER; });
    writePairs("LOWER_CASE_OF", U_UPPERCASE_LETTER, u_tolower);
    writePairs("UPPER_CASE_OF", U_LOWERCASE_LETTER, u_toupper);
    std::printf("\n}  // namespace qro_base\n");
}

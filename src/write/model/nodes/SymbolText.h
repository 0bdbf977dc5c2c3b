#pragma once

#include <string>
#include <string_view>

#include "write/model/Forward.h"

namespace qro_text {
class RunFonts;
}

namespace qro_write {

// Symbols as text for where their font may be missing: other programs, and plain text. Each is the
// character that looks the same in any font, or stays as it is when there is none.

std::u16string getSymbolText(const SymbolNode& symbol, const FormatManager& formats);
// Only symbols change: other letters of the text may be in another one of the fonts.
std::u16string replaceSymbols(std::u16string_view text, const qro_text::RunFonts& fonts);

// Whether only symbol fonts know the character.
constexpr bool isSymbol(char16_t character) {
    return character >= 0xF020 && character <= 0xF0FF;
}

}  // namespace qro_write

/*
 * Puts symbols into text as characters that look the same in other fonts. Both public functions
 * hand a symbol and the fonts of its run to appendSymbol, which finds the font for the symbol's
 * slot and asks for the lookalike by font name. Ordinary characters of a longer text pass through
 * unchanged.
 */
#include "write/model/nodes/SymbolText.h"

#include "fonts/FontManager.h"
#include "fonts/SymbolLookalikes.h"
#include "text/TextUtils.h"
#include "text/formats/RunFonts.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/SymbolNode.h"

namespace qro_write {

namespace {

void appendSymbol(std::u16string& text, char16_t symbol, const qro_text::RunFonts& fonts) {
    using qro_text_ctrl::TextUtils;
    const std::string* font = qro_common::FontManager::instance->GetFontName(
        fonts.GetFont(qro_text::RunFonts::GetSlot(symbol)));
    // Without a font name there is nothing to look up, so the symbol stays as it is.
    const unsigned int shown = font ? qro_common::GetSymbolLookalike(*font, symbol) : symbol;
    // A code point above 0xFFFF takes two UTF-16 units: 0x1F4C4 becomes 0xD83D, then 0xDCC4.
    if (TextUtils::GetCharSize(shown) == 1) {
        text += static_cast<char16_t>(shown);
    } else {
        text += TextUtils::GetHighSurrogate(shown);
        text += TextUtils::GetLowSurrogate(shown);
    }
}

}  // namespace

std::u16string getSymbolText(const SymbolNode& symbol, const FormatManager& formats) {
    static const qro_text::RunFonts NO_FONTS(-1, -1, -1, -1, 0, 0);
    const int fonts = symbol.GetFontIndex();
    std::u16string text;
    // Some documents name no character.
    if (symbol.GetCharacter() >= u' ')
        appendSymbol(text, symbol.GetCharacter(),
                     fonts >= 0 ? *formats.GetRunFonts().Get(fonts) : NO_FONTS);
    return text;
}

std::u16string replaceSymbols(std::u16string_view text, const qro_text::RunFonts& fonts) {
    std::u16string shown;
    for (const char16_t character : text) {
        if (isSymbol(character))
            appendSymbol(shown, character, fonts);
        else
            shown += character;
    }
    return shown;
}

}  // namespace qro_write

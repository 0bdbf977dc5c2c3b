/*
 * Turns the text of records into letters that keep the number of units each one took, so that
 * widths stored by unit can still be matched to them. Bytes go through an ICU converter chosen by
 * the font's charset, or through a table of letters if it is the charset of symbols; words are
 * read as UTF-16. GdiSymbolCode searches the same tables in the other direction, and GdiToName
 * makes UTF-8 of letters already decoded.
 */
#include "platform/standin/metafile/GdiText.h"

#include <unicode/ucnv.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <iterator>
#include <memory>
#include <string_view>

#include "platform/standin/metafile/RecordReader.h"

namespace {

struct Encoding {
    uint8_t charset;
    const char* name;
};
constexpr Encoding kEncodings[] = {
    {77, "macintosh"},     {128, "windows-932"},  {129, "windows-949"},  {134, "windows-936"},
    {136, "windows-950"},  {161, "windows-1253"}, {162, "windows-1254"}, {163, "windows-1258"},
    {177, "windows-1255"}, {178, "windows-1256"}, {186, "windows-1257"}, {204, "windows-1251"},
    {222, "windows-874"},  {238, "windows-1250"},
};

// A charset that the table lacks, such as 0, is read as windows-1252.
const char* encodingOf(uint8_t charset) {
    for (const Encoding& encoding : kEncodings) {
        if (encoding.charset == charset) {
            return encoding.name;
        }
    }
    return "windows-1252";
}

/// What the fonts of symbols have from 0x20 to 0xFF, sixteen in a row; spaces where there is
/// nothing. Everyday characters stand for those that hardly any other font has.
struct SymbolFont {
    std::string_view name;
    std::u32string_view letters;
};
// A letter's place in a table is its code less this: 0x41 is at 0x21, which in Symbol is the Greek
// capital alpha.
constexpr int kFirstLetter = 0x20;
constexpr SymbolFont kSymbolFonts[] = {
    {"Symbol",
     U" !∀#∃%&∋()∗+,−./"
     U"0123456789:;<=>?"
     U"≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟ"
     U"ΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_"
     U"‾αβχδεφγηιϕκλμνο"
     U"πθρστυϖωξψζ{|}∼ "
     U"                "
     U"                "
     U"€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓"
     U"°±″≥×∝∂•÷≠≡≈…⏐⎯↵"
     U"ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉"
     U"∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓"
     U"◊⟨®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪"
     U" ⟩∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭ "},
    {"Wingdings",
     U" ✏✂✁👓🕭🕮🕯☎✆✉🖃📪📫📬📭"
     U"🗀🗁🗎🗏🗐🗄⌛🖮🖰🖲🖳🖴🖫🖬✇✍"
     U"🖎✌🖏👍👎☜☞☝☟🖐☺😐☹💣🕱🏳"
     U"🏱✈☼🌢❄🕆✞🕈✠✡☪☯🕉☸♈♉"
     U"♊♋♌♍♎♏♐♑♒♓🙰🙵●❍■□"
     U"🞐❑❒🞟⧫◆❖⬩⌧⮹⌘🏵🏶🙶🙷▯"
     U"🄋➀➁➂➃➄➅➆➇➈➉🄌➊➋➌➍"
     U"➎➏➐➑➒➓🙢🙠🙡🙣🙞🙜🙝🙟·•"
     U"⬝○🞆🞈🞊🞋🔿▪◻🟁🟅★🟋🟏🟓🟑"
     U"⯐⌖⯎⯏⯑✪✰🕐🕑🕒🕓🕔🕕🕖🕗🕘"
     U"🕙🕚🕛⮰⮱⮲⮳⮴⮵⮶⮷🙪🙫🙕🙔🙗"
     U"🙖🙐🙑🙒🙓⌫⌦⮘➢⮙⮛⮈⮊⮉⮋←"
     U"→↑↓🡬🡭🡯🡮🡸➔🡹🡻🡼🡽🡿🡾⇦"
     U"⇨⇧⇩⬄⇳⬁⬀⬃⬂🢬🢭✗✓☒☑ "},
};
// 224 letters, fourteen rows of sixteen. A letter too few would shift those after it, and letterOf
// relies on this size when it indexes.
static_assert(std::ranges::all_of(kSymbolFonts, [](const SymbolFont& font) {
    return font.letters.size() == 0x100 - kFirstLetter;
}));

// The name has to match exactly, capitals included. For another font the result is null, and its
// characters stay as they are.
const SymbolFont* symbolFontOf(const GdiFont& font) {
    const auto found = std::ranges::find(kSymbolFonts, font.name, &SymbolFont::name);
    return found != std::end(kSymbolFonts) ? found : nullptr;
}

char32_t letterOf(char32_t character, const GdiFont& font) {
    const SymbolFont* symbols =
        font.charset == GdiFont::kSymbolCharset ? symbolFontOf(font) : nullptr;
    // Symbol fonts keep their letters in the private area, too.
    const char32_t code =
        character >= 0xF000 && character < 0xF100 ? character - 0xF000 : character;
    // Returns the character itself rather than `code`: without a table 0xF041 stays 0xF041, while
    // with one it is looked up as 0x41.
    if (!symbols || code < kFirstLetter || code > 0xFF) {
        return character;
    }
    return symbols->letters[code - kFirstLetter];
}

}  // namespace

std::vector<GdiLetter> GdiDecodeBytes(std::span<const uint8_t> text, const GdiFont& font) {
    std::vector<GdiLetter> letters;
    if (font.charset == GdiFont::kSymbolCharset) {
        for (const uint8_t byte : text) {
            letters.push_back({letterOf(byte, font), 1});
        }
        return letters;
    }
    UErrorCode status = U_ZERO_ERROR;
    // If the converter can't be opened, `status` holds the failure, the loop doesn't run and the
    // result is empty.
    const std::unique_ptr<UConverter, void (*)(UConverter*)> converter(
        ucnv_open(encodingOf(font.charset), &status), ucnv_close);
    const char* at = reinterpret_cast<const char*>(text.data());
    const char* const end = at + text.size();
    while (U_SUCCESS(status) && at < end) {
        const char* const start = at;
        // Moves `at` past the bytes of one character, so a double-byte one in windows-932 counts
        // as 2 units. An error ends the loop but keeps the letters found before it.
        const UChar32 character = ucnv_getNextUChar(converter.get(), &at, end, &status);
        if (U_SUCCESS(status)) {
            letters.push_back({static_cast<char32_t>(character), static_cast<size_t>(at - start)});
        }
    }
    return letters;
}

std::vector<GdiLetter> GdiDecodeWords(std::span<const uint8_t> text, const GdiFont& font) {
    std::vector<GdiLetter> letters;
    RecordReader reader(text);
    while (reader.left() >= 2) {
        const char32_t unit = reader.u16();
        // The first half of a pair was stored as a letter of its own, unchanged because letterOf
        // has nothing for surrogates. The second half replaces it: 0xD83D and 0xDE00 become
        // 0x1F600 with 2 units. A half without its partner stays a letter.
        if (!letters.empty() && U16_IS_TRAIL(unit) && U16_IS_LEAD(letters.back().character)) {
            letters.back() = {
                static_cast<char32_t>(U16_GET_SUPPLEMENTARY(letters.back().character, unit)), 2};
            continue;
        }
        letters.push_back({letterOf(unit, font), 1});
    }
    return letters;
}

uint8_t GdiSymbolCode(char32_t character, const GdiFont& font) {
    // Characters above 0xFF have no code of their own, so 0 stands for them unless the table knows
    // them.
    const char32_t ownCode = character <= 0xFF ? character : 0;
    if (ownCode != 0 && font.charset != GdiFont::kSymbolCharset) {
        return static_cast<uint8_t>(ownCode);
    }
    const SymbolFont* symbols = symbolFontOf(font);
    // The first place wins where a letter occurs twice: ® in Symbol gives 0xD2, not 0xE2.
    const size_t place = symbols ? symbols->letters.find(character) : std::u32string_view::npos;
    return static_cast<uint8_t>(place != std::u32string_view::npos ? kFirstLetter + place
                                                                   : ownCode);
}

std::string GdiToName(std::span<const GdiLetter> letters) {
    std::string name;
    for (const GdiLetter& letter : letters) {
        if (letter.character == 0) {
            break;
        }
        char bytes[U8_MAX_LENGTH];
        size_t length = 0;
        UBool failed = false;
        // Fails for what has no UTF-8 form, such as half a surrogate pair; that letter is left out
        // and the name goes on.
        U8_APPEND(bytes, length, sizeof bytes, letter.character, failed);
        if (!failed) {
            name.append(bytes, length);
        }
    }
    return name;
}

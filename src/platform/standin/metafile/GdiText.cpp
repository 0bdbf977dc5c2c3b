#include "platform/standin/metafile/GdiText.h"

#include <unicode/ucnv.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <memory>
#include <string_view>
#include <utility>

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

const char* encodingOf(uint8_t charset) {
    for (const Encoding& encoding : kEncodings) {
        if (encoding.charset == charset) {
            return encoding.name;
        }
    }
    return "windows-1252";
}

/// The letters of the font Symbol from 0x20 and from 0xA0 on; spaces where there are none.
constexpr std::u16string_view kSymbols =
    u" !∀#∃%&∋()∗+,−./0123456789:;<=>?"
    u"≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_"
    u"‾αβχδεφγηιϕκλμνοπθρστυϖωξψζ{|}∼ ";
constexpr std::u16string_view kHighSymbols =
    u"€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…⏐⎯↵"
    u"ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓"
    u"◊⟨®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪ ⟩∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭ ";
static_assert(kSymbols.size() == 96 && kHighSymbols.size() == 96);

bool isSymbol(const GdiFont& font) {
    return font.charset == GdiFont::kSymbolCharset && font.name == "Symbol";
}

char32_t symbolOf(char32_t character) {
    // Symbol fonts keep their letters in the private area, too.
    const char32_t code =
        character >= 0xF000 && character < 0xF100 ? character - 0xF000 : character;
    if (code >= 0x20 && code < 0x80) {
        return kSymbols[code - 0x20];
    }
    return code >= 0xA0 && code < 0x100 ? kHighSymbols[code - 0xA0] : character;
}

}  // namespace

std::vector<GdiLetter> GdiDecodeBytes(std::span<const uint8_t> text, const GdiFont& font) {
    std::vector<GdiLetter> letters;
    if (font.charset == GdiFont::kSymbolCharset) {
        for (const uint8_t byte : text) {
            letters.push_back({isSymbol(font) ? symbolOf(byte) : byte, 1});
        }
        return letters;
    }
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<UConverter, void (*)(UConverter*)> converter(
        ucnv_open(encodingOf(font.charset), &status), ucnv_close);
    const char* at = reinterpret_cast<const char*>(text.data());
    const char* const end = at + text.size();
    while (U_SUCCESS(status) && at < end) {
        const char* const start = at;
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
        if (!letters.empty() && U16_IS_TRAIL(unit) && U16_IS_LEAD(letters.back().character)) {
            letters.back() = {
                static_cast<char32_t>(U16_GET_SUPPLEMENTARY(letters.back().character, unit)), 2};
            continue;
        }
        letters.push_back({isSymbol(font) ? symbolOf(unit) : unit, 1});
    }
    return letters;
}

uint8_t GdiSymbolCode(char32_t character) {
    for (const auto& [symbols, first] :
         {std::pair(kSymbols, 0x20), std::pair(kHighSymbols, 0xA0)}) {
        const size_t place =
            character < 0x10000 ? symbols.find(static_cast<char16_t>(character)) : symbols.npos;
        if (place != symbols.npos) {
            return static_cast<uint8_t>(first + static_cast<int>(place));
        }
    }
    return 0;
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
        U8_APPEND(bytes, length, sizeof bytes, letter.character, failed);
        if (!failed) {
            name.append(bytes, length);
        }
    }
    return name;
}

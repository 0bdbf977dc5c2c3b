/*
 * Classifies single characters and finds their widths through a cache. GetRunFontsSizeIndex first
 * turns a run's fonts, size and style into an entry that holds one font-size index for each of
 * four scripts. The width functions pick one of these indices by character type and look in
 * FontSizeStorage; the overloads with measuring information also measure what is missing and store
 * it there.
 */
#include "text/TextUtils.h"

#include <string_view>

#include "base/characters/CharacterType.h"
#include "text/formats/RunFonts.h"
#include "text/measure/FontSizeStorage.h"
#include "text/measure/RunFontsMeasureInfo.h"
#include "text/measure/RunFontsSizeStorage.h"
#include "text/shaping/CharInfo.h"

namespace qro_text_ctrl {

namespace {

bool Contains(std::u16string_view characters, char16_t c) {
    // The view ends before the literal's terminator, so a null character is never found.
    return characters.find(c) != std::u16string_view::npos;
}

}  // namespace

bool TextUtils::IsNonVisualCharacter(char16_t c) {
    // Shapes and binary data, comment references; the begin, separator and end of fields.
    return c == 1 || c == 5 || (c >= 19 && c <= 21);
}

bool TextUtils::IsWordbreak(char16_t c) {
    // A space isn't in this set, nor are brackets or punctuation beyond ASCII.
    return Contains(u"\t!\"#$%&+,-./:;?@^_`|~", c);
}

bool TextUtils::IsNumberSeparator(char16_t c, qro_common::LangCode::LANGUAGE_CODE language) {
    // With or without the country bit of its default country.
    constexpr unsigned HEBREW = 0x0D;
    // Clearing bit 0x400 makes 0x40D and 0x0D both match. Hebrew then also accepts the signs of
    // "12/5" or "3-4".
    const bool isHebrew = (language & ~0x400u) == HEBREW;
    return Contains(u",.:", c) || (isHebrew && Contains(u"+-/", c));
}

int TextUtils::GetRunFontsSizeIndex(RunFontsSizeStorage& runFontsSizes,
                                    qro_renderer::FontSizeStorage& fontSizes,
                                    const qro_common::Storage<qro_text::RunFonts>& runFonts,
                                    int runFontsIndex, float size, bool bold, bool italic) {
    RunFontsSize sizes(runFontsIndex, size, bold, italic);
    // The probe is looked up before its font sizes are filled in. On a hit no font is registered
    // and runFonts isn't read.
    if (const int index = runFontsSizes.Find(sizes); index >= 0)
        return index;

    // Dereferenced unchecked, so the index must name an existing entry.
    const qro_text::RunFonts& fonts = *runFonts.Get(runFontsIndex);
    const auto registerFont = [&](int font) {
        return fontSizes.Register(qro_renderer::FontSize(font, size, bold, italic));
    };
    const int ascii = registerFont(fonts.GetAscii());
    const int hAnsi = registerFont(fonts.GetHAnsi());
    const int eastAsia = registerFont(fonts.GetEastAsia());
    const int cs = registerFont(fonts.GetCs());
    // Must precede Register, so that the stored entry carries its four font-size indices.
    sizes.SetFontSizes(ascii, hAnsi, eastAsia, cs);
    return runFontsSizes.Register(sizes);
}

float TextUtils::GetCharacterWidth(RunFontsMeasureInfo& info,
                                   qro_renderer::FontSizeStorage& fontSizes, int charType,
                                   char16_t c) {
    const RunFontsSize& sizes = *info.GetRunFontsSize();
    // Passing the sizes instead of info selects the overload that only looks up; passing info
    // would recurse.
    float width = GetCharacterWidth(sizes, fontSizes, charType, c);
    // Zero stands for a width not known yet, so a character that measures 0 is measured again at
    // the next call.
    if (width <= 0) {
        width = info.GetMeasurer(charType).GetCharacterWidth(uint32_t{c});
        fontSizes.AddCharacterWidth(sizes.GetFontSizeIndex(charType), c, width);
    }
    return width;
}

float TextUtils::GetCharacterWidth(RunFontsMeasureInfo& info,
                                   qro_renderer::FontSizeStorage& fontSizes, const CharInfo& c) {
    const RunFontsSize& sizes = *info.GetRunFontsSize();
    float width = GetCharacterWidth(sizes, fontSizes, c);
    if (width <= 0) {
        // The full 32-bit code is used here, so characters above U+FFFF can be measured too, which
        // a single char16_t can't express.
        width = info.GetMeasurer(c.charType).GetCharacterWidth(c.code);
        fontSizes.AddCharacterWidth(sizes.GetFontSizeIndex(c.charType), c.code, width);
    }
    return width;
}

float TextUtils::GetCharacterWidth(const RunFontsSize& sizes,
                                   const qro_renderer::FontSizeStorage& fontSizes, int charType,
                                   char16_t c) {
    return fontSizes.GetCharacterWidth(sizes.GetFontSizeIndex(charType), c);
}

float TextUtils::GetCharacterWidth(const RunFontsSize& sizes,
                                   const qro_renderer::FontSizeStorage& fontSizes,
                                   const CharInfo& c) {
    return fontSizes.GetCharacterWidth(sizes.GetFontSizeIndex(c.charType), c.code);
}

}  // namespace qro_text_ctrl

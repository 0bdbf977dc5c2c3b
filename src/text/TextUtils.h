#pragma once

#include <cstdint>

#include "common/LangCode.h"
#include "common/Storage.h"

namespace qro_renderer {
class FontSizeStorage;
}
namespace qro_text {
class RunFonts;
}

namespace qro_text_ctrl {

struct CharInfo;
class RunFontsMeasureInfo;
class RunFontsSize;
class RunFontsSizeStorage;

// Character classes, surrogates and character widths.
class TextUtils {
public:
    // Placeholders that draw nothing.
    static bool IsNonVisualCharacter(char16_t c);
    static bool IsWordbreak(char16_t c);
    // Whether the character may stand between the digits of a number.
    static bool IsNumberSeparator(char16_t c, qro_common::LangCode::LANGUAGE_CODE language);

    static constexpr bool IsSurrogate(uint32_t unit) { return unit >> 11 == 0xD800 >> 11; }
    static constexpr bool IsHighSurrogate(uint32_t unit) { return unit >> 10 == 0xD800 >> 10; }
    static constexpr bool IsLowSurrogate(uint32_t unit) { return unit >> 10 == 0xDC00 >> 10; }
    // For code points above U+FFFF.
    static constexpr char16_t GetHighSurrogate(uint32_t codePoint) {
        return static_cast<char16_t>(0xD800 + ((codePoint - 0x10000) >> 10));
    }
    static constexpr char16_t GetLowSurrogate(uint32_t codePoint) {
        return static_cast<char16_t>(0xDC00 + (codePoint & 0x3FF));
    }
    static constexpr uint32_t MakeUcsChar(char16_t high, char16_t low) {
        return 0x10000 + ((high & 0x3FFu) << 10) + (low & 0x3FFu);
    }
    // In UTF-16 units.
    static constexpr int GetCharSize(uint32_t codePoint) { return codePoint > 0xFFFF ? 2 : 1; }

    // The index of a run's fonts at a size in points. The run-fonts index must name fonts that are
    // resolved: theme references aren't looked at.
    static int GetRunFontsSizeIndex(RunFontsSizeStorage& runFontsSizes,
                                    qro_renderer::FontSizeStorage& fontSizes,
                                    const qro_common::Storage<qro_text::RunFonts>& runFonts,
                                    int runFontsIndex, float size, bool bold, bool italic);

    // Widths in twips. With measuring information they are measured when they aren't known yet;
    // with the run's font sizes alone they are 0 then. The character type chooses the font.
    static float GetCharacterWidth(RunFontsMeasureInfo& info,
                                   qro_renderer::FontSizeStorage& fontSizes, int charType,
                                   char16_t c);
    static float GetCharacterWidth(RunFontsMeasureInfo& info,
                                   qro_renderer::FontSizeStorage& fontSizes, const CharInfo& c);
    static float GetCharacterWidth(const RunFontsSize& sizes,
                                   const qro_renderer::FontSizeStorage& fontSizes, int charType,
                                   char16_t c);
    static float GetCharacterWidth(const RunFontsSize& sizes,
                                   const qro_renderer::FontSizeStorage& fontSizes,
                                   const CharInfo& c);
};

}  // namespace qro_text_ctrl

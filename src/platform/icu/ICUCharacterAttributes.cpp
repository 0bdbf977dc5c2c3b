/*
 * Answers questions about the direction, mirroring and composition of characters from ICU's
 * Unicode data. It keeps no state between calls.
 */
#include "platform/icu/ICUCharacterAttributes.h"

#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/unorm2.h>

#include <memory>

namespace qro_ni {

// Digits, Arabic ones included, count as left to right. Spaces, most punctuation and combining
// marks end up neutral.
int ICUCharacterAttributes::GetCharDirection(char32_t ch) {
    switch (u_charDirection(static_cast<UChar32>(ch))) {
    case U_LEFT_TO_RIGHT:
    case U_EUROPEAN_NUMBER:
    case U_ARABIC_NUMBER:
    case U_LEFT_TO_RIGHT_EMBEDDING:
    case U_LEFT_TO_RIGHT_OVERRIDE:
        return LEFT_TO_RIGHT;
    case U_RIGHT_TO_LEFT:
    case U_RIGHT_TO_LEFT_ARABIC:
    case U_RIGHT_TO_LEFT_EMBEDDING:
    case U_RIGHT_TO_LEFT_OVERRIDE:
        return RIGHT_TO_LEFT;
    default:
        return NEUTRAL;
    }
}

// The percent sign is neutral to ICU, but in Hebrew it goes left to right like the number beside
// it.
int ICUCharacterAttributes::GetCharDirection(qro_common::LangCode::LANGUAGE_CODE language,
                                             char32_t ch) {
    // Hebrew, on its own (0x000D) and in Israel (0x040D).
    const bool hebrew = (language & ~0x400) == 0x0D;
    return hebrew && ch == U'%' ? int{LEFT_TO_RIGHT} : GetCharDirection(ch);
}

// Gives one level for each UTF-16 unit: even ones run left to right, odd ones right to left.
std::vector<uint8_t> ICUCharacterAttributes::GetLevels(std::u16string_view text,
                                                       bool rightToLeft) {
    const UBiDiLevel paragraph = rightToLeft ? 1 : 0;
    const std::unique_ptr<UBiDi, decltype(&ubidi_close)> bidi(ubidi_open(), ubidi_close);
    UErrorCode status = U_ZERO_ERROR;
    ubidi_setPara(bidi.get(), text.data(), static_cast<int32_t>(text.size()), paragraph, nullptr,
                  &status);
    const UBiDiLevel* levels = ubidi_getLevels(bidi.get(), &status);
    // One check is enough, as ICU calls do nothing once the status has failed. The text then gets
    // the paragraph's level throughout.
    if (U_FAILURE(status))
        return std::vector<uint8_t>(text.size(), paragraph);
    // The levels belong to bidi, so they are copied before it closes.
    return {levels, levels + text.size()};
}

char16_t ICUCharacterAttributes::GetMirrorChar(char16_t ch) {
    return static_cast<char16_t>(u_charMirror(ch));
}

// The letter e (0x65) and the acute accent 0x301 give 0xE9. ICU answers a pair that doesn't
// compose with a negative number, which becomes 0 here.
uint32_t ICUCharacterAttributes::Compose(uint32_t letter, uint32_t accent) {
    UErrorCode status = U_ZERO_ERROR;
    const UNormalizer2* rules = unorm2_getNFCInstance(&status);
    if (U_FAILURE(status))
        return 0;
    const UChar32 composed =
        unorm2_composePair(rules, static_cast<UChar32>(letter), static_cast<UChar32>(accent));
    return composed > 0 ? static_cast<uint32_t>(composed) : 0;
}

}  // namespace qro_ni

#include "base/characters/ICharacterAttributes.h"

namespace qro_base {

int ICharacterAttributes::GetDirectionAt(std::u16string_view text, size_t index) {
    const auto isHalf = [text](size_t place, unsigned int first) {
        return place < text.size() && text[place] >= first && text[place] < first + 0x400;
    };
    constexpr unsigned int HIGH = 0xD800;
    constexpr unsigned int LOW = 0xDC00;
    if (isHalf(index, LOW) && index > 0 && isHalf(index - 1, HIGH))
        return NEUTRAL;
    char32_t character = text[index];
    if (isHalf(index, HIGH) && isHalf(index + 1, LOW))
        character = 0x10000 + ((character - HIGH) << 10) + (text[index + 1] - LOW);
    return GetCharDirection(character);
}

}  // namespace qro_base

/*
 * Declares the ICU implementation of the engine's questions about characters: direction, levels of
 * a text, mirrored forms and composition. It adds no fields of its own.
 */
#pragma once

#include "base/characters/ICharacterAttributes.h"

namespace qro_ni {

class ICUCharacterAttributes : public qro_base::ICharacterAttributes {
public:
    int GetCharDirection(char32_t ch) override;
    int GetCharDirection(qro_common::LangCode::LANGUAGE_CODE language, char32_t ch) override;
    std::vector<uint8_t> GetLevels(std::u16string_view text, bool rightToLeft) override;
    char16_t GetMirrorChar(char16_t ch) override;
    uint32_t Compose(uint32_t letter, uint32_t accent) override;
};

}  // namespace qro_ni

#pragma once

#include <cstdint>

namespace qro_common {

// Converts between Windows language ids (LCIDs), language tags and default countries.
// The texts it returns are static.
class LangCode {
public:
    // A Windows language id; bits 0 to 9 are the primary language.
    enum LANGUAGE_CODE : uint16_t { LANGUAGE_NONE = 0 };

    virtual ~LangCode() = default;

    // The id of a tag such as "en-US"; 0 when it is unknown. Case counts.
    static uint16_t GetLangCode(const char* tag);
    // A null country stands for the default country of the language.
    static uint16_t GetLangCode(const char* language, const char* country);
    // The default country of a language code; null when it has none.
    static const char* GetCountryName(const char* language);
    // The tag of an id; empty when it is unknown, never null.
    static const char* GetLang(uint16_t lcid);
};

}  // namespace qro_common

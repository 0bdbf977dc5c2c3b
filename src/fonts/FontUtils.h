#pragma once

#include <array>
#include <string>
#include <string_view>

namespace qro_common {

// The fixed tables that the name records of font files need.
class FontUtils {
public:
    static constexpr unsigned short NO_LANGUAGE = 0xFFFF;

    // Mac OS Roman, by byte.
    static const std::array<char16_t, 256> MacRomanEnc;
    // Windows language codes by Macintosh language code; NO_LANGUAGE where Windows has none.
    static const std::array<unsigned short, 152> WinLangFromMac;

    // The Windows code for any Macintosh language code.
    static unsigned short GetWinLangFromMac(unsigned int macLanguage);
};

}  // namespace qro_common

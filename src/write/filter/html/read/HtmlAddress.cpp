/*
 * Decodes the percent escapes of an address in one pass, byte by byte: "%41" gives 4 * 16 + 1 =
 * 65, which is "A".
 */
#include "write/filter/html/read/HtmlAddress.h"

namespace qro_write_filter {

namespace {

int GetDigit(char c) {
    if (c >= '0' && c <= '9')
        return c - '0';
    const int letter = c | 0x20;
    return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : -1;
}

}  // namespace

std::string unescapeAddress(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        // A percent sign without two hexadecimal digits behind it stays as it is. "%2520" gives
        // "%20", which isn't decoded again.
        const bool isEscape = text[i] == '%' && i + 2 < text.size() && GetDigit(text[i + 1]) >= 0 &&
                              GetDigit(text[i + 2]) >= 0;
        if (!isEscape) {
            result += text[i];
            continue;
        }
        result += static_cast<char>(GetDigit(text[i + 1]) * 16 + GetDigit(text[i + 2]));
        i += 2;
    }
    return result;
}

}  // namespace qro_write_filter

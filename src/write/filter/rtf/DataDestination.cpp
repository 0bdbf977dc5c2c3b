/*
 * Turns hexadecimal digits into bytes and hands those of each piece to OnData in one call, or
 * makes no call when no byte is complete.
 */
#include "write/filter/rtf/DataDestination.h"

#include <string>
#include <utility>

namespace qro_write_filter {

namespace {

// -1 for what is no digit, such as the line ends between them.
constexpr int GetDigit(char digit) {
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    if (digit >= 'a' && digit <= 'f')
        return digit - 'a' + 10;
    if (digit >= 'A' && digit <= 'F')
        return digit - 'A' + 10;
    return -1;
}

}  // namespace

bool DataDestination::OnBytes(std::string_view digits) {
    std::string data;
    data.reserve(digits.size() / 2 + 1);
    for (const char character : digits) {
        const int digit = GetDigit(character);
        if (digit < 0)
            continue;
        // A byte may be split between pieces: "4" and then "1f" give 0x41, and 15 waits in
        // highDigit_ for the next piece.
        if (highDigit_ < 0)
            highDigit_ = digit;
        else
            data += static_cast<char>(std::exchange(highDigit_, -1) << 4 | digit);
    }
    if (!data.empty())
        OnData(data);
    return true;
}

}  // namespace qro_write_filter

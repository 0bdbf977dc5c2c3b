#pragma once

#include <string>
#include <string_view>

namespace qro_base {

// Converts text. Half a surrogate pair, and bytes that are no UTF-8, become U+FFFD.
std::string ToUtf8(std::u16string_view text);
std::u16string ToUtf16(std::string_view text);

}  // namespace qro_base

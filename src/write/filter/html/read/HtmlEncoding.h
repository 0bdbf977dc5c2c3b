#pragma once

#include <string>
#include <string_view>

namespace qro_write_filter {

// The encoding of an HTML file, by its first bytes: its byte-order mark, or what it says about
// itself. Others are UTF-8.
std::string findHtmlEncoding(std::string_view head);

// How many bytes are enough to tell.
inline constexpr size_t HTML_HEAD_SIZE = 1024;

}  // namespace qro_write_filter

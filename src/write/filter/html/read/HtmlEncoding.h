#pragma once

#include <string>

namespace qro_write_filter {

// The encoding of an HTML file: that of its byte-order mark, or what it says about itself. Others
// are UTF-8 where their bytes can be, or else in the requested encoding, which may be empty.
std::string findHtmlEncoding(const std::string& path, const std::string& requested);

}  // namespace qro_write_filter

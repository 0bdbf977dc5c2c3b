#pragma once

#include <string>
#include <string_view>

namespace qro_write_filter {

// Undoes "%20" and the like.
std::string unescapeAddress(std::string_view text);

}  // namespace qro_write_filter

#pragma once

#include <optional>
#include <string_view>

namespace qro_write_filter {

// The character that a name stands for between "&" and ";". Case counts.
std::optional<char16_t> findHtmlEntity(std::string_view name);

}  // namespace qro_write_filter

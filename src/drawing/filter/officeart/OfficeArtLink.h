#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace qro_drawing_filter {

// What a click on a shape opens, as drawings hold it: the address of a document, a place in that
// one, or both with a # between them.

// Empty when the data name nothing.
std::u16string ReadLink(std::span<const uint8_t> data);
std::vector<uint8_t> MakeLink(std::u16string_view address);

}  // namespace qro_drawing_filter

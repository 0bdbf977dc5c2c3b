#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace qro_olefs {

// An embedded object as documents stored it before there were compound files, made into one. Empty
// when it is only linked to, shows a mere picture, or can't be read.
std::vector<uint8_t> MakeFileOfOle10Object(std::span<const uint8_t> object);

}  // namespace qro_olefs

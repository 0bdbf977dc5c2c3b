#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace qro_base {

// Data in the format of zlib. The room grows with what comes out, whatever size a file names.

// What can be read of damaged data. Nothing when it is more than the limit, which data made to do
// harm reach within a few bytes.
std::vector<uint8_t> Inflate(std::span<const uint8_t> data, size_t limit);
std::vector<uint8_t> Deflate(std::span<const uint8_t> data);

}  // namespace qro_base

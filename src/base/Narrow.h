#pragma once

#include <cstdint>
#include <type_traits>

namespace qro_base {

// Stores a number in a narrower field, where it wraps around.
template <typename T>
constexpr T Narrow(int64_t value) {
    return static_cast<T>(static_cast<std::make_unsigned_t<T>>(value));
}

}  // namespace qro_base

#pragma once

#include <concepts>
#include <cstdint>
#include <limits>

namespace qro_base {

// Truncates toward zero; values out of range give the nearest limit, NaN gives 0.
template <std::integral To, std::floating_point From>
constexpr To SaturateCast(From value) {
    using Limits = std::numeric_limits<To>;
    if (value != value)
        return 0;
    // The limits may round up to a power of two that To can't hold, hence "or equal".
    if (value >= static_cast<From>(Limits::max()))
        return Limits::max();
    if (value <= static_cast<From>(Limits::min()))
        return Limits::min();
    return static_cast<To>(value);
}

template <std::floating_point From>
constexpr int32_t SaturateToInt(From value) {
    return SaturateCast<int32_t>(value);
}

}  // namespace qro_base

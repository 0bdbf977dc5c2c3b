#pragma once

#include <cmath>
#include <type_traits>

namespace qro_write_ctrl {

// Whether a number that the host sends is a value of an enumeration, which counts from 0 on.
template <typename Value>
constexpr bool isValue(int number, Value last) {
    return number >= 0 && number <= static_cast<int>(last);
}

// Whether all numbers among the arguments of a command are some.
template <typename... Arguments>
bool areNumbers(const Arguments&... arguments) {
    const auto isNumber = [](const auto& argument) {
        if constexpr (std::is_floating_point_v<std::remove_cvref_t<decltype(argument)>>)
            return std::isfinite(argument);
        else
            return true;
    };
    return (isNumber(arguments) && ...);
}

}  // namespace qro_write_ctrl

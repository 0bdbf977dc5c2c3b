#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <type_traits>

#include "common/Params.h"

namespace qro_ctrl {

template <typename Argument>
struct IsOptional : std::false_type {};
template <typename Argument>
struct IsOptional<std::optional<Argument>> : std::true_type {};

// Reads what packParams has packed. Texts come as references, other objects as references or
// pointers; an optional argument is one that the caller may leave out at the end.
template <typename Argument>
Argument unpackParam(const qro_common::Params& params, size_t index) {
    using Value = std::remove_cv_t<std::remove_reference_t<Argument>>;
    if constexpr (IsOptional<Value>::value) {
        if (index >= params.GetCount())
            return std::nullopt;
        return unpackParam<typename Value::value_type>(params, index);
    } else if constexpr (std::is_same_v<Value, std::string>) {
        return *params.GetString(index);
    } else if constexpr (std::is_same_v<Value, std::u16string>) {
        return *params.GetString16(index);
    } else if constexpr (std::is_reference_v<Argument>) {
        return *static_cast<std::remove_reference_t<Argument>*>(params.Get(index));
    } else if constexpr (std::is_pointer_v<Value>) {
        return static_cast<Value>(params.Get(index));
    } else if constexpr (std::is_same_v<Value, bool>) {
        return params.IsBool(index);
    } else if constexpr (std::is_same_v<Value, int>) {
        return params.GetInt32(index);
    } else if constexpr (std::is_same_v<Value, unsigned int>) {
        return params.GetUInt32(index);
    } else if constexpr (std::is_same_v<Value, float>) {
        return params.GetFloat(index);
    } else {
        static_assert(std::is_same_v<Value, int64_t>, "callers don't pack values of this type");
        return params.GetInt64(index);
    }
}

}  // namespace qro_ctrl

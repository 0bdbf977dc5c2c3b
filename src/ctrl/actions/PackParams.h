#pragma once

#include <cstdint>
#include <string>
#include <type_traits>

#include "common/Params.h"

namespace qro_ctrl {

// Packs the arguments of a command, in their order: values as what they are, pointers as they are
// (results to fill in, canvases). The values must live until the action has run.
template <typename... Values>
qro_common::Params packParams(const Values&... values) {
    qro_common::Params params;
    const auto add = [&params]<typename Value>(const Value& value) {
        static_assert(!std::is_convertible_v<Value, const char*> &&
                          !std::is_convertible_v<Value, const char16_t*>,
                      "actions read texts as std::string or std::u16string");
        if constexpr (std::is_convertible_v<Value, const std::string*>)
            params.AddString(value);
        else if constexpr (std::is_convertible_v<Value, const std::u16string*>)
            params.AddString16(value);
        else if constexpr (std::is_pointer_v<Value>)
            params.Add(value);
        else if constexpr (std::is_same_v<Value, int>)
            params.AddInt32(&value);
        else if constexpr (std::is_same_v<Value, unsigned int>)
            params.AddUInt32(&value);
        else if constexpr (std::is_same_v<Value, bool>)
            params.AddBool(&value);
        else if constexpr (std::is_same_v<Value, float>)
            params.AddFloat(&value);
        else if constexpr (std::is_same_v<Value, int64_t>)
            params.AddInt64(&value);
        else if constexpr (std::is_same_v<Value, std::string>)
            params.AddString(&value);
        else if constexpr (std::is_same_v<Value, std::u16string>)
            params.AddString16(&value);
        else
            static_assert(!sizeof(Value), "actions don't read values of this type");
    };
    (add(values), ...);
    return params;
}

}  // namespace qro_ctrl

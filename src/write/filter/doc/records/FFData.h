#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "write/model/annotations/FormData.h"

namespace qro_write_filter {

// The data that a character in the instruction of a form field stands for: all behind their length.
struct FFData {
    // Empty for data of another kind.
    static qro_write::FormData Read(std::span<const uint8_t> data);
    // The data of a field that came without any.
    static std::vector<uint8_t> Make(const qro_write::FormData& form);
};

}  // namespace qro_write_filter

#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "write/model/annotations/FormData.h"

namespace qro_write_filter {

// The data that a character in the instruction of a form field stands for: all behind their length.
struct FFData {
    // As in FormState; empty for a field whose text is its own.
    static std::u16string ReadState(std::span<const uint8_t> data);
    // The data of a field that came without any.
    static std::vector<uint8_t> Make(const qro_write::FormData& form);
};

}  // namespace qro_write_filter

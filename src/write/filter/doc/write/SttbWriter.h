#pragma once

#include <cstdint>
#include <string_view>

#include "base/io/ByteWriter.h"

namespace qro_write_filter {

// Builds a table of strings, each of which may have data of a fixed size behind it.
class SttbWriter {
public:
    explicit SttbWriter(uint16_t extraSize = 0) : extraSize_(extraSize) {}

    bool IsEmpty() const { return count_ == 0; }

    // The fields are the string's data: numbers, and records with a function Write(ByteWriter&).
    template <typename... Fields>
    void Add(std::u16string_view text, const Fields&... extra) {
        text = text.substr(0, UINT16_MAX);
        strings_.WriteUInt16(static_cast<uint16_t>(text.size()));
        strings_.WriteText(text);
        strings_.Write(extra...);
        ++count_;
    }

    void Write(qro_base::ByteWriter& out) const {
        constexpr uint16_t WITH_WIDE_CHARACTERS = 0xFFFF;
        out.Write(WITH_WIDE_CHARACTERS, count_, extraSize_);
        out.WriteBytes(strings_.GetBytes());
    }

private:
    const uint16_t extraSize_;
    uint16_t count_ = 0;
    qro_base::ByteWriter strings_;
};

}  // namespace qro_write_filter

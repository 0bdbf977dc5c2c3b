#pragma once

#include <cstdint>

#include "write/filter/doc/records/BitField.h"

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write_filter {

// A date and time in one number, to the minute. 0 means that there is none.
struct DTTM {
    static constexpr BitField MINT = {0, 6};
    static constexpr BitField HR = {6, 5};
    static constexpr BitField DOM = {11, 5};
    static constexpr BitField MON = {16, 4};  // 1 to 12
    static constexpr BitField YR = {20, 9};   // since 1900
    static constexpr BitField WDY = {29, 3};  // 0 is Sunday

    uint32_t value = 0;

    // Milliseconds since 1970-01-01 UTC; 0 without a calendar service.
    int64_t GetUTCTime() const;
    static DTTM FromUTCTime(int64_t millis);

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter

#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>

#include "base/io/ByteReader.h"

namespace qro_write_filter {

// Reads one set of a stream of properties, as compound files have them.
class PropertySet {
public:
    // The names that people gave to properties.
    static constexpr uint32_t DICTIONARY = 0;
    // The property that names the code page of all others.
    static constexpr uint32_t CODE_PAGE = 1;
    enum KNOWN_CODE_PAGE : int { UTF_16 = 1200, UTF_8 = 65001 };

    enum VALUE_TYPE : uint16_t {
        SHORT_NUMBER = 2,
        LONG_NUMBER = 3,
        REAL_NUMBER = 5,
        TRUTH = 11,
        BYTE_TEXT = 30,  // in the code page
        WIDE_TEXT = 31,
        FILE_TIME = 64,
    };

    // Files count in steps of 100 nanoseconds since 1601.
    static constexpr int64_t STEPS_PER_MILLISECOND = 10000;
    static constexpr int64_t MILLISECONDS_TO_1970 = 11644473600000;

    // The stream must outlive it.
    explicit PropertySet(std::span<const uint8_t> stream, size_t set = 0);

    // Nothing when the set has no such property, or it is of another type.
    std::optional<std::u16string> ReadText(uint32_t id) const;
    // In milliseconds since 1970; 0 for a time that isn't known.
    std::optional<int64_t> ReadTime(uint32_t id) const;
    // The value, with its type in front.
    std::optional<qro_base::ByteReader> Find(uint32_t id) const;

    // The names that people gave to properties.
    std::map<uint32_t, std::u16string> ReadNames() const;

private:
    std::u16string Convert(std::span<const uint8_t> bytes) const;

    qro_base::ByteReader set_;
    std::map<uint32_t, uint32_t> places_;  // of the values in the set; the first of an id counts
    int codePage_ = 0;                     // 0 when the stream names none
};

}  // namespace qro_write_filter

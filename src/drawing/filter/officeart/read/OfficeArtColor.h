#pragma once

#include <cstdint>
#include <optional>

#include "common/colors/Color.h"

namespace qro_drawing_filter {

// A colour of a binary drawing: red, green, blue and what they mean.
class OfficeArtColor {
public:
    explicit OfficeArtColor(int32_t value) : value_(static_cast<uint32_t>(value)) {}

    // One that is told by another colour, or by the system.
    bool IsSystemColor() const { return (value_ & SYS_INDEX) != 0; }
    // One of the host's scheme, which files don't hold: the shape has its usual colour.
    bool IsSchemeColor() const { return (value_ & SCHEME_INDEX) != 0; }

    // Says that there is none.
    bool IsUndefined() const { return (value_ & UNDEFINED) != 0; }

    qro_common::ColorValue::Rgb GetRgb() const { return {GetByte(0), GetByte(1), GetByte(2)}; }
    // The same for a system colour, which may change the base colour.
    qro_common::ColorValue::Rgb GetSystemColor(const qro_common::Color& base) const;

private:
    static constexpr uint32_t SCHEME_INDEX = 0x08000000;
    static constexpr uint32_t SYS_INDEX = 0x10000000;
    static constexpr uint32_t UNDEFINED = 0x20000000;

    uint8_t GetByte(int index) const { return static_cast<uint8_t>(value_ >> (8 * index)); }

    uint32_t value_;
};

}  // namespace qro_drawing_filter

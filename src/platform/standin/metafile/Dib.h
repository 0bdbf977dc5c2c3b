#pragma once

#include <cstdint>
#include <span>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkRect.h"

/// A bitmap inside a record. The bytes stay the metafile's.
struct Dib {
    /// The header with the colour table, and the pixels.
    std::span<const uint8_t> info;
    std::span<const uint8_t> bits;

    /// A bitmap whose pixels follow the header at once.
    static Dib FromPacked(std::span<const uint8_t> bytes);

    bool isEmpty() const { return info.empty(); }
    SkISize size() const;
    /// A part that is counted from the first row that is stored, which may be the lowest one.
    SkRect fromTop(const SkRect& part) const;
    /// The opaque picture; empty when it can't be read.
    SkBitmap decode() const;
    /// The same with the alpha that 32-bit pixels hold, already multiplied.
    SkBitmap decodeWithAlpha() const;
};

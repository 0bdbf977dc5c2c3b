/*
 * Stores a colour in four bytes and converts it to and from the model's Color. The last byte
 * decides whether the first three count.
 */
#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "common/colors/Color.h"

namespace qro_write_filter {

// A colour by its parts, or the automatic one.
struct COLORREF {
    static constexpr size_t SIZE = 4;
    static constexpr uint8_t AUTOMATIC = 0xFF;

    uint8_t red = 0;
    uint8_t green = 0;
    uint8_t blue = 0;
    // A default record is therefore the automatic colour, which FromColor relies on when it
    // returns an empty one.
    uint8_t fAuto = AUTOMATIC;

    qro_common::Color GetColor() const {
        if (fAuto == AUTOMATIC)
            return {};
        return qro_common::ColorValue::Rgb(red, green, blue);
    }
    // The colour as it looks in the theme.
    static COLORREF FromColor(const qro_common::Color& color,
                              const qro_common::ColorScheme* scheme) {
        if (color.IsAutomatic())
            return {};
        const qro_common::ColorValue::ARgb argb = color.GetARGB(scheme, nullptr);
        // The colour is resolved to plain parts, so the link to the theme and the alpha value
        // aren't kept.
        return {argb.red, argb.green, argb.blue, 0};
    }

    void Read(qro_base::ByteReader& in) { in.Read(red, green, blue, fAuto); }
    void Write(qro_base::ByteWriter& out) const { out.Write(red, green, blue, fAuto); }

    bool operator==(const COLORREF&) const = default;
};

}  // namespace qro_write_filter

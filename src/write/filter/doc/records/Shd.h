#pragma once

#include <cstdint>

#include "write/filter/doc/records/COLORREF.h"
#include "write/model/Forward.h"
#include "write/model/formats/Shade.h"

namespace qro_write_filter {

// Shading in any colours.
struct Shd {
    static constexpr size_t SIZE = 10;

    COLORREF cvFore;  // of the pattern
    COLORREF cvBack;
    uint16_t ipat = 0;

    qro_write::Shade GetShade() const;
    // The shade's index in the pool.
    int GetShadeIndex(const qro_write::FormatManager& formats) const;

    static Shd FromShade(const qro_write::Shade& shade, const qro_common::ColorScheme* scheme);

    void Read(qro_base::ByteReader& in) { in.Read(cvFore, cvBack, ipat); }
    void Write(qro_base::ByteWriter& out) const { out.Write(cvFore, cvBack, ipat); }
};

}  // namespace qro_write_filter

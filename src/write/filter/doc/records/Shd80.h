#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"
#include "write/model/Forward.h"
#include "write/model/formats/Shade.h"

namespace qro_write_filter {

// Shading as Word 97 has it, in sixteen colours.
struct Shd80 {
    static constexpr size_t SIZE = 2;

    static constexpr BitField ICO_FORE = {0, 5};
    static constexpr BitField ICO_BACK = {5, 5};
    static constexpr BitField IPAT = {10, 6};

    // No shading at all, as cells have it that show that of their table.
    static constexpr uint16_t NIL = 0xFFFF;

    uint16_t value = 0;

    qro_write::Shade GetShade() const;
    // The shade's index in the pool.
    int GetShadeIndex(const qro_write::FormatManager& formats) const;

    // Whether both colours are among the sixteen. If not, Shd must be written.
    static bool CanHold(const qro_write::Shade& shade, const qro_common::ColorScheme* scheme);
    // Other colours become the automatic one.
    static Shd80 FromShade(const qro_write::Shade& shade, const qro_common::ColorScheme* scheme);

    void Read(qro_base::ByteReader& in) { in.Read(value); }
    void Write(qro_base::ByteWriter& out) const { out.Write(value); }
};

}  // namespace qro_write_filter

#pragma once

#include <cstddef>
#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "text/formats/BorderLine.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// A border line as Word 97 has it, in one of sixteen colours.
struct Brc80 {
    static constexpr size_t SIZE = 4;

    uint8_t dptLineWidth = 0;  // eighths of a point
    uint8_t brcType = 0;
    uint8_t ico = 0;
    uint8_t flags = 0;  // the lower ones of Brc

    qro_text::BorderLine GetBorderLine() const;
    // The line's index in the pool.
    int GetBorderLineIndex(const qro_write::FormatManager& formats) const;

    // Whether the line's colour is one of the sixteen.
    static bool CanHold(const qro_text::BorderLine& line, const qro_common::ColorScheme* scheme);
    // Another colour becomes the automatic one.
    static Brc80 FromBorderLine(const qro_text::BorderLine& line,
                                const qro_common::ColorScheme* scheme);

    void Read(qro_base::ByteReader& in) { in.Read(dptLineWidth, brcType, ico, flags); }
    void Write(qro_base::ByteWriter& out) const { out.Write(dptLineWidth, brcType, ico, flags); }

    bool operator==(const Brc80&) const = default;
};

}  // namespace qro_write_filter

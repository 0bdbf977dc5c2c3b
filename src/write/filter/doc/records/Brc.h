#pragma once

#include <cstddef>
#include <cstdint>

#include "text/formats/BorderLine.h"
#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/COLORREF.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// A border line in any colour.
struct Brc {
    static constexpr size_t SIZE = 8;

    // The fields of the flags.
    static constexpr BitField SPACE = {0, 5};  // to the text, in points
    static constexpr BitField SHADOW = {5, 1};
    static constexpr BitField FRAME = {6, 1};

    // The type and the colour of a line that was taken away.
    static constexpr uint8_t NIL_TYPE = 0xFF;
    static constexpr COLORREF NIL_COLOR = {0xFF, 0xFF, 0xFF, 0xFF};

    COLORREF cv = {0, 0, 0, 0};
    uint8_t dptLineWidth = 0;  // eighths of a point
    uint8_t brcType = 0;
    uint16_t flags = 0;

    bool IsNil() const { return brcType == NIL_TYPE || cv == NIL_COLOR; }

    qro_text::BorderLine GetBorderLine() const;
    // The line's index in the pool.
    int GetBorderLineIndex(const qro_write::FormatManager& formats) const;

    static Brc FromBorderLine(const qro_text::BorderLine& line,
                              const qro_common::ColorScheme* scheme);

    void Read(qro_base::ByteReader& in) { in.Read(cv, dptLineWidth, brcType, flags); }
    void Write(qro_base::ByteWriter& out) const { out.Write(cv, dptLineWidth, brcType, flags); }

    bool operator==(const Brc&) const = default;
};

}  // namespace qro_write_filter

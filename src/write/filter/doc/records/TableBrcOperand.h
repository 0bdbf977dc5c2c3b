#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "text/formats/Border.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80MayBeNil.h"
#include "write/filter/doc/records/ItcFirstLim.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// One line for some sides of several cells of a row.
template <typename Line>
struct CellRangeBorder {
    // The sides that the line is for.
    static constexpr uint8_t TOP = 0x01;
    static constexpr uint8_t LEFT = 0x02;
    static constexpr uint8_t BOTTOM = 0x04;
    static constexpr uint8_t RIGHT = 0x08;
    static constexpr uint8_t TOP_LEFT_TO_BOTTOM_RIGHT = 0x10;
    static constexpr uint8_t TOP_RIGHT_TO_BOTTOM_LEFT = 0x20;

    ItcFirstLim cells;
    uint8_t bordersToApply = 0;
    Line brc;

    // A cell's borders with the line on its sides. What is inside of several cells doesn't count.
    qro_text::Border GetBorder(const qro_write::FormatManager& formats,
                               const qro_text::Border& base = {}) const;

    void Read(qro_base::ByteReader& in) { in.Read(cells, bordersToApply, brc); }
    void Write(qro_base::ByteWriter& out) const { out.Write(cells, bordersToApply, brc); }
};

using TableBrc80Operand = CellRangeBorder<Brc80MayBeNil>;
using TableBrcOperand = CellRangeBorder<Brc>;

// The diagonal lines of a row's cells, which have no place in their descriptors.
std::vector<TableBrcOperand> GetDiagonalBorders(
    const qro_write::FormatManager& formats, const qro_common::ColorScheme* scheme,
    std::span<const qro_write::CellFormat* const> cells);

}  // namespace qro_write_filter

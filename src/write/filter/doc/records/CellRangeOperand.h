#pragma once

#include <cstdint>

#include "write/filter/doc/records/FtsWWidth.h"
#include "write/filter/doc/records/ItcFirstLim.h"
#include "write/filter/doc/records/Shd.h"

namespace qro_write_filter {

// One value for several cells of a row.
template <typename Value>
struct CellRangeOperand {
    ItcFirstLim cells;
    Value value{};

    void Read(qro_base::ByteReader& in) { in.Read(cells, value); }
    void Write(qro_base::ByteWriter& out) const { out.Write(cells, value); }
};

using CellRangeTextFlow = CellRangeOperand<uint16_t>;  // one of CELL_TEXT_FLOWS
using CellRangeVertAlign = CellRangeOperand<uint8_t>;  // a CellFormat::VERTICAL_ALIGN
using CellRangeFitText = CellRangeOperand<uint8_t>;    // 1 when the text is fitted
using CellRangeNoWrap = CellRangeOperand<uint8_t>;     // 1 when lines don't wrap
using TDxaColOperand = CellRangeOperand<int16_t>;      // twips
using TableCellWidthOperand = CellRangeOperand<FtsWWidth>;
using TableShadeOperand = CellRangeOperand<Shd>;

}  // namespace qro_write_filter

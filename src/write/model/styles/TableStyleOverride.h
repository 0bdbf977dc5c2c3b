#pragma once

#include "base/Clonable.h"
#include "common/FormatProperty.h"

namespace qro_write {

// The formats of a table style for one region of a table, as indices into the format pools.
class TableStyleOverride final : public qro_base::Clonable {
public:
    // The regions.
    enum TYPE : int {
        WHOLE_TABLE = 0,
        FIRST_ROW = 1,
        LAST_ROW = 2,
        FIRST_COLUMN = 3,
        LAST_COLUMN = 4,
        ODD_VERTICAL_BAND = 5,
        EVEN_VERTICAL_BAND = 6,
        ODD_HORIZONTAL_BAND = 7,
        EVEN_HORIZONTAL_BAND = 8,
        TOP_RIGHT_CELL = 9,
        TOP_LEFT_CELL = 10,
        BOTTOM_RIGHT_CELL = 11,
        BOTTOM_LEFT_CELL = 12,
    };
    static constexpr int TYPE_COUNT = 13;

    TableStyleOverride* Clone() const override { return new TableStyleOverride(*this); }

    auto operator<=>(const TableStyleOverride&) const = default;

    // clang-format off
    QRO_FORMAT_INDEX(RunFormatIndex, runFormatIndex_)
    QRO_FORMAT_INDEX(ParagraphFormatIndex, paragraphFormatIndex_)
    QRO_FORMAT_INDEX(TableFormatIndex, tableFormatIndex_)
    QRO_FORMAT_INDEX(RowFormatIndex, rowFormatIndex_)
    QRO_FORMAT_INDEX(CellFormatIndex, cellFormatIndex_)
    // clang-format on
};

} // namespace qro_write

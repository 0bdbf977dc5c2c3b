#pragma once

#include <cstdint>
#include <string>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "write/model/formats/Margins.h"
#include "write/model/formats/TableLook.h"
#include "write/model/formats/TableWidth.h"

namespace qro_write {

// The direct formatting of a table. What its mask leaves clear comes from the table style.
class TableFormat final : public qro_base::Clonable, public qro_common::Existent32 {
public:
    // The mask bits.
    enum PROPERTY : int {
        LOGICAL_ALIGN = 0,
        PHYSICAL_ALIGN = 1,
        LAYOUT = 2,
        ROW_BAND_SIZE = 3,
        COL_BAND_SIZE = 4,
        INDENT = 5,
        CELL_SPACING = 6,
        RESIZE = 7,
        OVERLAP = 8,
        LOGICAL_BIDI = 9,
        PHYSICAL_BIDI = 10,
        LOOK = 11,
        MARGINS = 12,
        WIDTH = 13,
        CAPTION = 14,
        DESCRIPTION = 15,
    };

    enum LAYOUT_TYPE : int { LAYOUT_AUTOMATIC = 0, LAYOUT_FIXED = 1 };

    TableFormat() = default;
    TableFormat(const TableFormat&) = default;
    TableFormat& operator=(const TableFormat&) = default;

    TableFormat* Clone() const override { return new TableFormat(*this); }
    void Reset() { *this = TableFormat(); }

    // The mask counts, and every value, set or not.
    auto operator<=>(const TableFormat&) const = default;

    // clang-format off
    QRO_FORMAT_INDEX(StyleIndex, styleIndex_)
    QRO_FORMAT_INDEX(ShadeIndex, shadeIndex_)
    QRO_FORMAT_INDEX(BorderIndex, borderIndex_)

    // JCValue codes. The logical one is mirrored in right-to-left tables.
    QRO_FORMAT_PROPERTY(LOGICAL_ALIGN, int, LogicalAlign, logicalAlign_, 0)
    QRO_FORMAT_PROPERTY(PHYSICAL_ALIGN, int, PhysicalAlign, physicalAlign_, 0)
    QRO_FORMAT_PROPERTY(LAYOUT, uint8_t, Layout, layout_, LAYOUT_AUTOMATIC)
    // How many rows or columns one band of the style covers.
    QRO_FORMAT_PROPERTY(ROW_BAND_SIZE, uint8_t, RowBandSize, rowBandSize_, 1)
    QRO_FORMAT_PROPERTY(COL_BAND_SIZE, uint8_t, ColBandSize, colBandSize_, 1)
    // Twips.
    QRO_FORMAT_PROPERTY(INDENT, int32_t, Indent, indent_, 0)
    QRO_FORMAT_PROPERTY(CELL_SPACING, uint16_t, CellSpacing, cellSpacing_, 0)
    // The margins of cells that set none.
    QRO_FORMAT_PROPERTY(MARGINS, Margins, Margins, margins_, {})
    QRO_FORMAT_PROPERTY(WIDTH, TableWidth, Width, width_, {})
    QRO_FORMAT_PROPERTY(LOOK, TableLook, Look, look_, {})
    // What screen readers say in place of the table.
    QRO_FORMAT_PROPERTY(CAPTION, std::u16string, Caption, caption_, {})
    QRO_FORMAT_PROPERTY(DESCRIPTION, std::u16string, Description, description_, {})

    QRO_FORMAT_FLAG(RESIZE, Resize, 0)
    QRO_FORMAT_FLAG(OVERLAP, Overlap, 1)
    QRO_FORMAT_FLAG(LOGICAL_BIDI, LogicalBidi, 2)
    QRO_FORMAT_FLAG(PHYSICAL_BIDI, PhysicalBidi, 3)
    // clang-format on

private:
    // Resize and Overlap.
    static constexpr uint32_t INITIAL_FLAGS = 3;

    uint32_t flags_ = INITIAL_FLAGS;
};

} // namespace qro_write

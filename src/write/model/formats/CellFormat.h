#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "text/formats/CnfStyle.h"
#include "write/model/formats/Margins.h"
#include "write/model/formats/TableWidth.h"

namespace qro_write {

// The direct formatting of a table cell. What its mask leaves clear comes from the table style.
class CellFormat final : public qro_base::Clonable, public qro_common::Existent32 {
public:
    // The mask bits.
    enum PROPERTY : int {
        GRID_SPAN = 0,
        ALIGN = 1,
        V_MERGE = 2,
        H_MERGE = 3,
        TEXT_FLOW = 4,
        GRID_COL = 5,
        NO_WRAP = 6,
        FIT_TEXT = 7,
        ROW_BREAK = 8,
        CNF_STYLE = 9,
        MARGINS = 10,
        WIDTH = 11,
        HIDE_CELL_MARKER = 12,
        SHADE_INDEX = 13,
        BORDER_INDEX = 14,
    };

    enum VERTICAL_ALIGN : int { ALIGN_TOP = 0, ALIGN_CENTER = 1, ALIGN_BOTTOM = 2 };
    enum MERGE : int { MERGE_NONE = 0, MERGE_CONTINUE = 1, MERGE_RESTART = 2 };

    CellFormat() = default;
    CellFormat(const CellFormat&) = default;
    CellFormat& operator=(const CellFormat&) = default;

    CellFormat* Clone() const override { return new CellFormat(*this); }
    void Reset() { *this = CellFormat(); }

    // The mask counts, and every value, set or not.
    auto operator<=>(const CellFormat&) const = default;

    // clang-format off
    // How many grid columns the cell covers, and the first of them, from 1.
    QRO_FORMAT_PROPERTY(GRID_SPAN, uint8_t, GridSpan, gridSpan_, 1)
    QRO_FORMAT_PROPERTY(GRID_COL, int32_t, GridCol, gridCol_, 1)
    // A VERTICAL_ALIGN.
    QRO_FORMAT_PROPERTY(ALIGN, uint8_t, Align, align_, ALIGN_TOP)
    QRO_FORMAT_PROPERTY(V_MERGE, uint8_t, VMerge, vMerge_, MERGE_NONE)
    QRO_FORMAT_PROPERTY(H_MERGE, uint8_t, HMerge, hMerge_, MERGE_NONE)
    // These pool indices count when their bit is set; -1 is none.
    QRO_FORMAT_PROPERTY(SHADE_INDEX, int, ShadeIndex, shadeIndex_, -1)
    QRO_FORMAT_PROPERTY(BORDER_INDEX, int, BorderIndex, borderIndex_, -1)
    // A TextDirectionValue::DIRECTION.
    QRO_FORMAT_PROPERTY(TEXT_FLOW, int32_t, TextFlow, textFlow_, 0)
    QRO_FORMAT_PROPERTY(CNF_STYLE, qro_text::CnfStyle, CnfStyle, cnfStyle_, {})
    QRO_FORMAT_PROPERTY(MARGINS, Margins, Margins, margins_, {})
    QRO_FORMAT_PROPERTY(WIDTH, TableWidth, Width, width_, {})

    QRO_FORMAT_FLAG(NO_WRAP, NoWrap, 0)
    QRO_FORMAT_FLAG(FIT_TEXT, FitText, 1)
    QRO_FORMAT_FLAG(ROW_BREAK, RowBreak, 2)
    QRO_FORMAT_FLAG(HIDE_CELL_MARKER, HideCellMarker, 3)
    // clang-format on

private:
    static constexpr uint32_t INITIAL_FLAGS = 0;

    uint32_t flags_ = INITIAL_FLAGS;
};

} // namespace qro_write

#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "text/formats/CnfStyle.h"
#include "write/model/formats/RowHeight.h"
#include "write/model/formats/TableWidth.h"

namespace qro_write {

// The direct formatting of a table row. What its mask leaves clear comes from the table style.
class RowFormat final : public qro_base::Clonable, public qro_common::Existent32 {
public:
    // The mask bits.
    enum PROPERTY : int {
        GRID_BEFORE = 0,
        GRID_AFTER = 1,
        DIV_ID = 2,
        CELL_SPACING = 3,
        ALIGN = 4,
        SPLIT = 5,
        HEADER = 6,
        HIDDEN = 7,
        CNF_STYLE = 8,
        WIDTH_AFTER = 9,
        WIDTH_BEFORE = 10,
    };

    RowFormat() = default;
    RowFormat(const RowFormat&) = default;
    RowFormat& operator=(const RowFormat&) = default;

    RowFormat* Clone() const override { return new RowFormat(*this); }
    void Reset() { *this = RowFormat(); }

    // The mask counts, and every value, set or not.
    auto operator<=>(const RowFormat&) const = default;

    // A toggle with the values of RunFormat::TOGGLE.
    uint8_t GetHidden() const { return hidden_; }
    void SetHidden(int toggle) {
        hidden_ = toggle & 3;
        Mark(HIDDEN);
    }
    bool HasHidden() const { return IsMarked(HIDDEN); }
    void ClearHidden() {
        hidden_ = 0;
        Unmark(HIDDEN);
    }

    // clang-format off
    // The grid columns left free at the ends of the row, and their widths.
    QRO_FORMAT_PROPERTY(GRID_BEFORE, uint8_t, GridBefore, gridBefore_, 0)
    QRO_FORMAT_PROPERTY(GRID_AFTER, uint8_t, GridAfter, gridAfter_, 0)
    QRO_FORMAT_PROPERTY(WIDTH_BEFORE, TableWidth, WidthBefore, widthBefore_, {})
    QRO_FORMAT_PROPERTY(WIDTH_AFTER, TableWidth, WidthAfter, widthAfter_, {})
    // The HTML division that the row came from.
    QRO_FORMAT_PROPERTY(DIV_ID, int32_t, DivId, divId_, 0)
    // Twips.
    QRO_FORMAT_PROPERTY(CELL_SPACING, uint16_t, CellSpacing, cellSpacing_, 0)
    // A JCValue code.
    QRO_FORMAT_PROPERTY(ALIGN, uint8_t, Align, align_, 0)
    QRO_FORMAT_PROPERTY(CNF_STYLE, qro_text::CnfStyle, CnfStyle, cnfStyle_, {})
    // Without a height the row fits its content.
    QRO_FORMAT_OPTIONAL(RowHeight, Height, height_)

    // Whether the row may break across pages.
    QRO_FORMAT_FLAG(SPLIT, Split, 0)
    // Whether the row is repeated on each page.
    QRO_FORMAT_FLAG(HEADER, Header, 1)
    // clang-format on

private:
    // Only Split.
    static constexpr uint32_t INITIAL_FLAGS = 1;

    uint32_t flags_ = INITIAL_FLAGS;
    uint8_t hidden_ = 0;
};

} // namespace qro_write

/*
 * Turns border lines for ranges of cells into the model's borders, and the model's diagonal lines
 * into such ranges. Reading lays one line over a base border, side by side. Writing groups
 * neighbouring cells by border index and makes one or two operands for a group that has visible
 * diagonals.
 */
#include "write/filter/doc/records/TableBrcOperand.h"

#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;
using qro_write::CellFormat;

template <typename Line>
Border CellRangeBorder<Line>::GetBorder(const qro_write::FormatManager& formats,
                                        const Border& base) const {
    // By bit of bordersToApply.
    static constexpr BORDER_TYPE::Enum SIDES[] = {
        BORDER_TYPE::TOP,
        BORDER_TYPE::LEFT,
        BORDER_TYPE::BOTTOM,
        BORDER_TYPE::RIGHT,
        BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT,
        BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT,
    };
    Border border;
    // The place of a side in SIDES is its bit number, so the order must match the constants of
    // CellRangeBorder. With 0x05, bits 0 and 2 are set: top and bottom get the line, the other
    // four sides keep that of the base.
    for (int bit = 0; const BORDER_TYPE::Enum side : SIDES) {
        const bool applies = bordersToApply >> bit++ & 1;
        border.SetBorderIndex(
            side, applies ? brc.GetBorderLineIndex(formats) : base.GetBorderIndex(side));
    }
    return border;
}

// The template's body is known only here, so another type of line needs its own instantiation or
// its users won't link.
template struct CellRangeBorder<Brc80MayBeNil>;
template struct CellRangeBorder<Brc>;

std::vector<TableBrcOperand> GetDiagonalBorders(const qro_write::FormatManager& formats,
                                                const qro_common::ColorScheme* scheme,
                                                std::span<const CellFormat* const> cells) {
    std::vector<TableBrcOperand> operands;
    const auto add = [&](ItcFirstLim range, uint8_t sides, const BorderLine& line) {
        operands.push_back({range, sides, Brc::FromBorderLine(line, scheme)});
    };
    // Gives null for a line that is missing or has no width, so that no operand is made for it.
    const auto findLine = [&](const Border& border, BORDER_TYPE::Enum side) {
        const BorderLine* line = Find(formats.GetBorderLines(), border.GetBorderIndex(side));
        return line && line->GetWidth() > 0 ? line : nullptr;
    };

    // Neighbours with the same borders share an operand.
    for (size_t first = 0, limit; first < cells.size(); first = limit) {
        // The limit is the first cell behind the group. Border indexes 4, 4, 7 give the ranges 0
        // to 2 and 2 to 3. It is set before any continue below, so the outer loop moves on even if
        // a group yields nothing.
        const int index = cells[first]->GetBorderIndex();
        for (limit = first + 1; limit < cells.size(); limit++) {
            if (cells[limit]->GetBorderIndex() != index)
                break;
        }
        const Border* border = Find(formats.GetBorders(), index);
        if (!border)
            continue;

        const ItcFirstLim range = {static_cast<uint8_t>(first), static_cast<uint8_t>(limit)};
        const BorderLine* falling = findLine(*border, BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT);
        const BorderLine* rising = findLine(*border, BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT);
        constexpr uint8_t FALLING = TableBrcOperand::TOP_LEFT_TO_BOTTOM_RIGHT;
        constexpr uint8_t RISING = TableBrcOperand::TOP_RIGHT_TO_BOTTOM_LEFT;
        // Both point into the same list of lines, so equal pointers mean the same line, and one
        // operand with both bits is enough.
        if (falling && falling == rising) {
            add(range, FALLING | RISING, *falling);
            continue;
        }
        if (falling)
            add(range, FALLING, *falling);
        if (rising)
            add(range, RISING, *rising);
    }
    return operands;
}

}  // namespace qro_write_filter

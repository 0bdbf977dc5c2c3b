#pragma once

#include "write/model/formats/CellFormat.h"
#include "write/model/resolvers/FormatResolver.h"

namespace qro_write_filter {

// The effective properties of a table cell.
class CellFormatResolver final : public FormatResolver<qro_write::CellFormat> {
public:
    explicit CellFormatResolver(const qro_write::Document& document) : FormatResolver(document) {}

    // clang-format off
    // How many grid columns the cell covers, and the first of them.
    QRO_RESOLVED(int, GridSpan, GRID_SPAN, 1)
    QRO_RESOLVED(int, GridCol, GRID_COL, 0)
    // A CellFormat::VERTICAL_ALIGN and two CellFormat::MERGE.
    QRO_RESOLVED(int, Align, ALIGN, Format::ALIGN_TOP)
    QRO_RESOLVED(int, VMerge, V_MERGE, Format::MERGE_NONE)
    QRO_RESOLVED(int, HMerge, H_MERGE, Format::MERGE_NONE)
    // A TextDirectionValue::DIRECTION.
    QRO_RESOLVED(int, TextFlow, TEXT_FLOW, 0)

    QRO_RESOLVED_FLAG(NoWrap, NO_WRAP, false)
    QRO_RESOLVED_FLAG(FitText, FIT_TEXT, false)
    QRO_RESOLVED_FLAG(RowBreak, ROW_BREAK, false)
    bool HideCellMarker() const {
        return Resolve(Format::HIDE_CELL_MARKER, &Format::GetHideCellMarker, false);
    }

    // Null when no format sets them.
    QRO_RESOLVED_PART(qro_text::CnfStyle, CnfStyle, CNF_STYLE)
    QRO_RESOLVED_PART(qro_write::TableWidth, Width, WIDTH)

    // Pool indices, -1 for none.
    QRO_RESOLVED(int, ShadeIndex, SHADE_INDEX, -1)
    QRO_RESOLVED(int, BorderIndex, BORDER_INDEX, -1)
    // clang-format on

    // The sides that no format sets are those of the table.
    qro_write::Margins GetMargins() const { return MergeMargins(); }

    // The line on one side, as an index into the pool of border lines. The borders are those of the
    // document. -1 when no format has a line there.
    int ResolveBorderLine(qro_text::BORDER_TYPE::Enum side,
                          const qro_common::Storage<qro_text::Border>& borders) const;
    // The borders of all formats in one, put into the pool; -1 when no format has borders.
    int ResolveBorder(qro_common::Storage<qro_text::Border>& borders) const;
};

}  // namespace qro_write_filter

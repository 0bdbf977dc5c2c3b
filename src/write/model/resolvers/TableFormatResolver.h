#pragma once

#include "common/JCValue.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/resolvers/FormatResolver.h"

namespace qro_write_filter {

// The effective properties of a table.
class TableFormatResolver final : public FormatResolver<qro_write::TableFormat> {
public:
    explicit TableFormatResolver(const qro_write::Document& document) : FormatResolver(document) {}

    // clang-format off
    QRO_RESOLVED(qro_common::JCValue::TYPE, LogicalAlign, LOGICAL_ALIGN, 0)
    QRO_RESOLVED(qro_common::JCValue::TYPE, PhysicalAlign, PHYSICAL_ALIGN, 0)
    // A TableFormat::LAYOUT_TYPE.
    QRO_RESOLVED(int, Layout, LAYOUT, Format::LAYOUT_AUTOMATIC)
    // Without a size there are no bands.
    QRO_RESOLVED(int, RowBandSize, ROW_BAND_SIZE, 0)
    QRO_RESOLVED(int, ColBandSize, COL_BAND_SIZE, 0)
    // Twips.
    QRO_RESOLVED(int, Indent, INDENT, 0)
    QRO_RESOLVED(int16_t, CellSpacing, CELL_SPACING, 0)
    // What is read out to people who can't see the table.
    QRO_RESOLVED(std::u16string, Caption, CAPTION, {})
    QRO_RESOLVED(std::u16string, Description, DESCRIPTION, {})

    QRO_RESOLVED_FLAG(Resize, RESIZE, false)
    QRO_RESOLVED_FLAG(Overlap, OVERLAP, true)
    QRO_RESOLVED_FLAG(LogicalBidi, LOGICAL_BIDI, false)
    QRO_RESOLVED_FLAG(PhysicalBidi, PHYSICAL_BIDI, false)

    QRO_RESOLVED_PART(qro_write::TableLook, Look, LOOK)
    QRO_RESOLVED_PART(qro_write::TableWidth, Width, WIDTH)

    // Pool indices, -1 for none.
    QRO_RESOLVED_INDEX(StyleIndex)
    QRO_RESOLVED_INDEX(ShadeIndex)
    QRO_RESOLVED_INDEX(BorderIndex)
    // clang-format on

    // The margins of the cells that don't set their own.
    qro_write::Margins GetMargins() const { return MergeMargins(); }

    // The alignment as laid out. A physical one counts from the other side in a table that runs
    // from right to left.
    qro_common::JCValue::TYPE GetAlign(bool rightToLeft) const;
    // Whether the table runs from right to left; `invert` turns a physical direction round.
    bool IsBidi(bool invert) const;

    // The borders of all formats in one, put into the pool. There always is one, perhaps an empty
    // one.
    int ResolveBorder(qro_common::Storage<qro_text::Border>& borders) const;
};

}  // namespace qro_write_filter

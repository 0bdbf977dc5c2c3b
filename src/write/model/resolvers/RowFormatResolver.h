#pragma once

#include "common/JCValue.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/resolvers/FormatResolver.h"

namespace qro_write_filter {

// The effective properties of a table row.
class RowFormatResolver final : public FormatResolver<qro_write::RowFormat> {
public:
    using ToggleGetter = uint8_t (qro_write::RowFormat::*)() const;

    explicit RowFormatResolver(const qro_write::Document& document) : FormatResolver(document) {}

    // clang-format off
    // The grid columns left free at the ends of the row, and their widths.
    QRO_RESOLVED(int, GridBefore, GRID_BEFORE, 0)
    QRO_RESOLVED(int, GridAfter, GRID_AFTER, 0)
    QRO_RESOLVED_PART(qro_write::TableWidth, WidthBefore, WIDTH_BEFORE)
    QRO_RESOLVED_PART(qro_write::TableWidth, WidthAfter, WIDTH_AFTER)
    QRO_RESOLVED(int, DivId, DIV_ID, 0)
    // Twips.
    QRO_RESOLVED(uint16_t, CellSpacing, CELL_SPACING, 0)
    QRO_RESOLVED(qro_common::JCValue::TYPE, Align, ALIGN, 0)
    QRO_RESOLVED_PART(qro_text::CnfStyle, CnfStyle, CNF_STYLE)

    QRO_RESOLVED_FLAG(Split, SPLIT, true)
    QRO_RESOLVED_FLAG(Header, HEADER, false)
    // clang-format on

    // Null when no format has a height.
    const qro_write::RowHeight* GetHeight() const;

    bool IsHidden() const { return GetToggleValue(&Format::GetHidden, Format::HIDDEN, false); }

    // Whether the row has a toggle property: a direct 0 or 1 decides, otherwise the groups of
    // formats switch each other.
    bool GetToggleValue(ToggleGetter getter, int property, bool unset) const;
    // The value of one group: on as soon as a format says so, else every inverting one turns it.
    static bool GetStyleToggleValue(ToggleGetter getter, int property, Formats group, bool unset);
};

}  // namespace qro_write_filter

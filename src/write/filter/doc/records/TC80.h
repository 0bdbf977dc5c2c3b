#pragma once

#include <array>
#include <cstdint>

#include "text/formats/Border.h"
#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/Brc80MayBeNil.h"
#include "write/model/formats/TableWidth.h"

namespace qro_write_filter {

// A cell in the definition of its row.
struct TC80 {
    static constexpr size_t SIZE = 20;

    // The fields of tcgrf.
    static constexpr BitField HORZ_MERGE = {0, 2};  // a CellFormat::MERGE
    static constexpr BitField TEXT_FLOW = {2, 3};   // one of CELL_TEXT_FLOWS
    static constexpr BitField VERT_MERGE = {5, 2};  // one of VERTICAL_MERGES
    static constexpr BitField VERT_ALIGN = {7, 2};  // a CellFormat::VERTICAL_ALIGN
    static constexpr BitField FTS_WIDTH = {9, 3};   // one of WIDTH_TYPES
    static constexpr BitField FIT_TEXT = {12, 1};
    static constexpr BitField NO_WRAP = {13, 1};
    static constexpr BitField HIDE_MARK = {14, 1};

    // The order of the lines.
    static constexpr qro_text::BORDER_TYPE::Enum SIDES[] = {
        qro_text::BORDER_TYPE::TOP, qro_text::BORDER_TYPE::LEFT, qro_text::BORDER_TYPE::BOTTOM,
        qro_text::BORDER_TYPE::RIGHT};

    uint16_t tcgrf = 0;
    int16_t wWidth = 0;
    std::array<Brc80MayBeNil, 4> rgbrc;

    // The preferred width.
    qro_write::TableWidth GetTableWidth() const;
    void SetTableWidth(const qro_write::TableWidth& width);
    // The lines that are present, over the others of the base.
    qro_text::Border GetBorder(const qro_write::FormatManager& formats,
                               qro_text::Border base = {}) const;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter

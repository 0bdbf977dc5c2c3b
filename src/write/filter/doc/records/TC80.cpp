/*
 * Converts a cell descriptor between its packed form and the model's widths and borders. Read and
 * Write take the same fields in the same order, and the getters work on what was read.
 */
#include "write/filter/doc/records/TC80.h"

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/records/FtsWWidth.h"

namespace qro_write_filter {

using qro_text::Border;
using qro_write::TableWidth;

TableWidth TC80::GetTableWidth() const {
    const int fts = static_cast<int>(FTS_WIDTH.Get(tcgrf));
    // Type 0 means no width at all, while a number that WIDTH_TYPES doesn't have is taken as
    // twips.
    const TableWidth::TYPE type =
        fts == 0 ? TableWidth::NIL
                 : doc_values::WIDTH_TYPES.FindValue(fts).value_or(TableWidth::TWIPS);
    return {type, static_cast<float>(wWidth)};
}

void TC80::SetTableWidth(const TableWidth& width) {
    const FtsWWidth operand = FtsWWidth::FromTableWidth(width);
    FTS_WIDTH.Set(tcgrf, operand.ftsWidth);
    wWidth = operand.wWidth;
}

Border TC80::GetBorder(const qro_write::FormatManager& formats, Border base) const {
    // SIDES[i] names the side of rgbrc[i], so both must keep the same order. An absent line leaves
    // the base's line on that side.
    for (size_t i = 0; i < rgbrc.size(); i++) {
        if (rgbrc[i].IsPresent())
            base.SetBorderIndex(SIDES[i], rgbrc[i].GetBorderLineIndex(formats));
    }
    return base;
}

void TC80::Read(qro_base::ByteReader& in) {
    in.Read(tcgrf, wWidth, rgbrc);
}

void TC80::Write(qro_base::ByteWriter& out) const {
    out.Write(tcgrf, wWidth, rgbrc);
}

}  // namespace qro_write_filter

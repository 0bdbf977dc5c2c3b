/*
 * Writes into a table format only those margins and that cell spacing which differ from what was
 * shown.
 */
#include "write/ctrl/editing/tables/MarginsChange.h"

#include <algorithm>

#include "write/ctrl/queries/TableFormatStatus.h"

namespace qro_write_ctrl {

void changeCellSpace(qro_write::TableFormat& format, TableFormatStatus given,
                     const TableFormatStatus& shown) {
    constexpr int WIDEST_SPACE = 0xFFFF;
    // Works on the copy in given, marking equal margins as unchanged for changeMargins to skip.
    keepNewMargins(given, shown);
    changeMargins(format, given);
    if (given.cellSpacing == shown.cellSpacing)
        return;
    // The format holds 16 bits: without the limit, 70000 would wrap round to 4464.
    if (given.cellSpacing > 0)
        format.SetCellSpacing(static_cast<uint16_t>(std::min(given.cellSpacing, WIDEST_SPACE)));
    else
        format.ClearCellSpacing();
}

}  // namespace qro_write_ctrl

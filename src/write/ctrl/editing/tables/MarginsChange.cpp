#include "write/ctrl/editing/tables/MarginsChange.h"

#include <algorithm>

#include "write/ctrl/queries/TableFormatStatus.h"

namespace qro_write_ctrl {

void changeCellSpace(qro_write::TableFormat& format, const TableFormatStatus& status) {
    constexpr int WIDEST_SPACE = 0xFFFF;
    format.SetMargins(changeMargins(format.GetMargins(), status));
    if (status.cellSpacing > 0)
        format.SetCellSpacing(static_cast<uint16_t>(std::min(status.cellSpacing, WIDEST_SPACE)));
    else
        format.ClearCellSpacing();
}

}  // namespace qro_write_ctrl

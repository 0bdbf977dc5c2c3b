#pragma once

#include "write/model/formats/Margins.h"
#include "write/model/formats/TableFormat.h"

namespace qro_write_ctrl {

struct TableFormatStatus;

// Takes the margins that a status has. It is one of a table or of a cell.
template <typename Status>
qro_write::Margins changeMargins(qro_write::Margins margins, const Status& status) {
    constexpr float UNCHANGED = -1;
    if (status.tcMarLeft != UNCHANGED)
        margins.SetLeft(status.tcMarLeft);
    if (status.tcMarTop != UNCHANGED)
        margins.SetTop(status.tcMarTop);
    if (status.tcMarRight != UNCHANGED)
        margins.SetRight(status.tcMarRight);
    if (status.tcMarBottom != UNCHANGED)
        margins.SetBottom(status.tcMarBottom);
    return margins;
}

// The margins of all cells, and the space between them.
void changeCellSpace(qro_write::TableFormat& format, const TableFormatStatus& status);

}  // namespace qro_write_ctrl

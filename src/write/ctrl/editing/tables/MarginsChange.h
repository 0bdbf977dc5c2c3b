#pragma once

#include "write/model/formats/Margins.h"
#include "write/model/formats/TableFormat.h"

namespace qro_write_ctrl {

struct TableFormatStatus;

// What the status of a table or a cell has for a value that stays as it is.
inline constexpr int UNCHANGED_VALUE = -1;

// Leaves out the margins that a dialog gives back as it showed them: they may be those of a style.
// The status is one of a table or of a cell.
template <typename Status>
void keepNewMargins(Status& given, const Status& shown) {
    for (float Status::*side :
         {&Status::tcMarLeft, &Status::tcMarTop, &Status::tcMarRight, &Status::tcMarBottom}) {
        if (given.*side == shown.*side)
            given.*side = UNCHANGED_VALUE;
    }
}

// Gives the format of a table or a cell the margins that a status has.
template <typename Format, typename Status>
void changeMargins(Format& format, const Status& status) {
    qro_write::Margins margins = format.GetMargins();
    if (status.tcMarLeft != UNCHANGED_VALUE)
        margins.SetLeft(status.tcMarLeft);
    if (status.tcMarTop != UNCHANGED_VALUE)
        margins.SetTop(status.tcMarTop);
    if (status.tcMarRight != UNCHANGED_VALUE)
        margins.SetRight(status.tcMarRight);
    if (status.tcMarBottom != UNCHANGED_VALUE)
        margins.SetBottom(status.tcMarBottom);
    if (!(margins == format.GetMargins()))
        format.SetMargins(margins);
}

// The margins of all cells, and the space between them: what differs from what the dialog showed.
void changeCellSpace(qro_write::TableFormat& format, TableFormatStatus given,
                     const TableFormatStatus& shown);

}  // namespace qro_write_ctrl

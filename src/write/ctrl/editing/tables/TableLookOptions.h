#pragma once

#include "write/model/formats/TableLook.h"

namespace qro_write_ctrl {

// Which parts of its style a table shows, by the numbers of the host.
struct TableLookOption {
    int value;
    qro_write::TableLook::FLAG flag;
};
constexpr TableLookOption TABLE_LOOK_OPTIONS[] = {
    {0x0020, qro_write::TableLook::FIRST_ROW},
    {0x0040, qro_write::TableLook::LAST_ROW},
    {0x0080, qro_write::TableLook::FIRST_COLUMN},
    {0x0100, qro_write::TableLook::LAST_COLUMN},
    {0x0200, qro_write::TableLook::NO_HORIZONTAL_BANDING},
    {0x0400, qro_write::TableLook::NO_VERTICAL_BANDING},
};

}  // namespace qro_write_ctrl

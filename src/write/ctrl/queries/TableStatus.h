#pragma once

#include <optional>

#include "write/ctrl/queries/CellFormatStatus.h"
#include "write/ctrl/queries/TableFormatStatus.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the dialogs for tables and cells begin with; nothing outside of a table. The caller holds
// the layout-tree mutex.

std::optional<TableFormatStatus> getTableFormatStatus(WriteDocumentSession& session);
std::optional<CellFormatStatus> getCellFormatStatus(WriteDocumentSession& session);

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

struct CellFormatStatus;
struct TableFormatStatus;

// Changes the margins of cells: `whole` those that the table gives to all, and the space between
// cells; otherwise those of the selected cells, and how their text fits. Only the status that is
// asked for is read.
class ChangeTableCellOptions
    : public EditAction<bool, const TableFormatStatus*, const CellFormatStatus*> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, bool whole, const TableFormatStatus* table,
                 const CellFormatStatus* cell) override;
    bool Edit(EditScope& scope, bool whole, const TableFormatStatus* table,
              const CellFormatStatus* cell) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

struct TableFormatStatus;

// Changes the space around the cells of a table, and where the table stands: in the text or beside
// it.
class ChangeTableProperties : public EditAction<const TableFormatStatus*> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, const TableFormatStatus* status) override;
    bool Edit(EditScope& scope, const TableFormatStatus* status) override;
};

}  // namespace qro_write_ctrl

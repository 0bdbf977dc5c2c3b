#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Aligns what is in the selected cells: three codes for each height, from left to right and from
// the top down. Other codes are the first.
class ChangeCellAlignment : public EditAction<int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int alignment) override;
    bool Edit(EditScope& scope, int alignment) override;
};

}  // namespace qro_write_ctrl

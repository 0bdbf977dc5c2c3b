#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Lets the columns of the selected table run from right to left, or from left to right.
class ChangeTableDirection : public EditAction<bool> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, bool rightToLeft) override;
    bool Edit(EditScope& scope, bool rightToLeft) override;
};

}  // namespace qro_write_ctrl

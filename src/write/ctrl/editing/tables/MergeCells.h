#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes one cell of the selected ones, with the text of all.
class MergeCells : public EditAction<> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session) override;
    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

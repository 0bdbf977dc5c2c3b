#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Fills the selected cells with a colour with alpha; 0 takes their shading away.
class ChangeCellShadeColor : public EditAction<int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int color) override;
    bool Edit(EditScope& scope, int color) override;
};

}  // namespace qro_write_ctrl

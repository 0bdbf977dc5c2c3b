#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Takes the shapes of the selected groups out of them. They stay where they are, above all others.
class ChangeShapeUngrouping : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

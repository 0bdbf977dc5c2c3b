#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes the selected fields show their codes in place of their results, or the other way about.
class ToggleField final : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

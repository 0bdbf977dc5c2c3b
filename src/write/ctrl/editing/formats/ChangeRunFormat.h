#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// What the host has decided in one of its dialogs.
class ChangeRunFormat final : public EditAction<const RunFormatStatus*> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, const RunFormatStatus* status) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// What the host gives back from one of its dialogs. Only what differs from the formats at the
// selection, with which the dialog began, was decided there, and changes.
class ChangeRunFormat final : public EditAction<const RunFormatStatus*> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, const RunFormatStatus* status) override;
};

}  // namespace qro_write_ctrl

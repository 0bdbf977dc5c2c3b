#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// What the host has decided in one of its dialogs.
class ChangeParagraphFormat final : public EditAction<const ParagraphFormatStatus*> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, const ParagraphFormatStatus* status) override;
};

}  // namespace qro_write_ctrl

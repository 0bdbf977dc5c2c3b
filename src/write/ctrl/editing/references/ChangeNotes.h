#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes an endnote of the footnote in which the caret stands, or the other way about.
class ChangeNotes final : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

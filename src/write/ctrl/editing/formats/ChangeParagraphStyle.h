#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Gives the selection a style by its name, of which the first characters count.
class ChangeParagraphStyle final : public EditAction<const std::u16string&, int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, const std::u16string& name, int length) override;
};

}  // namespace qro_write_ctrl

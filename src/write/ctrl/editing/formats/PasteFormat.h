#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Gives the selection the formats that CopyFormat has picked up.
class PasteFormat final : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Takes back what the user did last, or does it again: so many steps, at least one. The flag
// scrolls to the place.
class UndoRedo : public DocumentAction<int, bool> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, int count, bool moveCaret) override;
};

}  // namespace qro_write_ctrl

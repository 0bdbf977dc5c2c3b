#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Picks up what the text at the start of the selection looks like, and with it the look of its
// paragraph where that is selected too.
class CopyFormat final : public DocumentAction<> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request) override;
};

}  // namespace qro_write_ctrl

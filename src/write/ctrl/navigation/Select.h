#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Selects the word or the paragraph at the caret, or all text of its story, as the id tells.
class Select : public DocumentAction<> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request) override;
};

}  // namespace qro_write_ctrl

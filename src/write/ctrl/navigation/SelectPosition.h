#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Selects what the host has asked about last.
class SelectPosition : public DocumentAction<> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request) override;
};

}  // namespace qro_write_ctrl

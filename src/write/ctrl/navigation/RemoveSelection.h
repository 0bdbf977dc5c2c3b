/*
 * Declares the action without arguments that clears the selection and ends header and footer
 * editing.
 */
#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Leaves nothing selected.
class RemoveSelection : public DocumentAction<> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request) override;
};

}  // namespace qro_write_ctrl

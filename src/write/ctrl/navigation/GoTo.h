#pragma once

#include "ctrl/actions/IAction.h"
#include "write/ctrl/actions/ActionIds.h"

namespace qro_write_ctrl {

// Puts the caret at a GoToKind. It takes a number and a GoToMode, except for a bookmark, which has
// a name, and for the table of contents, which takes whether the one at the selection is meant.
class GoTo : public qro_ctrl::IAction {
public:
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return ActionId::GO_TO; }
};

}  // namespace qro_write_ctrl

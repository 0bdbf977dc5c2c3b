#pragma once

#include "ctrl/actions/IAction.h"
#include "write/ctrl/actions/ActionIds.h"

namespace qro_write_ctrl {

// Writes a document to a file on a thread of its own. Parameters: document id, path, format code.
// The result says whether writing could begin; how it ended comes as an event.
class Save : public qro_ctrl::IAction {
public:
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return ActionId::SAVE; }
};

}  // namespace qro_write_ctrl

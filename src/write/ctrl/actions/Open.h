#pragma once

#include "ctrl/actions/IAction.h"
#include "write/ctrl/actions/ActionIds.h"

namespace qro_write_ctrl {

// Makes an empty document with the built-in formats, and reads a file into it. Parameters: path,
// file type, password, text encoding, storage folder, whether to read on a thread of its own. The
// result says whether reading could begin; how it ended comes as an event.
class Open : public qro_ctrl::IAction {
public:
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return ActionId::OPEN; }
};

}  // namespace qro_write_ctrl

#pragma once

#include "ctrl/actions/IAction.h"
#include "write/ctrl/actions/ActionIds.h"

namespace qro_write_ctrl {

// Lays out pages behind those that there are. Parameters: document id, whether to do it on a thread
// of its own, the number of pages (0 for all). An event tells whether pages are still missing.
class Layout : public qro_ctrl::IAction {
public:
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return ActionId::LAYOUT; }
};

}  // namespace qro_write_ctrl

#pragma once

#include "ctrl/actions/IAction.h"
#include "write/ctrl/actions/ActionIds.h"

namespace qro_write_ctrl {

// Ends all work on a document, and deletes it with its session. Parameter: document id. A worker of
// the document can't close it, so a listener that it calls gets false.
class Close : public qro_ctrl::IAction {
public:
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return ActionId::CLOSE; }
};

}  // namespace qro_write_ctrl

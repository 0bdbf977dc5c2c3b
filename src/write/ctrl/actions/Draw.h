#pragma once

#include "ctrl/actions/IAction.h"
#include "write/ctrl/actions/ActionIds.h"

namespace qro_write_ctrl {

// Draws what the view shows. Parameters: document id, canvas, the rectangle to draw (x, y, width,
// height), width and height of the view, in pixels.
class Draw : public qro_ctrl::IAction {
public:
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return ActionId::DRAW; }
    // The screen is drawn even when memory is short.
    bool CheckMemory() override { return false; }
};

}  // namespace qro_write_ctrl

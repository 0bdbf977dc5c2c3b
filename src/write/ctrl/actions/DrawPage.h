#pragma once

#include "ctrl/actions/IAction.h"
#include "write/ctrl/actions/ActionIds.h"

namespace qro_write_ctrl {

// Draws one page, without the marks of the editor. Parameters: document id, canvas, page index,
// render mode, width and height in pixels; the page becomes as wide as the width.
class DrawPage : public qro_ctrl::IAction {
public:
    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return ActionId::DRAW_PAGE; }
};

}  // namespace qro_write_ctrl

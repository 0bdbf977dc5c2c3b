#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Scrolls the view by a distance in pixels.
class MoveBy : public DocumentAction<float, float> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float dx, float dy) override;
    bool CheckMemory() override { return false; }
};

}  // namespace qro_write_ctrl

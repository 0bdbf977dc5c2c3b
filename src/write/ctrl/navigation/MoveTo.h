#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Scrolls the view's corner to a point of the document, in pixels.
class MoveTo : public DocumentAction<float, float> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float x, float y) override;
    bool CheckMemory() override { return false; }
};

}  // namespace qro_write_ctrl

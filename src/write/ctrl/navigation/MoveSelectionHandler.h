#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Drags the handle at the start or at the end of the selection, or the caret, to a pixel of the
// view. The event is a SELECTION_EVENT. False when the handle has passed the other one, and takes
// its part.
class MoveSelectionHandler : public DocumentAction<float, float, unsigned int, bool> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float x, float y, unsigned int event,
             bool startHandle) override;
};

}  // namespace qro_write_ctrl

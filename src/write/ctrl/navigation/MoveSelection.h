#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Extends the selection to a pixel of the view while a finger drags over the text. The event is a
// SELECTION_EVENT. Fills in what the selection is then: 1 when it goes back from where it began, 2
// when it doesn't, and nothing where it stays.
class MoveSelection : public DocumentAction<float, float, unsigned int, unsigned int*> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float x, float y, unsigned int event,
             unsigned int* selected) override;
};

}  // namespace qro_write_ctrl

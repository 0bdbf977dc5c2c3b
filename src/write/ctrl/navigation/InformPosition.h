#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Finds out what lies at a pixel of the view, without selecting it. The first flag enters headers,
// footers and the text of shapes, and takes the word there; the second enters them for a caret. The
// third puts the caret behind a character from its middle on.
class InformPosition : public DocumentAction<float, float, bool, bool, bool> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float x, float y, bool takeWord, bool enter,
             bool fromMiddle) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Takes the caret into the header or footer of its page, or from there back to the page's text.
// Arguments: whether to enter, and whether the header is meant.
class EnableHeaderFooter : public DocumentAction<bool, bool> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, bool enable, bool header) override;
};

}  // namespace qro_write_ctrl

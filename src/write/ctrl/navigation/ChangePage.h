#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Scrolls to the corner of a page, or of the last one for an index behind it.
class ChangePage : public DocumentAction<int> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, int pageIndex) override;
};

}  // namespace qro_write_ctrl

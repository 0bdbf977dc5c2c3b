#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Lays out pages behind those that there are. Arguments: whether to do it on a thread of its own,
// the number of pages (0 for all). An event tells whether pages are still missing.
class Layout : public DocumentAction<bool, int> {
public:
    using DocumentAction::DocumentAction;
    bool Run(const ActionRequest& request, bool async, int pageBudget) override;
};

}  // namespace qro_write_ctrl

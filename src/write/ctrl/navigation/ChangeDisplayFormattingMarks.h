#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Shows characters that have no shape of their own. The mask has a bit for each field of
// FormattingMarks, from the paragraph marks to all of them.
class ChangeDisplayFormattingMarks : public DocumentAction<int> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, int mask) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Chooses the characters without a shape of their own that are shown from the next drawing on. The
// mask has a bit for each field of FormattingMarks, from the paragraph marks to all of them.
void setFormattingMarks(WriteDocumentSession& session, int mask);

// The same, and shows them at once.
class ChangeDisplayFormattingMarks : public DocumentAction<int> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, int mask) override;
};

}  // namespace qro_write_ctrl

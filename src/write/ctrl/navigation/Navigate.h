#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Moves the caret by a NavigationKey, or with the first flag the end of the selection. With the
// second flag, arrows move by words and paragraphs, and the other keys go to the edges of the text
// and of pages.
class Navigate : public DocumentAction<int, bool, bool> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, int key, bool extend, bool byWord) override;
};

}  // namespace qro_write_ctrl

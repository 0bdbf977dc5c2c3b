#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Deletes what is selected: text, shapes, tables or what is in cells. Answers whether something has
// gone. At a caret, keys delete by ReplaceText.
class RemoveText : public DocumentAction<> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request) override;
};

}  // namespace qro_write_ctrl

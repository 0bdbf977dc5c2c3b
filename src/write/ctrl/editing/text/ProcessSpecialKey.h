#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// What Tab, Enter, Delete and Backspace do in tables, lists and fields. Arguments: the key, whether
// Tab is left to the host, a flag that nothing reads, and whether Tab goes backwards: to the cell
// before, or a list item up. False when the key does there what it does anywhere: the host types or
// deletes then.
class ProcessSpecialKey : public DocumentAction<int, bool, bool, bool> {
public:
    using DocumentAction::DocumentAction;

    enum Key : int { TAB = 0, ENTER = 1, DELETE = 2, BACKSPACE = 3 };

    bool Run(const ActionRequest& request, int key, bool leavesTab, bool unused,
             bool backwards) override;
    // Text can be deleted even when memory is short.
    bool CheckMemory() override { return false; }
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Selects a table or a cell: the one around the selection, or what the user taps. Another tap goes
// from the table to its cell, and text stays text.
class SelectTable : public DocumentAction<float, float, bool, bool, unsigned int*> {
public:
    // What the host learns.
    enum Result : unsigned int { NOTHING = 0, TABLE = 1, CELL = 2, CARET = 3, UNCHANGED = 4 };

    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, float x, float y, bool useSelection, bool cell,
             unsigned int* result) override;
};

}  // namespace qro_write_ctrl

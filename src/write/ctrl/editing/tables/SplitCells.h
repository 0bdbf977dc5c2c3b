#pragma once

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Splits the selected cell into columns and rows. Several selected cells become one first. The host
// hears why when it can't be done.
class SplitCells : public DocumentAction<int, int> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, int columns, int rows) override;
};

}  // namespace qro_write_ctrl

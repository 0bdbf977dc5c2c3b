#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes the selected table as large as its dragged grip says, or moves it there. A table that is
// moved stands beside the text from then on.
class ChangeTableBounds : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

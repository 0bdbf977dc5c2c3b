#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Deletes the comment at an index, or with -1 that at the selection. The commented text stays.
class DeleteComment : public EditAction<int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int index) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Changes which of the shapes that lie over each other covers the others: brings the selected ones
// forward (0) or to the front (1), or sends them backward (2) or to the back (3), among the
// floating shapes of their text or the shapes of their group.
class ChangeShapeZIndex : public EditAction<int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int command) override;
    bool Edit(EditScope& scope, int command) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Removes the table of contents at the selection, or else the first one. Without one it does
// nothing.
class RemoveFieldTOC final : public EditAction<bool> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, bool atSelection) override;
    bool Edit(EditScope& scope, bool atSelection) override;
};

}  // namespace qro_write_ctrl

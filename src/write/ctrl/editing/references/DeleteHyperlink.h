#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes the selected link plain text. Does nothing when another number of links is selected.
class DeleteHyperlink final : public EditAction<> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session) override;
    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

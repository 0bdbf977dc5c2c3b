#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Switches one of the parts of its style that the selected table shows, such as the header row.
// The options are those of DOCX files.
class ChangeTableStyleOption : public EditAction<int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int option) override;
    bool Edit(EditScope& scope, int option) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// The indents of the selected paragraphs, in steps of 200 twips. A negative one for the first line
// makes it hang.
class ChangeMargin : public EditAction<int, int, int> {
public:
    static constexpr int UNCHANGED = -32768;

    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int left, int right, int firstLine) override;
    bool Edit(EditScope& scope, int left, int right, int firstLine) override;
};

}  // namespace qro_write_ctrl

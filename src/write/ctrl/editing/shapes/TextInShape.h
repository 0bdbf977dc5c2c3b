#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Gives the selected shape a text, and puts the caret into it. False for a shape that has one
// already, goes on with that of another shape, or can't have one: a group, a picture or a chart.
class AddTextInShape : public EditAction<> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session) override;
    bool Edit(EditScope& scope) override;
};

// Puts the caret into the text of the selected shape.
class EditTextInShape : public DocumentAction<> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"

namespace qro_write_ctrl {

// A shape that got a text box.
class AddClientTextboxEdit : public StoryEdit {
public:
    AddClientTextboxEdit(WriteDocumentSession& session, const Range& shape);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::ADD_CLIENT_TEXTBOX; }
};

}  // namespace qro_write_ctrl

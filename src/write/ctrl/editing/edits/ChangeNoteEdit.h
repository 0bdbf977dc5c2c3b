#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// A footnote that became an endnote, or the other way about.
class ChangeNoteEdit : public StoryEdit {
public:
    ChangeNoteEdit(WriteDocumentSession& session, int noteStoryId);

    void Undo() override { ToggleNote(); }
    void Redo() override { ToggleNote(); }
    int GetId() override { return EditId::CHANGE_NOTE; }

private:
    void ToggleNote();
};

}  // namespace qro_write_ctrl

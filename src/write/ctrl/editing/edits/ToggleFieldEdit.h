#pragma once

#include <vector>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// Fields that show their codes instead of their results, or the other way about.
class ToggleFieldEdit : public StoryEdit {
public:
    ToggleFieldEdit(WriteDocumentSession& session, int storyId, std::vector<int> begins);

    void Undo() override { Toggle(); }
    void Redo() override { Toggle(); }
    int GetId() override { return EditId::TOGGLE_FIELD; }

private:
    void Toggle();

    const std::vector<int> begins_;
};

}  // namespace qro_write_ctrl

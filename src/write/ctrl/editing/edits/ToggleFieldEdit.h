#pragma once

#include <vector>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// Fields that show their codes instead of their results, or the other way about.
class ToggleFieldEdit : public StoryEdit {
public:
    ToggleFieldEdit(WriteDocumentSession& session, int storyId, std::vector<int> begins);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::TOGGLE_FIELD; }
};

}  // namespace qro_write_ctrl

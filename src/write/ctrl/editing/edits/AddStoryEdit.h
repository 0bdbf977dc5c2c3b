#pragma once

#include <memory>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// A new header or footer. Section properties that name it change in a unit of their own, which
// comes after this one.
class AddStoryEdit : public StoryEdit {
public:
    AddStoryEdit(WriteDocumentSession& session, int storyId);
    ~AddStoryEdit() override;

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::SECTION_PROPERTIES; }

private:
    std::unique_ptr<qro_write::Story> taken_;
};

}  // namespace qro_write_ctrl

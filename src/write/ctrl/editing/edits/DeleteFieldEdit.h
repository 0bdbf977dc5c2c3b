#pragma once

#include <memory>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

// A field that left the fields of its story.
class DeleteFieldEdit : public StoryEdit {
public:
    DeleteFieldEdit(WriteDocumentSession& session, int storyId,
                    std::unique_ptr<qro_write::Field> field);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::DELETE_FIELD; }

private:
    const int begin_;
    std::unique_ptr<qro_write::Field> field_;  // while it is out of the story
};

}  // namespace qro_write_ctrl

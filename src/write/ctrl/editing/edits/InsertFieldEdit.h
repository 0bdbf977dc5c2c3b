#pragma once

#include <memory>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

// A field that joined the fields of its story; its marks are text of their own.
class InsertFieldEdit : public StoryEdit {
public:
    InsertFieldEdit(WriteDocumentSession& session, int storyId, int begin);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::INSERT_FIELD; }

private:
    const int begin_;
    std::unique_ptr<qro_write::Field> field_;  // while it is taken back
};

}  // namespace qro_write_ctrl

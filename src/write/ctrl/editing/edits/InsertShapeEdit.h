#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// A new shape in a drawing container.
class InsertShapeEdit : public StoryEdit {
public:
    InsertShapeEdit(WriteDocumentSession& session, int container, int shapeId);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::INSERT_SHAPE; }
};

}  // namespace qro_write_ctrl

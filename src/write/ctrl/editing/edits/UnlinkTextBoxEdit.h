#pragma once

#include <memory>

#include "drawing/model/ClientTextbox.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

// Takes a shape out of its chain of linked text boxes. Made instead of the change.
class UnlinkTextBoxEdit : public StoryEdit {
public:
    UnlinkTextBoxEdit(WriteDocumentSession& session, int container, int shapeId);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::UNLINK_TEXT_BOX; }

private:
    qro_drawing::Shape* FindShape(int shapeId) const;
    // The first box of a chain keeps the text.
    void MoveText(qro_drawing::Shape& from, qro_drawing::Shape& to) const;

    const int container_;
    const int shapeId_;
    int previous_ = -1;
    int next_ = -1;
};

}  // namespace qro_write_ctrl

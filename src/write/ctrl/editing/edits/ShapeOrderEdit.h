#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/Range.h"

namespace qro_write_ctrl {

// The place of a shape among those that lie over each other.
class ShapeOrderEdit : public StoryEdit {
public:
    ShapeOrderEdit(WriteDocumentSession& session, const Range& shape, int placeBefore);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::SHAPE_ORDER; }
};

}  // namespace qro_write_ctrl

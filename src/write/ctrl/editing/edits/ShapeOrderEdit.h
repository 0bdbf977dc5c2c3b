#pragma once

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/ShapeStacking.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/story/Range.h"

namespace qro_write_ctrl {

// The place of a shape among those that lie over each other, as MoveShapeInZOrder answers it.
class ShapeOrderEdit : public StoryEdit {
public:
    ShapeOrderEdit(WriteDocumentSession& session, const Range& shape, int placeBefore)
        : StoryEdit(session, shape.storyId), shape_(shape), otherPlace_(placeBefore) {}

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::SHAPE_ORDER; }

private:
    void Swap() { otherPlace_ = MoveShapeInZOrder(GetSession(), shape_, otherPlace_); }

    const Range shape_;
    int otherPlace_;
};

}  // namespace qro_write_ctrl

#pragma once

#include <functional>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/ShapeState.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/story/Range.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

// Changes a shape, by the range that selects it, and records what it was before. The anchor is null
// for a shape in a group. Whatever shows the shape is laid out and drawn again. False, with nothing
// recorded, when the shape is gone or stays as it is. Without an edit the change isn't recorded.
//
//     ChangeShape(session, range, &scope.GetEdit(),
//                 [&](qro_drawing::Shape& shape, qro_write::ShapeNode*) {
//                     shape.SetFillFormatIndex(fill);
//                 });
bool ChangeShape(
    WriteDocumentSession& session, const Range& shape, qro_ctrl::CompoundEdit* edit,
    const std::function<void(qro_drawing::Shape& shape, qro_write::ShapeNode* anchor)>& change);

// All that can change about a shape itself: bounds, rotation, formats, anchor. See ChangeShape.
class ShapeEdit : public StoryEdit {
public:
    ShapeEdit(WriteDocumentSession& session, const Range& shape, ShapeState before)
        : StoryEdit(session, shape.storyId), shapeId_(shape.shapeId), other_(std::move(before)) {}

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return EditId::SHAPE; }

private:
    void Swap();

    const int shapeId_;
    ShapeState other_;
};

}  // namespace qro_write_ctrl

/*
 * Tracks the open shapes of a reader as pointers that it doesn't own, together with the current
 * shape. Push and Pop must come in pairs, and so must Save and Restore around nested text.
 */
#include "drawing/filter/ShapeStack.h"

#include <utility>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingContainer.h"

namespace qro_drawing_filter {

using qro_drawing::GroupShape;
using qro_drawing::Shape;

void ShapeStack::Push(qro_drawing::IDrawingContainer& container, bool group) {
    Shape* top = GetTop();
    // At the limit the surrounding group is pushed a second time, so that the Pop for the skipped
    // group takes off this entry and not the group itself.
    if (group && frame_.shapes.size() >= GroupShape::MAX_GROUP_NESTING) {
        frame_.current = top;
    } else {
        frame_.current = group ? static_cast<Shape*>(new GroupShape) : new qro_drawing::AutoShape;
        frame_.current->SetShapeId(container.IncreaseLastShapeId());
        container.AddShape(frame_.current, top && top->AsGroupShape() ? top : nullptr);
    }
    frame_.shapes.push_back(frame_.current);
}

void ShapeStack::Pop() {
    if (frame_.shapes.empty())
        return;
    frame_.shapes.pop_back();
    if (Shape* top = GetTop(); top && top->AsGroupShape())
        frame_.current = top;
}

void ShapeStack::Save() {
    // Leaves an empty frame, so that shapes in the text don't become members of the group outside.
    savedFrames_.push_back(std::exchange(frame_, {}));
}

void ShapeStack::Restore() {
    if (savedFrames_.empty())
        return;
    frame_ = std::move(savedFrames_.back());
    savedFrames_.pop_back();
}

void ShapeStack::Clear() {
    frame_ = {};
    savedFrames_.clear();
}

}  // namespace qro_drawing_filter

/*
 * Keeps the shapes of a group and answers for what they can do. Shapes come in through AddChild,
 * also when the group is copied or gets a new list, so each names this group as its parent.
 */
#include "drawing/model/GroupShape.h"

#include <algorithm>

namespace qro_drawing {

namespace {

using Children = std::vector<std::unique_ptr<Shape>>;

// False for an empty group. The calls are virtual, so a nested group asks its own children in
// turn.
bool CanAny(const Children& children, bool (Shape::*can)() const) {
    return std::any_of(children.begin(), children.end(),
                       [can](const auto& child) { return (child.get()->*can)(); });
}

}  // namespace

GroupShape::GroupShape(const GroupShape& other) : Shape(other), childBounds_(other.childBounds_) {
    for (const auto& child : other.children_)
        AddChild(child->Clone());
}

bool GroupShape::IsRotateOK() const {
    return CanAny(children_, &Shape::IsRotateOK);
}

bool GroupShape::IsArrowOK() const {
    return CanAny(children_, &Shape::IsArrowOK);
}

bool GroupShape::IsFillOK() const {
    return CanAny(children_, &Shape::IsFillOK);
}

bool GroupShape::IsStrokeOK() const {
    return CanAny(children_, &Shape::IsStrokeOK);
}

bool GroupShape::IsShadowOK() const {
    return CanAny(children_, &Shape::IsShadowOK);
}

bool GroupShape::IsAdjustable() const {
    return CanAny(children_, &Shape::IsAdjustable);
}

Shape* GroupShape::GetChild(int index) const {
    return index >= 0 && index < GetChildCount() ? children_[index].get() : nullptr;
}

void GroupShape::AddChild(Shape* child) {
    child->SetParent(this);
    child->SetGrouped(true);
    children_.emplace_back(child);
}

Shape* GroupShape::RemoveChild(int shapeId) {
    // Looks at direct children only, not into nested groups.
    const auto found =
        std::find_if(children_.begin(), children_.end(),
                     [shapeId](const auto& child) { return child->GetShapeId() == shapeId; });
    if (found == children_.end())
        return nullptr;
    // Released before the erase, which would otherwise delete the shape.
    Shape* child = found->release();
    children_.erase(found);
    return child;
}

void GroupShape::SetChildren(const std::vector<Shape*>& children) {
    // The new list may hold some of the old children, and clearing without this release would
    // delete them.
    for (auto& child : children_)
        child.release();
    children_.clear();
    for (Shape* child : children)
        AddChild(child);
}

}  // namespace qro_drawing

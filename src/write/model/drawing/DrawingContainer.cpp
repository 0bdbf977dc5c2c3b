/*
 * Owns the shapes that are in no group, and finds these and the members of groups by id through
 * one map. Adding and removing lock the map and the list for one thread, while searches may run
 * side by side. Create only makes a shape: it becomes known here, and is deleted with the
 * container, once AddShape has taken it.
 */
#include "write/model/drawing/DrawingContainer.h"

#include <algorithm>
#include <memory>
#include <mutex>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/ShapeIdManager.h"

namespace qro_write {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_drawing::ShapeValue;

namespace {

GroupShape* AsGroup(Shape* shape) {
    const bool isGroup = shape && shape->GetTypeInfo() == Shape::GROUP_SHAPE;
    return isGroup ? static_cast<GroupShape*>(shape) : nullptr;
}

// Visits the shapes of a group before the group itself.
template <typename Visit>
void VisitShapes(Shape* shape, const Visit& visit) {
    if (const GroupShape* group = AsGroup(shape)) {
        for (int i = 0; i < group->GetChildCount(); ++i)
            VisitShapes(group->GetChild(i), visit);
    }
    visit(shape);
}

}  // namespace

DrawingContainer::~DrawingContainer() {
    for (Shape* shape : shapes_)
        delete shape;
}

int DrawingContainer::IncreaseLastShapeId() {
    return group_.GetShapeIdManager().IncreaseLastShapeId(this);
}

int DrawingContainer::GetLastShapeId() const {
    return group_.GetShapeIdManager().GetLastShapeId(this);
}

void DrawingContainer::AdjustZIndex(int z) {
    // The range only grows: with -2 to 5, a z of 7 gives -2 to 7.
    firstZIndex_ = std::min(firstZIndex_, z);
    lastZIndex_ = std::max(lastZIndex_, z);
}

void DrawingContainer::AddShape(Shape* shape, Shape* parent) {
    const std::unique_lock lock(shapesMutex_);
    // Has to be asked before the map is filled, after which each added shape would be known.
    const bool isKnown = FindShapeOfId(shape->GetShapeId()) == shape;
    // Shapes are entered under the ids they have now, so ids must be set before this, for members
    // of a group too.
    VisitShapes(shape, [this](Shape* added) { shapeMap_[added->GetShapeId()] = added; });
    if (GroupShape* group = AsGroup(parent)) {
        group->AddChild(shape);
    } else if (!parent && (!isKnown || std::ranges::find(shapes_, shape) == shapes_.end())) {
        // A new shape is appended without a search through the list. A known one may have come out
        // of a group or be listed already, and a second entry would have it deleted twice.
        shapes_.push_back(shape);
    }
}

Shape* DrawingContainer::RemoveShape(int shapeId) {
    const std::unique_lock lock(shapesMutex_);
    Shape* shape = FindShapeOfId(shapeId);
    if (!shape)
        return nullptr;
    // A shape that has left its group may still name it.
    const bool wasInNoGroup = std::erase(shapes_, shape) > 0;
    if (!wasInNoGroup && shape->GetParent())
        shape->GetParent()->RemoveChild(shapeId);
    // The members of a group leave the map with it, or searches would still find them after the
    // caller has deleted the group.
    VisitShapes(shape, [this](const Shape* removed) {
        // Another shape may have taken over the id.
        const auto entry = shapeMap_.find(removed->GetShapeId());
        if (entry != shapeMap_.end() && entry->second == removed)
            shapeMap_.erase(entry);
    });
    // It isn't deleted here: the caller has to keep it, add it again or delete it.
    return shape;
}

Shape* DrawingContainer::FindShape(int shapeId) const {
    const std::shared_lock lock(shapesMutex_);
    return FindShapeOfId(shapeId);
}

Shape* DrawingContainer::FindShapeOfId(int shapeId) const {
    // Takes no lock, as AddShape and RemoveShape call it while they hold the mutex, which a thread
    // must not lock twice. Other callers need the lock first, as in FindShape.
    const auto found = shapeMap_.find(shapeId);
    return found != shapeMap_.end() ? found->second : nullptr;
}

qro_drawing::AutoShape* DrawingContainer::Create(ShapeValue::ShapeType type, bool assignId,
                                                 bool presetSize) {
    // Held by a unique_ptr until the end, so that it isn't leaked if a step in between throws. The
    // caller then owns it.
    auto shape = std::make_unique<qro_drawing::AutoShape>(type, false, presetSize);
    if (assignId)
        shape->SetShapeId(IncreaseLastShapeId());
    // Picture frames and host controls don't get the default line and fill, even with a preset
    // size.
    if (presetSize && type != ShapeValue::PICTURE_FRAME && type != ShapeValue::HOST_CONTROL) {
        shape->SetLineFormatIndex(group_.GetDefaultLineFormatIndex());
        shape->SetFillFormatIndex(group_.GetDefaultFillFormatIndex(type));
    }
    return shape.release();
}

}  // namespace qro_write

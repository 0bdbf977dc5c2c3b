#include "write/ctrl/editing/shapes/ChangeShapeBounds.h"

#include <algorithm>
#include <cmath>

#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/model/AutoShape.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/shapes/ShapeDrop.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_write::ShapeNode;
using qro_write::ShapePositionValue;

namespace {

// What the host rounds to pixels moves by less than a twip.
bool differs(float before, float after) {
    return std::abs(before - after) >= 1;
}

bool isMoved(const ShapeInfo& before, const ShapeInfo& after) {
    return differs(before.bounds.x, after.bounds.x) || differs(before.bounds.y, after.bounds.y);
}

bool isResized(const ShapeInfo& before, const ShapeInfo& after) {
    return differs(before.bounds.width, after.bounds.width) ||
           differs(before.bounds.height, after.bounds.height);
}

bool isChanged(const ShapeInfo& before, const ShapeInfo& after) {
    return isMoved(before, after) || isResized(before, after) || !(before.crop == after.crop) ||
           before.flippedHorizontally != after.flippedHorizontally ||
           before.flippedVertically != after.flippedVertically;
}

bool isFinite(const ShapeInfo& shape) {
    const qro_graphics::Rect& bounds = shape.bounds;
    return std::isfinite(bounds.x) && std::isfinite(bounds.y) && std::isfinite(bounds.width) &&
           std::isfinite(bounds.height) && std::isfinite(shape.rotation);
}

void crop(const qro_drawing::FormatManager& formats, Shape& shape,
          const qro_graphics::Insets& insets) {
    if (!shape.AsAutoShape() || shape.GetImageFormatIndex() < 0)
        return;
    qro_drawing::ImageFormat format = *formats.GetImageFormats().Get(shape.GetImageFormatIndex());
    format.SetCrop(insets);
    shape.SetImageFormatIndex(formats.GetImageFormats().Register(format));
}

// From now on its text doesn't make it larger.
void keepSize(const qro_drawing::FormatManager& formats, Shape& shape) {
    const int index = shape.GetTextFormatIndex();
    if (index < 0 || !formats.GetTextFormats().Get(index)->GetFitShapeToText())
        return;
    qro_drawing::TextFormat format = *formats.GetTextFormats().Get(index);
    format.SetFitShapeToText(false);
    shape.SetTextFormatIndex(formats.GetTextFormats().Register(format));
}

void resize(Shape& shape, const qro_graphics::Rect& after) {
    shape.SetSize(after.width, after.height);
    auto* client = static_cast<qro_write::WriteShapeBounds*>(shape.GetClientBounds());
    if (!client)
        return;
    const qro_graphics::Rect& old = client->GetBounds();
    client->SetBounds({old.x, old.y, after.width, after.height});
    client->SetWidthRelative(false);
    client->SetHeightRelative(false);
}

// While a shape is dragged through a cell, it keeps less and less text away, so that the rows don't
// jump.
void flatten(WriteDocumentSession& session, const Range& range, bool isDragged) {
    constexpr float STEP = 0.1f;
    const qro_write::Document& document = *session.GetDocument();
    const Shape* shape = GetDrawingContainer(document, range.storyId)->FindShape(range.shapeId);
    auto* layout = static_cast<qro_drawing_ctrl::ShapeLayout*>(
        session.GetDocumentView()->GetShapeLayouts().Find(shape));
    if (!layout)
        return;
    const auto type = GetShapeNode(document, range, false)->GetShapePosition().GetWrapType();
    const bool isInCellText =
        type != ShapePositionValue::BEHIND_TEXT && type != ShapePositionValue::IN_FRONT_OF_TEXT &&
        GetNode(*document.GetStory(range.storyId), qro_text::NODE_CELL, range.GetLow(), true);
    const float factor =
        isDragged && isInCellText ? std::max(layout->GetHeightFactor() - STEP, STEP) : 1;
    if (factor == layout->GetHeightFactor())
        return;
    layout->SetHeightFactor(factor);
    session.GetLayoutChanges().Add(range.storyId, range.GetLow(), range.GetHigh());
}

// The shape is selected then, last of those that were, also when the caret was in its text.
void select(WriteDocumentSession& session, std::vector<ShapeNode*> anchors, ShapeNode& last) {
    std::erase(anchors, &last);
    anchors.push_back(&last);
    selectShapes(session, anchors);
}

// What the host asks for.
struct Change {
    const ShapeInfo& before;
    const ShapeInfo& after;
    bool keepOutOfUndo;
    bool pictureChanged;
    bool significant;
};

void reshape(WriteDocumentSession& session, Shape& shape, const Change& change) {
    const qro_drawing::FormatManager& formats =
        session.GetDocument()->GetDrawingGroupContainer().GetFormatManager();
    const qro_graphics::Rect& before = change.before.bounds;
    const qro_graphics::Rect& after = change.after.bounds;
    if (before.width != after.width || before.height != after.height) {
        resize(shape, after);
        keepSize(formats, shape);
    }
    if (!(change.before.crop == change.after.crop))
        crop(formats, shape, change.after.crop);
    shape.SetFlipHorizontal(change.after.flippedHorizontally);
    shape.SetFlipVertical(change.after.flippedVertically);
}

bool dropInline(EditScope& scope, const Range& target, ShapeNode& anchor, const ShapeInfo& after) {
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<ShapeDrop> drop = findInlineDrop(session, target, after);
    if (!drop || !MoveNodes(session, drop->moved, drop->target->storyId, drop->target->GetLow(),
                            &scope.GetEdit()))
        return false;
    selectShapes(session, {&anchor});
    return true;
}

// An inline shape has a size only, and each change of it is a step of the history.
bool changeBounds(EditScope& scope, const Range& target, ShapeNode& anchor, const Change& change) {
    WriteDocumentSession& session = scope.GetSession();
    const std::vector<ShapeNode*> selected = getSelectedAnchors(session);
    const bool isInline = anchor.GetShapePosition().GetWrapType() == ShapePositionValue::INLINE;
    std::optional<ShapeDrop> drop;
    if (!isInline)
        drop = findFloatingDrop(session, target, change.before, change.after);
    const bool isAnchoredElsewhere = drop && drop->target;
    if (isAnchoredElsewhere &&
        !MoveNodes(session, drop->moved, target.storyId, drop->target->GetLow(), &scope.GetEdit()))
        return false;

    const bool isRecorded = isInline || isAnchoredElsewhere || !change.keepOutOfUndo;
    scope.GetEdit().SetSignificant(isInline || (change.significant && !change.keepOutOfUndo));
    ChangeShape(session, target, isRecorded ? &scope.GetEdit() : nullptr,
                [&](Shape& shape, ShapeNode* node) {
                    if (drop)
                        node->SetShapePosition(drop->position);
                    reshape(session, shape, change);
                    if (change.pictureChanged) {
                        session.GetDrawingCacheRequester().InvalidateCache(
                            &shape, qro_drawing_ctrl::DrawingCacheManager::IMAGE, true, false);
                    }
                });
    if (isAnchoredElsewhere || selected.empty())
        select(session, selected, anchor);
    return true;
}

}  // namespace

bool ChangeShapeBounds::CanEdit(const WriteDocumentSession& session, unsigned int phase,
                                const ShapeInfo* before, const ShapeInfo* after,
                                bool /*keepOutOfUndo*/, bool /*pictureChanged*/,
                                bool /*significant*/, const unsigned int* request) {
    return before && after && request && before->id >= 0 && after->id >= 0 && isFinite(*after) &&
           (phase == DROPPED || isChanged(*before, *after)) &&
           findDraggedShape(session, before->id);
}

bool ChangeShapeBounds::Edit(EditScope& scope, unsigned int phase, const ShapeInfo* before,
                             const ShapeInfo* after, bool keepOutOfUndo, bool pictureChanged,
                             bool significant, const unsigned int* request) {
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<Range> target = findDraggedShape(session, before->id);
    ShapeNode* anchor = target ? GetShapeNode(*session.GetDocument(), *target, false) : nullptr;
    // A shape in a group moves with the group.
    if (!anchor || anchor->GetShapeId() != target->shapeId)
        return false;
    scope.GetOptions().moveCaret = false;
    scope.NotifyAnyway(qro_ctrl::EventCode::SHAPE_CHANGED);

    const bool isInline = anchor->GetShapePosition().GetWrapType() == ShapePositionValue::INLINE;
    if (phase == DROPPED)
        flatten(session, *target, false);
    if (!isChanged(*before, *after))
        return false;
    if (isInline && *request == INLINE_POSITION)
        return dropInline(scope, *target, *anchor, *after);
    if (after->bounds.width <= 0 || after->bounds.height <= 0)
        return false;
    if (phase == DRAGGING && !isInline && !isResized(*before, *after))
        flatten(session, *target, true);
    return changeBounds(scope, *target, *anchor,
                        {*before, *after, keepOutOfUndo, pictureChanged, significant});
}

}  // namespace qro_write_ctrl

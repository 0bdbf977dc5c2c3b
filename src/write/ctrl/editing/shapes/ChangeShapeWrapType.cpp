/*
 * Changes how text flows around the target shapes by rewriting the positions in their anchors.
 * CanEdit checks the number and the count of shapes, then Edit visits each target through
 * ChangeShape. A shape that goes into the line or comes out of it also gets new origins and
 * offsets; between two floating types only the type changes.
 */
#include "write/ctrl/editing/shapes/ChangeShapeWrapType.h"

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

// In line, the text decides where the shape stands, so no offset may remain.
void putInLine(ShapePosition& position) {
    position.SetHorizontalRelativeFrom(AnchorValue::CHARACTER);
    position.SetVerticalRelativeFrom(AnchorValue::LINE);
    position.SetXOffset(0);
    position.SetYOffset(0);
}

// It stays where the line had it, above all others.
void takeOutOfLine(WriteDocumentSession& session, const Range& shape, ShapePosition& position) {
    const std::optional<ShownShape> shown = findShownShape(session, shape);
    position.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
    position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
    position.SetXAlignment(AnchorValue::X_NONE);
    position.SetYAlignment(AnchorValue::Y_NONE);
    position.SetXOffsetIsPercentage(false);
    position.SetYOffsetIsPercentage(false);
    // A shape shown at 1500 in a column that begins at 1440 gets the offset 60. One that is not
    // shown goes to the corner of its column and paragraph.
    position.SetXOffset(shown ? shown->info.bounds.x - shown->column.x : 0);
    position.SetYOffset(shown ? shown->info.bounds.y - shown->paragraph.y : 0);
    position.SetZOrder(
        GetDrawingContainer(*session.GetDocument(), shape.storyId)->IncreaseLastZIndex());
}

}  // namespace

bool ChangeShapeWrapType::CanEdit(const WriteDocumentSession& session, int wrapType) {
    if (wrapType < ShapePositionValue::INLINE || wrapType > ShapePositionValue::TOP_AND_BOTTOM)
        return false;
    const size_t count = getTargetShapes(session).size();
    // Several shapes can change their wrapping together, but only a single one can be put in line.
    // Without a target the command is refused.
    return count == 1 || (count > 1 && wrapType != ShapePositionValue::INLINE);
}

bool ChangeShapeWrapType::Edit(EditScope& scope, int wrapType) {
    WriteDocumentSession& session = scope.GetSession();
    const auto wanted = static_cast<ShapePositionValue::WrapType>(wrapType);
    for (const Range& target : getTargetShapes(session)) {
        ChangeShape(session, target, &scope.GetEdit(),
                    [&](qro_drawing::Shape&, qro_write::ShapeNode* anchor) {
                        // Skips shapes that have no anchor of their own and those that already
                        // have the wanted type.
                        if (!anchor || anchor->GetShapePosition().GetWrapType() == wanted)
                            return;
                        ShapePosition& position = anchor->GetShapePosition();
                        if (wanted == ShapePositionValue::INLINE)
                            putInLine(position);
                        else if (position.GetWrapType() == ShapePositionValue::INLINE)
                            takeOutOfLine(session, target, position);
                        // Set last, because the choice above depends on the old type.
                        position.SetWrapType(wanted);
                    });
    }
    scope.NotifyLater(qro_ctrl::EventCode::SHAPE_CHANGED);
    return scope.GetEdit().GetEditCount() > 0;
}

}  // namespace qro_write_ctrl

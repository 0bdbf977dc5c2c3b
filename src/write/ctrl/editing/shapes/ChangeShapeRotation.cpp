/*
 * Applies to a shape the rotation and the two flips that the host reports for it. CanEdit turns
 * away calls without usable data, so Edit can read both states directly. Edit finds the dragged
 * shape by the id it had before, copies the three values and, unless the call stays out of the
 * history, turns a selection in the text into one of the shape.
 */
#include "write/ctrl/editing/shapes/ChangeShapeRotation.h"

#include <cmath>

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/story/StorySpans.h"

namespace qro_write_ctrl {

bool ChangeShapeRotation::CanEdit(const WriteDocumentSession& /*session*/, unsigned int /*phase*/,
                                  const ShapeInfo* before, const ShapeInfo* after,
                                  bool /*keepOutOfUndo*/, bool /*pictureChanged*/,
                                  bool /*significant*/) {
    // Edit dereferences both pointers unchecked and relies on this test. An infinite or NaN angle
    // is refused here as well.
    return before && after && before->id >= 0 && after->id >= 0 && std::isfinite(after->rotation);
}

bool ChangeShapeRotation::Edit(EditScope& scope, unsigned int /*phase*/, const ShapeInfo* before,
                               const ShapeInfo* after, bool keepOutOfUndo, bool /*pictureChanged*/,
                               bool significant) {
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<Range> target = findDraggedShape(session, before->id);
    if (!target)
        return false;
    // The values replace the old ones and are not added to them, so a repeated call with the same
    // state changes nothing more.
    ChangeShape(session, *target, keepOutOfUndo ? nullptr : &scope.GetEdit(),
                [after](qro_drawing::Shape& shape, qro_write::ShapeNode*) {
                    shape.SetRotation(after->rotation);
                    shape.SetFlipHorizontal(after->flippedHorizontally);
                    shape.SetFlipVertical(after->flippedVertically);
                });
    scope.GetEdit().SetSignificant(significant);
    // From the text in it.
    if (session.GetSelection().GetType() != WriteSelection::SHAPES && !keepOutOfUndo)
        selectShapes(session, {GetShapeNode(*session.GetDocument(), *target, false)});
    scope.NotifyLater(qro_ctrl::EventCode::SHAPE_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl

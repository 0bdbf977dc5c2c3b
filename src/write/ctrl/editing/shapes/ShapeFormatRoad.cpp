/*
 * Carries a change of formats from the selection to the single shapes. The targets are found
 * first, then groups are taken apart down to their members, and each member is changed through
 * ChangeShape under the same edit. Only if something differed is the action finished, which ends
 * composing and announces the selection anew.
 */
#include "write/ctrl/editing/shapes/ShapeFormatRoad.h"

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/GroupShape.h"
#include "write/ctrl/editing/edits/ShapeEdit.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/editing/shapes/ShapeTargets.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_drawing::ShapeFormats;

namespace {

// The text may belong to one shape of a group, or to the first of several linked boxes while the
// caret stands in a later one.
const Shape* findShapeWithCaret(const WriteDocumentSession& session) {
    // A linked box further down the chain doesn't own the text, so looking up the shape by its
    // story would yield another box. That is why the focused box is asked first, and the story
    // decides in all other cases.
    const WriteSelection& selection = session.GetSelection();
    const qro_write::Document& document = *const_cast<WriteDocumentSession&>(session).GetDocument();
    const Shape* focused =
        document.GetDrawingGroupContainer().FindShape(selection.GetFocusedTextBox());
    if (focused && focused->HasPreviousLinkedTextBox())
        return focused;
    return findShapeOfText(document, *document.GetStory(selection.GetFocusRange()->storyId));
}

// Calls itself for groups within groups, so that the change reaches only shapes that aren't
// groups. The range is a copy: its id is replaced by that of the member, while the story stays
// that of the outer shape.
bool changeFormats(WriteDocumentSession& session, Range range, const Shape& shape,
                   qro_ctrl::CompoundEdit* edit, const ShapeFormatChange& change) {
    if (const GroupShape* group = shape.AsGroupShape()) {
        bool isChanged = false;
        for (int index = 0; index < group->GetChildCount(); ++index)
            isChanged |= changeFormats(session, range, *group->GetChild(index), edit, change);
        return isChanged;
    }
    const auto& pools = session.GetDocument()->GetDrawingGroupContainer().GetFormatManager();
    range.shapeId = shape.GetShapeId();
    return ChangeShape(session, range, edit, [&](Shape& changed, qro_write::ShapeNode*) {
        change(ShapeFormats(changed, pools));
    });
}

}  // namespace

std::vector<Range> getFormattedShapes(const WriteDocumentSession& session) {
    std::vector<Range> shapes = getTargetShapes(session);
    // With a caret in the text, the first target may be the whole group; its id is narrowed to the
    // shape that the caret is in. Selected shapes are kept as they are.
    if (session.GetSelection().GetType() != WriteSelection::SHAPES && !shapes.empty()) {
        if (const Shape* shape = findShapeWithCaret(session))
            shapes.front().shapeId = shape->GetShapeId();
    }
    return shapes;
}

bool changeShapeFormats(WriteDocumentSession& session, const std::vector<Range>& shapes,
                        qro_ctrl::CompoundEdit* edit, const ShapeFormatChange& change) {
    const auto& drawings = session.GetDocument()->GetDrawingGroupContainer();
    bool isChanged = false;
    for (const Range& range : shapes) {
        // Ids that no longer lead to a shape are skipped and don't count as a change.
        if (const Shape* shape = drawings.FindShape(range.shapeId))
            isChanged |= changeFormats(session, range, *shape, edit, change);
    }
    return isChanged;
}

bool formatShapes(EditScope& scope, const std::vector<Range>& shapes,
                  const ShapeFormatChange& change) {
    if (!changeShapeFormats(scope.GetSession(), shapes, &scope.GetEdit(), change))
        return false;
    finishFormatting(scope);
    return true;
}

void finishFormatting(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const WriteSelection& selection = session.GetSelection();
    // Placing the caret at the end of the focus range comes before the notification, so listeners
    // find the selection in its final state.
    if (selection.GetComposing())
        putCaret(session, selection.GetFocusRange()->storyId, selection.GetFocusRange()->GetHigh());
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
}

}  // namespace qro_write_ctrl

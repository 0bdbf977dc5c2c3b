/*
 * Changes a shape and keeps its former state for undo. ChangeShape compares the states before and
 * after the caller's change and records a ShapeEdit only if they differ; Swap later exchanges the
 * stored state with the current one. Both find the shape by its id and end in showAgain, which
 * decides what must be shown anew.
 */
#include "write/ctrl/editing/edits/ShapeEdit.h"

#include "ctrl/actions/CompoundEdit.h"
#include "drawing/model/Shape.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::Shape;
using qro_write::ShapeNode;

namespace {

void showAgain(WriteDocumentSession& session, const Shape& shape, const ShapeNode* anchor,
               const ShapeState& now, const ShapeState& before) {
    // A moved shape with an anchor can change the text around it, so the anchor's one character is
    // reported for layout. Otherwise the shape alone is reported, and its cached bitmap is dropped
    // if it is outdated.
    if (anchor && now.IsMoved(before)) {
        const qro_write::Story* story =
            session.GetDocument()->GetStory(*qro_text::NodeUtils::GetRootNode(*anchor));
        const int position = qro_text::NodeUtils::GetAbsStart(*anchor);
        session.GetLayoutChanges().Add(story->GetId(), position, position + 1);
        return;
    }
    session.GetLayoutChanges().AddShape(shape);
    if (const auto bitmap = now.FindOutdatedBitmap(before))
        session.GetDrawingCacheRequester().InvalidateCache(&shape, *bitmap, true, false);
}

}  // namespace

bool ChangeShape(WriteDocumentSession& session, const Range& range, qro_ctrl::CompoundEdit* edit,
                 const std::function<void(Shape& shape, ShapeNode* anchor)>& change) {
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::Story* story = document.GetStory(range.storyId);
    Shape* shape = document.GetDrawingGroupContainer().FindShape(range.shapeId);
    if (!story || !shape)
        return false;
    ShapeNode* anchor = story->FindShapeNode(range.shapeId);
    const ShapeState before(*shape, anchor);
    // Shape and anchor are used again afterwards, so the callback must not delete or replace them.
    change(*shape, anchor);
    const ShapeState now(*shape, anchor);
    if (now == before)
        return false;
    showAgain(session, *shape, anchor, now, before);
    if (edit)
        edit->AddEdit(new ShapeEdit(session, range, before));
    return true;
}

void ShapeEdit::Swap() {
    const qro_write::Story* story = GetStory();
    Shape* shape = GetSession().GetDocument()->GetDrawingGroupContainer().FindShape(shapeId_);
    if (!story || !shape)
        return;
    ShapeNode* anchor = story->FindShapeNode(shapeId_);
    // Taken before the restore overwrites it; it becomes other_ at the end, ready for the next
    // swap.
    const ShapeState current(*shape, anchor);
    other_.Restore(*shape, anchor);
    showAgain(GetSession(), *shape, anchor, other_, current);
    other_ = current;
}

}  // namespace qro_write_ctrl

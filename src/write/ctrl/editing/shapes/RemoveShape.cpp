/*
 * Removes a shape by deleting the single node that anchors it, then puts the caret in its place.
 * The two actions differ only in how they look for the anchor, and share the check and the edit.
 */
#include "write/ctrl/editing/shapes/RemoveShape.h"

#include <algorithm>

#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/model/Story.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

namespace {

// The host may name the copy of a header that a page shows.
Range findRange(WriteDocumentSession& session, const qro_write::ShapeNode& anchor) {
    // A selection serves as the carrier here, since the adjustment works on selections; the
    // corrected range is read back from its focus.
    WriteSelection selection;
    selection.AddRange(new Range(getShapeRange(*session.GetDocument(), anchor)), true);
    adjustHeaderFooterInstanceToOriginalStoryId(session, selection);
    return *selection.GetFocusRange();
}

}  // namespace

const qro_write::ShapeNode* RemoveShape::FindAnchor(const qro_write::Document& document,
                                                    int storyId, int shapeId) const {
    const qro_write::Story* story = document.GetStory(storyId);
    return story ? story->FindShapeNode(shapeId) : nullptr;
}

const qro_write::ShapeNode* RemoveScribbleShape::FindAnchor(const qro_write::Document& document,
                                                            int /*storyId*/, int shapeId) const {
    // The story given by the host is ignored, and the first story that has a shape with this id
    // wins.
    for (const auto& [storyId, story] : document.GetStories()) {
        if (const qro_write::ShapeNode* anchor = story->FindShapeNode(shapeId))
            return anchor;
    }
    return nullptr;
}

bool RemoveShape::CanEdit(const WriteDocumentSession& session, int storyId, int shapeId,
                          int /*count*/, bool /*bringIntoView*/) {
    return FindAnchor(*const_cast<WriteDocumentSession&>(session).GetDocument(), storyId, shapeId);
}

bool RemoveShape::Edit(EditScope& scope, int storyId, int shapeId, int count, bool bringIntoView) {
    WriteDocumentSession& session = scope.GetSession();
    // The anchor is dereferenced without a test, so this relies on CanEdit having found it with
    // the same arguments.
    const Range range = findRange(session, *FindAnchor(*session.GetDocument(), storyId, shapeId));
    if (!RemoveNodes(session, range.storyId, range.start, 1, &scope.GetEdit()))
        return false;
    const qro_ctrl::ActionEdit* last = session.GetUndoManager().GetLastEdit();
    // Three shapes in one go come with counts 3, 2 and 1. The first edit is significant and notes
    // 2 followers; the second finds 2 >= 2, is not significant and notes 1; the third finds 1 >= 1
    // and notes 0. A later removal with count 1 finds 0 >= 1 false and starts anew.
    const bool goesOn = last && last->GetActionId() == scope.GetEdit().GetActionId() && count > 0 &&
                        last->GetFollowerCount() >= count;
    scope.GetEdit().SetSignificant(!goesOn);
    scope.GetEdit().SetFollowerCount(std::max(count - 1, 0));
    putCaret(session, range.storyId, range.start);
    scope.GetOptions().moveCaret = bringIntoView;
    return true;
}

}  // namespace qro_write_ctrl

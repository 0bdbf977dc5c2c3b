/*
 * Brings the caret into the text of the focused shape, making that text first if need be. Both
 * actions find the shape through the focus range and work only while shapes are selected. Adding
 * goes through an edit of the scope, whereas entering an existing text changes just the selection
 * and so has no edit.
 */
#include "write/ctrl/editing/shapes/TextInShape.h"

#include <mutex>

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/AutoShape.h"
#include "write/ctrl/editing/edits/AddClientTextboxEdit.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/WriteTextBox.h"

namespace qro_write_ctrl {

namespace {

// The one with the focus; null for none.
qro_drawing::Shape* findSelectedShape(const WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    if (selection.GetType() != WriteSelection::SHAPES || !focus)
        return nullptr;
    const qro_write::Document& document = *const_cast<WriteDocumentSession&>(session).GetDocument();
    return GetDrawingContainer(document, focus->storyId)->FindShape(focus->shapeId);
}

}  // namespace

bool AddTextInShape::CanEdit(const WriteDocumentSession& session) {
    const qro_drawing::Shape* shape = findSelectedShape(session);
    // A shape that was found implies a focus range, so the next lines can use it unchecked.
    if (!shape || !canHaveText(*shape) || HasTextbox(shape))
        return false;
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    const qro_write::Story* story =
        const_cast<WriteDocumentSession&>(session).GetDocument()->GetStory(storyId);
    // The shape alone doesn't decide: the story with its anchor must accept text boxes too.
    return story && canHaveTextBoxes(*story);
}

// Needs the focus range that CanEdit has checked, as it is dereferenced here at once.
bool AddTextInShape::Edit(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    auto* edit = new AddClientTextboxEdit(session, *session.GetSelection().GetFocusRange());
    scope.GetEdit().AddEdit(edit);
    // The edit is read after the scope has got it, so it has to outlive AddEdit. A negative id
    // means that no text came about, and the caret stays.
    if (edit->GetTextId() < 0)
        return false;
    putCaret(session, edit->GetTextId(), 0);
    const int id = static_cast<int>(GetId());
    scope.NotifyLater(qro_ctrl::EventCode::SHAPE_CHANGED, id, id);
    return true;
}

bool EditTextInShape::Run(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    {
        // Held from the lookup until the caret is placed. The block ends before endTyping and the
        // notice, which run without this lock.
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        const qro_drawing::Shape* shape = findSelectedShape(session);
        const auto* textBox =
            shape ? static_cast<const qro_write::WriteTextBox*>(shape->GetClientTextbox())
                  : nullptr;
        // A text box can name a story that the document doesn't have; the caret must not go there.
        if (!textBox || !session.GetDocument()->GetStory(textBox->GetStoryId()))
            return false;
        putCaret(session, textBox->GetStoryId(), 0);
    }
    endTyping(session);
    request.Notify(qro_ctrl::EventCode::SHAPE_CHANGED, 0, 0);
    return true;
}

}  // namespace qro_write_ctrl

/*
 * Switches the note that holds the focus between footnote and endnote, by running a ChangeNoteEdit
 * and adding it to the edit of the scope. In other stories it changes nothing and answers false.
 */
#include "write/ctrl/editing/references/ChangeNotes.h"

#include <memory>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/ChangeNoteEdit.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

bool ChangeNotes::Edit(EditScope& scope) {
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!story || (story->GetType() != qro_text::NODE_FOOTNOTE_STORY &&
                   story->GetType() != qro_text::NODE_ENDNOTE_STORY))
        return false;
    auto edit = std::make_unique<ChangeNoteEdit>(session, storyId);
    edit->Redo();
    scope.GetEdit().AddEdit(edit.release());
    // Uses the id from before the change, so the story has to keep it when its kind changes.
    session.GetSelection().SetCaret(storyId, 0);
    return true;
}

}  // namespace qro_write_ctrl

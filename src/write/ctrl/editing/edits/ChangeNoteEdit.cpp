/*
 * Turns a footnote into an endnote or back. Undo and redo are the same toggle: it takes the
 * present kind from the list that holds the note, so the edit records nothing but the story id.
 */
#include "write/ctrl/editing/edits/ChangeNoteEdit.h"

#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/NoteNode.h"

namespace qro_write_ctrl {

using qro_write::Note;

ChangeNoteEdit::ChangeNoteEdit(WriteDocumentSession& session, int noteStoryId)
    : StoryEdit(session, noteStoryId) {}

void ChangeNoteEdit::ToggleNote() {
    const qro_write::Story* story = GetStory();
    qro_write::NoteManager& notes = GetSession().GetDocument()->GetNoteManager();
    const int id = GetStoryId();
    Note* footnote = notes.GetFootNote(id);
    Note* note = footnote ? footnote : notes.GetEndNote(id);
    if (!story || !note)
        return;
    // All numbers behind it change, on pages of both kinds.
    GetSession().GetLayoutChanges().AddEverything();
    const int type = footnote ? Note::ENDNOTE : Note::FOOTNOTE;
    if (footnote)
        notes.RemoveFootNote(*note);
    else
        notes.RemoveEndNote(*note);
    // The note has left its old list before its type changes, and its root node gets the same
    // type, so both agree when the other list takes it.
    note->SetNoteType(type);
    static_cast<qro_write::NoteNode*>(story->GetRootNode())->SetNoteType(type);
    if (footnote)
        notes.AddEndNote(*note);
    else
        notes.AddFootNote(*note);
    notes.UpdateNotes();
}

}  // namespace qro_write_ctrl

#include "write/ctrl/layout/pages/PageFlowLayout.h"

#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/layout/query/CaretWalker.h"
#include "write/ctrl/layout/query/LineMove.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"

namespace qro_write_ctrl {

namespace {

// The story of the note behind or before that of a note; -1 for other stories and at the end.
int findNeighbourNote(const qro_write::Document& document, const qro_write::Story& story,
                      bool forward) {
    const qro_write::NoteManager& manager = document.GetNoteManager();
    const int type = story.GetType();
    if (type != qro_text::NODE_FOOTNOTE_STORY && type != qro_text::NODE_ENDNOTE_STORY)
        return -1;
    const auto& notes =
        type == qro_text::NODE_FOOTNOTE_STORY ? manager.GetFootNotes() : manager.GetEndNotes();
    for (size_t index = 0; index < notes.size(); ++index) {
        if (notes[index]->GetId() != story.GetId())
            continue;
        const size_t neighbour = forward ? index + 1 : index - 1;
        return neighbour < notes.size() ? notes[neighbour]->GetId() : -1;
    }
    return -1;
}

void moveAlongText(NavigationParam& query, int page, bool forward) {
    const qro_write::Document& document = *query.session.GetDocument();
    const qro_write::Story* story = document.GetStory(query.source.storyId);
    if (!story)
        return;
    CaretWalker walker(query.session, *story, page);
    const int position = query.source.end;
    if (forward ? walker.MoveForward(position, query.extend) : walker.MoveBackward(position)) {
        walker.Answer(query);
        return;
    }
    const int noteId = query.extend ? -1 : findNeighbourNote(document, *story, forward);
    const qro_write::Story* note = noteId >= 0 ? document.GetStory(noteId) : nullptr;
    if (!note)
        return;
    CaretWalker neighbour(query.session, *note, page);
    if (forward ? neighbour.MoveToStart(0) : neighbour.MoveToEnd())
        neighbour.Answer(query);
}

}  // namespace

void PageFlowLayout::GetNextPosition(NavigationParam& query, int startPage) {
    LineMove lines(query, *this, startPage);
    switch (GetKeyTypeForTextFlow(lines.GetDirection(), query.key)) {
        case qro_ctrl::NAVIGATION_LEFT:
            return moveAlongText(query, startPage, false);
        case qro_ctrl::NAVIGATION_RIGHT:
            return moveAlongText(query, startPage, true);
        case qro_ctrl::NAVIGATION_UP:
            return lines.Move(false);
        case qro_ctrl::NAVIGATION_DOWN:
            return lines.Move(true);
        default:
            return;
    }
}

void PageFlowLayout::GetBeginPosition(NavigationParam& query, int page) {
    const int start = LineMove(query, *this, page).FindPageStart(page);
    const qro_write::Story& story = *query.session.GetDocument()->GetMainStory();
    CaretWalker walker(query.session, story, page);
    if (start >= 0 && walker.MoveToStart(start))
        walker.Answer(query);
}

}  // namespace qro_write_ctrl

/*
 * Passes a deleted field back and forth between the edit and its story; whether field_ is null
 * tells who has it, and a second Undo or Redo in a row does nothing.
 */
#include "write/ctrl/editing/edits/DeleteFieldEdit.h"

#include <utility>

#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

// Members are set in the order of their declaration, so begin_ is read before the pointer moves
// away.
DeleteFieldEdit::DeleteFieldEdit(WriteDocumentSession& session, int storyId,
                                 std::unique_ptr<qro_write::Field> field)
    : StoryEdit(session, storyId), begin_(field->GetBeginPos()), field_(std::move(field)) {}

void DeleteFieldEdit::Undo() {
    qro_write::Story* story = GetStory();
    if (!story || !field_)
        return;
    giveBackField(*story, std::move(field_));
    GetSession().GetLayoutChanges().Add(GetStoryId(), begin_, begin_ + 1);
}

void DeleteFieldEdit::Redo() {
    qro_write::Story* story = GetStory();
    if (!story || field_)
        return;
    field_ = takeField(*story, begin_);
    GetSession().GetLayoutChanges().Add(GetStoryId(), begin_, begin_ + 1);
}

}  // namespace qro_write_ctrl

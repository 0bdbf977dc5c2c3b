#include "write/ctrl/editing/edits/InsertFieldEdit.h"

#include <utility>

#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

InsertFieldEdit::InsertFieldEdit(WriteDocumentSession& session, int storyId, int begin)
    : StoryEdit(session, storyId), begin_(begin) {}

void InsertFieldEdit::Undo() {
    qro_write::Story* story = GetStory();
    if (!story || field_)
        return;
    field_ = takeField(*story, begin_);
    GetSession().GetLayoutChanges().Add(GetStoryId(), begin_, begin_ + 1);
}

void InsertFieldEdit::Redo() {
    qro_write::Story* story = GetStory();
    if (!story || !field_)
        return;
    giveBackField(*story, std::move(field_));
    GetSession().GetLayoutChanges().Add(GetStoryId(), begin_, begin_ + 1);
}

}  // namespace qro_write_ctrl

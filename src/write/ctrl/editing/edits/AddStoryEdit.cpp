#include "write/ctrl/editing/edits/AddStoryEdit.h"

#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

AddStoryEdit::AddStoryEdit(WriteDocumentSession& session, int storyId)
    : StoryEdit(session, storyId) {}

AddStoryEdit::~AddStoryEdit() = default;

void AddStoryEdit::Undo() {
    GetSession().GetLayoutChanges().Add(GetStoryId(), 0, 0);
    ForgetStory(GetSession(), GetStoryId());
    taken_ = GetSession().GetDocument()->TakeStory(GetStoryId());
}

void AddStoryEdit::Redo() {
    if (taken_)
        GetSession().GetDocument()->AddStory(taken_.release());
    GetSession().GetLayoutChanges().Add(GetStoryId(), 0, 0);
}

}  // namespace qro_write_ctrl

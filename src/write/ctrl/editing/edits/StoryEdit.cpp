/*
 * Turns a negative story id into the main story's once, then looks the story up by id at each
 * call, so no pointer is kept.
 */
#include "write/ctrl/editing/edits/StoryEdit.h"

#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

StoryEdit::StoryEdit(WriteDocumentSession& session, int storyId)
    : session_(session),
      storyId_(storyId < 0 ? session.GetDocument()->GetMainStory()->GetId() : storyId) {}

qro_write::Story* StoryEdit::GetStory() const {
    return session_.GetDocument()->GetStory(storyId_);
}

}  // namespace qro_write_ctrl

#pragma once

#include "ctrl/actions/UndoableEdit.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// The base of the units that the history is made of: one change of one story, made after the model
// has changed, with what it took out or replaced. Undo and Redo tell the session's LayoutChanges
// what they touch. A unit owns what it holds outside the document, and deletes it in the end.
class StoryEdit : public qro_ctrl::UndoableEdit {
public:
    // -1 becomes the main story's id.
    StoryEdit(WriteDocumentSession& session, int storyId);

    bool IsSignificant() override { return false; }

    WriteDocumentSession& GetSession() const { return session_; }
    int GetStoryId() const { return storyId_; }
    // Null when the story is gone; the step is skipped then.
    qro_write::Story* GetStory() const;

private:
    WriteDocumentSession& session_;
    int storyId_;
};

}  // namespace qro_write_ctrl

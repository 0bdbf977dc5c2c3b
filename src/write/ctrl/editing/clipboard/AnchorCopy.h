#pragma once

#include <memory>
#include <vector>

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_write_ctrl {

// The text of a note begins with a mark of its own, which leads to the note.
void setNoteOfText(const qro_write::Story& text, qro_write::Note* note);

// For copied text that goes where files keep no comments.
void removeComments(qro_write::Story& text);

// Gives text that was copied into a clip copies of what it refers to: fields, notes, comments,
// bookmarks and shapes, with their stories. Until then its marks lead to those of the document.
class AnchorCopy {
public:
    AnchorCopy(const qro_write::Document& document, const qro_write::Story& story,
               ClipContents& clip)
        : document_(document), story_(story), clip_(clip) {}

    // A stretch of the story, and where its copy begins in the clip.
    void Copy(int start, int length, int target);
    void CopyBookmarks(int start, int length, int target);

private:
    void CopyFields(int start, int length, int target);
    void CopyNotes(int start, int length, int target);
    // The mark stands in the clip, and leads to the note of the document.
    void CopyNote(qro_write::NoteRefNode& mark);
    void CopyComments(int start, int length, int target);
    // The mark stands in the clip. The copy is the clip's; its range is still open.
    qro_write::Comment* CopyComment(const qro_write::Comment& comment,
                                    qro_write::CommentRefNode& mark);
    std::vector<qro_write::Comment*> CopyCommentsOn(const qro_write::Story& original,
                                                    const qro_write::Story& copy);
    void CopyShapes(int start, int length, int target);
    void CopyShape(int shapeId);
    void CopyTextBoxes(const qro_drawing::Shape& shape);
    void CopyTextBox(int shapeId, int storyId);
    // Null when there is no such story.
    std::unique_ptr<qro_write::Story> CopyStory(int storyId);

    const qro_write::Document& document_;
    const qro_write::Story& story_;
    ClipContents& clip_;
};

}  // namespace qro_write_ctrl

#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "drawing/model/Shape.h"
#include "write/ctrl/editing/edits/AnnotationPlaces.h"
#include "write/model/Story.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What is anchored in a stretch of text that leaves its story: fields, notes, comments, bookmarks
// and shapes, with the stories that belong to them and all that is anchored in these.
class DetachedAnchors : public qro_base::NonCopyable {
public:
    // Takes it all out of the document, while the text still stands. The places are those of the
    // bookmarks and comments around the stretch; `kept` ones stay.
    DetachedAnchors(WriteDocumentSession& session, qro_write::Story& story, int start, int length,
                    const AnnotationPlaces* kept);
    // Deletes what the document hasn't got back.
    ~DetachedAnchors() override;

    bool IsEmpty() const {
        return fields_.empty() && bookmarks_.empty() && comments_.empty() && notes_.empty() &&
               leftNotes_.empty() && shapes_.empty() && stories_.empty() && shapeNodes_.empty();
    }

    // The text is back, perhaps in another story.
    void GiveBack(qro_write::Story& story);

private:
    void TakeFields(qro_write::Story& story, int start, int length);
    void TakeBookmarks(const qro_write::Story& story, int start, int length,
                       const AnnotationPlaces* kept);
    // What a whole story or a stretch of it refers to, by way of its marks.
    void TakeReferences(const qro_write::Story& story, int start, int length,
                        const AnnotationPlaces* kept);
    // The text of a note stays while another mark leads to it.
    bool LeaveToOtherMark(qro_write::Note& note, const qro_write::Story& story, int start,
                          int length);
    void TakeShape(int shapeId);
    void TakeTextBoxes(const qro_drawing::Shape& shape);
    void TakeStory(int storyId);
    void GiveBackStories();
    void GiveBackShapes(qro_write::Story& story);
    void GiveBackFields(qro_write::Story& story);
    void GiveBackNotes();

    WriteDocumentSession& session_;
    int container_;  // of the shapes
    std::vector<std::unique_ptr<qro_write::Field>> fields_;
    std::vector<std::unique_ptr<qro_write::Bookmark>> bookmarks_;
    std::vector<std::unique_ptr<qro_write::Comment>> comments_;
    std::vector<std::unique_ptr<qro_write::Note>> notes_;
    std::vector<std::pair<qro_write::Note*, qro_write::NoteRefNode*>> leftNotes_;  // with our mark
    std::vector<std::unique_ptr<qro_drawing::Shape>> shapes_;
    std::vector<std::unique_ptr<qro_write::Story>> stories_;
    std::vector<qro_write::ShapeNode*> shapeNodes_;  // of the text itself, which owns them
};

}  // namespace qro_write_ctrl

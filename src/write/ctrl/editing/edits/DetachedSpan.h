#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "text/nodes/CompositeNode.h"
#include "write/ctrl/editing/edits/AnnotationPlaces.h"
#include "write/ctrl/editing/edits/DetachedAnchors.h"
#include "write/ctrl/editing/edits/InsertionPoint.h"
#include "write/ctrl/editing/edits/NodePath.h"
#include "write/ctrl/editing/edits/NodeSeam.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Text outside its story, with all that is anchored in it: fields, notes, comments, bookmarks and
// shapes.
class DetachedSpan : public qro_base::NonCopyable {
public:
    static const AnnotationPlaces NOTHING_KEPT;  // for text that takes all along

    // Null when it takes nothing, as the story would be broken without the span: all of it, or
    // parts of several cells, or the last mark in front of a table or the end of a cell. Bookmarks
    // and comments in the span that are `kept` stay where it was. For text that is deleted there
    // are none: an empty bookmark at its start then stays with the paragraph, if that does.
    static std::unique_ptr<DetachedSpan> Take(WriteDocumentSession& session, int storyId, int start,
                                              int length, const AnnotationPlaces* kept = nullptr);
    // Deletes it all, with the stories of its notes and comments, unless it has been put back.
    ~DetachedSpan() override;

    // To where it was taken from: parts again what the cut had joined (paragraphs, sections,
    // tables), and restores the ranges of comments and bookmarks.
    void PutBack();
    // To another place, from which it can still be put back. False when the place doesn't take it.
    bool PutInto(int storyId, int start);
    // Takes it from that place again. Nothing else has changed since.
    void TakeAgain();

    // Whether it holds letters and nothing else.
    bool IsPlainText() const;
    // Takes in text that was taken out next, right before or behind it. False when there is more to
    // either of them, or to the place.
    bool TakeOver(DetachedSpan& next);

    int GetStoryId() const { return storyId_; }
    int GetStart() const { return start_; }
    int GetLength() const { return length_; }

private:
    struct Elsewhere {
        int storyId = -1;
        int start = 0;
        InsertionPoint before;
    };

    DetachedSpan(WriteDocumentSession& session, qro_write::Story& story, int start, int length,
                 const AnnotationPlaces* kept);

    void MatchContainer(const qro_text::CompositeNode& container);

    WriteDocumentSession& session_;
    int storyId_;
    int start_;
    int length_;
    NodePath container_;  // the innermost node that held the text
    NodeSeam front_;      // of the text itself
    NodeSeam behind_;     // of what followed it
    AnnotationPlaces places_;
    int equationDepth_;            // how many parts of an equation enclosed the text
    std::vector<int> watermarks_;  // where the sections with watermarks began
    std::unique_ptr<DetachedAnchors> anchors_;
    std::unique_ptr<qro_text::CompositeNode> nodes_;  // null while the text is in a story
    Elsewhere elsewhere_;
};

}  // namespace qro_write_ctrl

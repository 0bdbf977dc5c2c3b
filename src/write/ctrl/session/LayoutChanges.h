#pragma once

#include <optional>
#include <set>

#include "base/NonCopyable.h"
#include "write/ctrl/story/TextStretch.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}
namespace qro_text {
class Node;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the next relayout of a session has to do again. Whatever changes a story tells it here.
class LayoutChanges : public qro_base::NonCopyable {
public:
    explicit LayoutChanges(WriteDocumentSession& session) : session_(session) {}

    // A stretch of text as it stands now; empty where text was taken out. What shows the story
    // follows: the place of a footnote's mark, or the shape of a text box.
    void Add(int storyId, int start, int end);
    void AddShape(const qro_drawing::Shape& shape);
    // All pages, as after a change of the page size or of a style.
    void AddEverything();
    bool IsEmpty() const { return !body_ && !everything_ && endnotes_.empty(); }
    // What has changed, when that is text of the body alone.
    std::optional<TextStretch> GetBodyText() const {
        return everything_ || !shapes_.empty() || !endnotes_.empty() ? std::nullopt : body_;
    }

    // Deletes the pages that show what has changed, then the layouts of shapes that nobody shows
    // any more, and forgets the changes. Answers the first page that is gone, -1 for none. Hold the
    // layout-tree mutex.
    int RemoveStaleLayouts();

private:
    void AddTextBox(const qro_write::Story& story);
    void AddNote(const qro_write::Story& story);
    void AddAnchor(const qro_text::Node* anchor);
    // As when somebody types.
    bool IsWithinParagraph() const;
    void ForgetNumberedTables() const;
    void ForgetNotedTables() const;
    void AddNumberedTextBoxes();
    void ForgetWidenedTables() const;
    int FindFirstStalePage() const;
    int FindPageOfBody() const;
    // The page before the one on which a changed endnote begins, as it may now begin there.
    int FindPageOfEndnotes() const;
    void ClearStaleRows() const;
    void RemoveShapeLayouts();

    WriteDocumentSession& session_;
    std::optional<TextStretch> body_;  // holds all that differs
    // Their stories. They may stand hundreds of pages behind their marks, which stay as they are.
    std::set<int> endnotes_;
    std::set<const qro_drawing::Shape*> shapes_;
    bool headersFooters_ = false;
    bool everything_ = false;
};

}  // namespace qro_write_ctrl

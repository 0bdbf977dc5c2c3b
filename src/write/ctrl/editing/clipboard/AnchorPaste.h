#pragma once

#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/model/annotations/KeptCopies.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Gives text that was pasted from a clip copies of what the clip's text refers to, with ids of
// their own. Until then its marks lead to those of the clip.
class AnchorPaste {
public:
    // The text stands in the story from `start` on.
    AnchorPaste(WriteDocumentSession& session, const ClipContents& clip, qro_write::Story& story,
                int start);

    void Paste();
    // The ids of the charts that were pasted, each behind that in the clip.
    const std::vector<std::pair<int, int>>& GetCharts() const { return charts_; }

private:
    void PasteFields();
    // An embedded object knows the shape that shows it.
    void FollowShape(qro_write::Field& field) const;
    void PasteNotes();
    // False while the text with its mark is missing.
    bool PasteNote(const qro_write::Note& note, const qro_write::Story* text);
    // Where the copy of a mark in the clip stands. Null for a text that wasn't pasted.
    std::pair<const qro_write::Story*, int> FindPastedPlace(const qro_text::Node& mark) const;
    template <typename T>
    T* FindPastedMark(const T& mark) const;
    bool KeepsCommentsOnTexts() const;
    void PasteComments();
    void PasteBookmarks();
    void PasteShapes();
    void PasteShape(qro_write::ShapeNode& node);
    void PasteTextBoxes(qro_drawing::Shape& shape);
    void LinkTextBoxes();
    // Answers the id of the copy.
    int PasteStory(const qro_write::Story& text);

    template <typename T>
    T* FindLeaf(int position) const;

    WriteDocumentSession& session_;
    qro_write::Document& document_;
    const ClipContents& clip_;
    qro_write::Story& story_;
    const int start_;
    qro_write::KeptCopies keptCopies_;
    std::map<int, int> shapeIds_;  // by those in the clip
    // By the roots of those in the clip.
    std::map<const qro_text::Node*, const qro_write::Story*> texts_;
    std::vector<std::pair<int, int>> charts_;
};

}  // namespace qro_write_ctrl

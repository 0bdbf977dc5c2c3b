#pragma once

#include <map>
#include <memory>

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_write_ctrl {

class EditScope;

// Gives text that was pasted from a clip copies of what the clip's text refers to, with ids of
// their own. Until then its marks lead to those of the clip.
class AnchorPaste {
public:
    // The text stands in the story from `start` on.
    AnchorPaste(EditScope& scope, const ClipContents& clip, qro_write::Story& story, int start);

    void Paste();

private:
    void PasteFields();
    void PasteNotes();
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

    EditScope& scope_;
    qro_write::Document& document_;
    const ClipContents& clip_;
    qro_write::Story& story_;
    const int start_;
    std::map<int, int> shapeIds_;  // by those in the clip
};

}  // namespace qro_write_ctrl

#pragma once

#include <vector>

#include "common/graphics/Rect.h"
#include "write/ctrl/story/TextStretch.h"

namespace qro_text {
class Node;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// The paragraph at the caret as it stood on the screen before a change. While it keeps its place
// and its size, only some of its lines have to be drawn again.
class ModifiedParagraph {
public:
    explicit ModifiedParagraph(WriteDocumentSession& session);

    // What a change of the body has to do with, in twips of the page flow; empty when everything
    // has to be drawn again. Hold the layout-tree mutex.
    qro_graphics::Rect FindModifiedLines(WriteDocumentSession& session,
                                         const TextStretch& change) const;

private:
    struct Line {
        int start;
        int size;
        float y;
        float height;
    };

    bool IsFound() const { return !lines_.empty(); }
    // Whether nothing but these lines shows the selection.
    bool IsSelectedWithin(size_t first, size_t last) const;

    TextStretch selected_{};
    int start_ = -1;
    int size_ = 0;
    int bodySize_ = 0;
    qro_graphics::Rect bounds_;
    std::vector<Line> lines_;
    // The innermost table at the caret, which has grips around it.
    const qro_text::Node* table_ = nullptr;
    // Of the outermost table around the paragraph: a wider column moves all others.
    std::vector<qro_graphics::Rect> cells_;
    int markFormat_ = -1;  // which a list number also has
    // Shapes, notes and comments, which may be shown elsewhere on the page.
    std::vector<int> anchored_;
    // The floating objects of its page, which move other text when they move.
    std::vector<qro_graphics::Rect> objects_;
    // The part of the document that the view shows.
    qro_graphics::Rect view_;
};

}  // namespace qro_write_ctrl

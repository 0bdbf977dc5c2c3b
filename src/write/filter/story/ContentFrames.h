#pragma once

#include <memory>
#include <vector>

#include "text/nodes/CompositeNode.h"

namespace qro_text {
class ParagraphNode;
}
namespace qro_write {
class Story;
}

namespace qro_write_filter {

// The containers of a story part that are open, innermost last. What is taken off goes into the one
// below; what is left at the end is deleted.
class ContentFrames {
public:
    enum KIND : int { NONE, STORY, SECTION, TABLE, ROW, CELL, PARAGRAPH };

    // The story's root belongs to the story.
    void PushStory(qro_write::Story& story);
    void Push(KIND kind, std::unique_ptr<qro_text::CompositeNode> node);
    // Take the innermost container off, when it is of this kind; else they answer null and nothing
    // happens, as for an end tag without its start.
    std::unique_ptr<qro_text::CompositeNode> Pop(KIND kind);
    qro_write::Story* PopStory();

    KIND GetKind() const { return frames_.empty() ? NONE : frames_.back().kind; }
    // Null when nothing is open.
    qro_text::CompositeNode* GetNode() const {
        return frames_.empty() ? nullptr : frames_.back().node;
    }
    // The container around the innermost one.
    KIND GetOuterKind() const { return frames_.size() < 2 ? NONE : frames_.end()[-2].kind; }
    // The story being read, or null.
    qro_write::Story* GetStory() const { return frames_.empty() ? nullptr : frames_.back().story; }
    // The innermost container of the kind in the current story, or null.
    qro_text::CompositeNode* Find(KIND kind) const;
    // What that container stands in; null for a story, and without one.
    qro_text::CompositeNode* FindAround(KIND kind) const;
    // How many containers of the kind are open in the current story.
    int Count(KIND kind) const;
    // How long the text of the current story is, as far as it has come.
    int GetTextLength() const;
    // The paragraph, only while it is the innermost container: else null.
    qro_text::ParagraphNode* GetParagraph() const;

    // Whether the innermost container ends with a table.
    bool EndsWithTable() const;
    // Puts an empty paragraph at the end of the innermost container, unless one stands there: no
    // text ends without a place for the caret.
    void EnsureParagraph() const;

    // Whether the innermost container is a paragraph inside an equation.
    bool GetMathMode() const { return !frames_.empty() && frames_.back().mathMode; }
    void SetMathMode(bool mathMode) {
        if (!frames_.empty())
            frames_.back().mathMode = mathMode;
    }

    // Whether the innermost container, or something in it, was deleted. It may then be left out,
    // unless something points into it.
    bool IsDeleted() const { return !frames_.empty() && frames_.back().deleted && !IsReferred(); }
    // Whether something points to a place in the innermost container.
    bool IsReferred() const { return !frames_.empty() && frames_.back().referred; }
    void SetDeleted() {
        if (!frames_.empty())
            frames_.back().deleted = true;
    }
    // Something points to a place in the open containers.
    void Refer() {
        for (Frame& frame : frames_)
            frame.referred = true;
    }

private:
    struct Frame {
        KIND kind;
        qro_text::CompositeNode* node;
        qro_write::Story* story;
        std::unique_ptr<qro_text::CompositeNode> owned;
        bool mathMode = false;
        bool deleted = false;
        bool referred = false;
    };

    std::vector<Frame> frames_;
};

}  // namespace qro_write_filter

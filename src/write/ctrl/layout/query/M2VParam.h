#pragma once

#include <vector>

#include "base/ScopedValue.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"
#include "ctrl/layout/M2VParam.h"
#include "ctrl/layout/NavigationKey.h"
#include "write/ctrl/layout/query/LayoutParamContext.h"
#include "write/ctrl/story/Range.h"

namespace qro_ctrl {
class CompositeLayout;
}
namespace qro_text_ctrl {
class TextLayout;
}

namespace qro_write_ctrl {

class PagedSession;

// Asks on which page, and where there, a position of a story appears. A query answers once; Clear
// prepares it for another.
class M2VParam : public qro_ctrl::M2VParam {
public:
    // A negative story id is the main story.
    M2VParam(PagedSession& session, int storyId, int offset, bool forward,
             qro_ctrl::NavigationKey key = qro_ctrl::NAVIGATION_NONE);
    // Asks for the lower edge of a range.
    M2VParam(PagedSession& session, const Range& range, bool recordPath);

    // In the story that is looked up.
    int GetOffset() const override { return direct ? offset : anchorOffset; }
    bool IsForward() const override { return !direct || forward; }
    int GetEffectiveStoryId() const { return direct ? storyId : anchorStoryId; }
    int GetEffectiveStoryType() const { return direct ? storyType : anchorStoryType; }
    // The story to look for in the next shape, and whether it is the one that is asked for.
    int GetNextTextBoxId() const {
        return innerAnchors_.empty() ? storyId : innerAnchors_.back().storyId;
    }
    bool IsNextTextBoxLast() const { return innerAnchors_.empty(); }

    // Compute the rectangles from the text or equation on top of the hit chain. The first answers
    // the item at the position, null for none.
    virtual const LayoutParamContext::LineBlockItem* MakeResult();
    virtual void MakeResultForMath();
    virtual void Clear();
    void ResetResult() { caretRect = dotRect = {-1, -1, -1, -1}; }
    virtual bool IsSuccess() { return caretRect.width > 0 && caretRect.height > 0; }

    // For the layouts on the way down. What they enter is recorded where the query asks for it.

    // The first child that shows the position, without those that float; null when there is none.
    qro_ctrl::AbstractLayout* FindChild(const qro_ctrl::CompositeLayout& parent);
    void Enter(qro_ctrl::AbstractLayout& child);
    // From paragraphs and tables on, the hit chain lists them, too.
    void EnterContent(qro_ctrl::AbstractLayout& child);
    // Remembers a page flow, header, footer, cell or text box as the innermost one, before it adds
    // its place to the origin.
    void RecordContainer(qro_ctrl::AbstractLayout& container);
    // Looks for the text that is asked for in a shape, and if it is there goes on in it.
    void EnterTextBox(qro_ctrl::AbstractLayout& shape);
    // Hides the dot if it lies in a part of a cell or frame that is cut off.
    void ClipDot(const qro_ctrl::AbstractLayout& container);
    // Whether a story is the other one, or its copy for one page.
    bool IsShownBy(int wantedStoryId, int shownStoryId) const;
    // Asks for the position as it stands in the story that is shown, until the answer goes.
    qro_base::ScopedValue<int> AskInShownStory(int shownStoryId);
    // The position in the story that was asked for of one in the story that is shown.
    int ToAskedStory(int shownPosition) const;

    LayoutParamContext context;
    int storyId;
    int storyType = 0;  // the node type of its root
    int shapeId = -1;   // the text box that is meant, where several show the story
    // Where the story is looked up: a text box is reached through the shape that shows it.
    int anchorStoryId = -1;
    int anchorStoryType = 0;
    int anchorOffset = 0;
    int anchorShapeId = -1;
    bool direct = true;  // the story is looked up by itself

    // The answers, in twips of the page flow; negative until found.
    qro_graphics::Rect caretRect{-1, -1, -1, -1};
    qro_graphics::Rect dotRect{-1, -1, -1, -1};  // as tall as the character
    bool reverse = false;                        // the text there runs from right to left

    qro_graphics::Point textBoxOrigin;  // of the text box that was found
    qro_ctrl::NavigationKey navigationKey = qro_ctrl::NAVIGATION_NONE;
    bool recordPath = false;

private:
    struct Caret;
    struct Anchor {
        int storyId;
        int offset;
    };

    void Init();
    bool FindAnchor(const qro_write::Story& textBox);
    void ChooseLinkedTextBox(const qro_write::Story& anchorStory);
    Caret FindCaret(const qro_text_ctrl::TextLayout& text) const;
    void SetCaret(const qro_ctrl::AbstractLayout& item, float position);
    void SetDot(const qro_text_ctrl::TextLayout& text, const Caret& caret);

    // Text boxes may stand in each other: the places on the way to the text, the next one last.
    std::vector<Anchor> innerAnchors_;
};

}  // namespace qro_write_ctrl

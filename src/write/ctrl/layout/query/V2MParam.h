#pragma once

#include <vector>

#include "base/ScopedValue.h"
#include "common/graphics/Point.h"
#include "ctrl/layout/V2MParam.h"
#include "write/ctrl/layout/query/LayoutParamContext.h"
#include "write/ctrl/story/WriteSelection.h"

namespace qro_ctrl {
class CompositeLayout;
}
namespace qro_text_ctrl {
class TextLayout;
}

namespace qro_write_ctrl {

class PageLayout;
class PagedSession;

// Asks what lies at a point of the page flow. Layouts are found by their places alone. For the
// characters of the text that is met, a query for its position says where each of them stands.
class V2MParam : public qro_ctrl::V2MParam {
public:
    V2MParam(PagedSession& session, float x, float y, float zoom)
        : qro_ctrl::V2MParam(x, y, zoom), context(session) {}

    bool IsSuccess() const { return result.GetType() != WriteSelection::NOTHING; }

    // These compute the answer from a piece of text or an equation that was met. The first answers
    // the layout of the shape that stands in the text there, null for anything else.
    qro_ctrl::AbstractLayout* MakeResult(const qro_text_ctrl::TextLayout& text);
    void MakeResultForMath(qro_ctrl::AbstractLayout& equation);
    // A caret in a story.
    void SetCaret(int storyId, int position, Range::Bias bias);
    void Clear();
    // Whether a character is passed over: the anchor of something that stands elsewhere.
    static bool IsSkipItem(const LayoutParamContext::LineBlockItem& item) {
        using Item = LayoutParamContext::LineBlockItem;
        return item.kind == Item::COMMENT || (item.kind == Item::SHAPE && !item.layout);
    }

    // For the layouts on the way down.

    // While it lives, the point and the origin are those of a layout's content.
    struct Place {
        qro_base::ScopedValue<qro_graphics::Point> point;
        qro_base::ScopedValue<qro_graphics::Point> origin;
    };
    [[nodiscard]] Place PushPlace(qro_graphics::Point offset) {
        return {qro_base::ScopedValue(point, point - offset),
                qro_base::ScopedValue(context.origin, context.origin + offset)};
    }
    [[nodiscard]] Place PushPlace(const qro_ctrl::AbstractLayout& layout) {
        return PushPlace({layout.GetX(), layout.GetY()});
    }

    enum Axis {
        ALONG_LINES,  // for what stands side by side in a line
        ACROSS_LINES  // for paragraphs, lines, and all that is stacked like them
    };
    // Asks the children from an index on, without those that float, until one has an answer. Unless
    // the hit has to be exact, the nearest comes first; a gap between two children belongs to the
    // one before it. The layout's place is the caller's to push.
    void AskChildren(const qro_ctrl::CompositeLayout& parent, Axis axis, int first = 0);
    void Enter(qro_ctrl::AbstractLayout& child);
    // Goes on in a table or frame beside the text, if the point lies in it.
    bool EnterFloatingText(qro_ctrl::AbstractLayout& layout);
    // Goes on in the text of a shape, if there is some at the point.
    bool EnterTextBox(qro_ctrl::AbstractLayout& shape);
    // Answers with the uppermost floating shape at the point, of those that lie behind the text or
    // of the others.
    void FindFloatingShape(PageLayout& page, bool headerFooter, bool behind);

    LayoutParamContext context;
    WriteSelection result;         // of type NOTHING when nothing was found
    bool contextSwitched = false;  // the answer enters or leaves a header, a footer or a text box

    // What the caller allows.
    bool allowContextSwitch = false;       // to enter headers, footers and text boxes
    bool allowHeaderFooterSwitch = false;  // to enter and leave headers and footers
    bool selectShapes = true;              // the shape at the point, not a place beside it
    bool enterTextBoxes = true;
    bool searchNotes = true;

    // How exactly the point has to lie.
    bool strictHit = true;          // inside a layout, not just nearest to it
    bool keepParagraphEnd = false;  // a point behind the paragraph's text stands behind its mark
    bool snapToNextPage = false;    // from the gap above it
    bool snapToNearest = true;      // on a page where nothing lies at the point
    bool halfCharacterRule = true;  // behind a character from its middle on, not from its end
    bool staysInLine = false;       // never behind its last character

    qro_graphics::Point textBoxOrigin;  // of the shape's text that was found, absolute

private:
    void SortByDistance(std::vector<qro_ctrl::AbstractLayout*>& layouts, Axis axis) const;
    void SetRange(WriteSelection::Type type, const Range& range);
    void SetShape(int storyId, const LayoutParamContext::LineBlockItem& item);
    void SelectShape(int storyId, int position);
};

}  // namespace qro_write_ctrl

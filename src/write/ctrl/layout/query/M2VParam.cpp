/*
 * Turns a position in a story into the rectangle of a caret on a page. For text in a shape, Init
 * first works outwards to the story where the outermost shape is anchored, and the layouts are
 * searched for that anchor. EnterTextBox then switches the search inwards, box by box, until
 * direct says that the position itself is being looked up. On the way down the context gathers the
 * hit chain, and MakeResult or MakeResultForMath measures the caret in its last layout. Offsets
 * are translated where a page shows a copy of a header or footer.
 */
#include "write/ctrl/layout/query/M2VParam.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "ctrl/layout/TextLayout.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/model/GroupShape.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/story/LinkedTextBoxes.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_ctrl::LayoutType;
using qro_drawing::Shape;
using qro_drawing_ctrl::ShapeLayout;
using qro_graphics::Point;
using qro_graphics::Rect;
using qro_text::TextDirectionValue;
using qro_text_ctrl::TextLayout;
using Item = LayoutParamContext::LineBlockItem;

namespace {

// Marks a rectangle that isn't on the page, for the caret after Clear and for a clipped dot.
constexpr Rect NOWHERE(-1, -1, -1, -1);
constexpr float CARET_SIZE = 0.1f;

// A negative id stands for no neighbour.
bool isLinked(const Shape& shape) {
    return shape.GetPreviousLinkedTextBox() >= 0 || shape.GetNextLinkedTextBox() >= 0;
}

// The text holds a node for the outermost group, not for shapes nested in it, so lookups in the
// anchor story start from here.
const Shape& getOutermost(const Shape& shape) {
    const Shape* outermost = &shape;
    while (outermost->GetParent())
        outermost = outermost->GetParent();
    return *outermost;
}

// Where the frame of a shape stands in its text, for which the line keeps room around it, too.
Point getInlineFrame(const TextLayout& text, const WriteLineBlockLayout& block,
                     const ShapeLayout& shape, float x, LayoutParamContext::DIRECTION direction) {
    // The line keeps room for the shape with its extent. The corner of that whole area is found
    // first, and the left and top extent then lead to the frame itself.
    const qro_graphics::Insets& extent = shape.GetLayoutExtent();
    const float width = extent.left + shape.GetWidth() + extent.right;
    const float height = extent.top + shape.GetHeight() + extent.bottom;
    Point corner;
    switch (direction) {
        case TextDirectionValue::TB_RL:
            // The text runs downwards here, so the distance along it becomes y.
            corner = {text.GetDescent(), x};
            break;
        case TextDirectionValue::TB_RL_V:
            corner = {(block.GetWidth() - width) / 2, x};
            break;
        case TextDirectionValue::BT_LR:
            // The text runs upwards, so x counts from the bottom, and the height is taken off to
            // get to the upper corner.
            corner = {text.GetWidth() - block.GetDescent() - width, text.GetHeight() - x - height};
            break;
        default:
            // The area stands on the baseline. With a text height of 30, a descent of 5 and an
            // area 15 high the corner is at 10, and a top extent of 2 puts the frame at 12.
            corner = {x, text.GetHeight() - text.GetDescent() - height};
    }
    return corner + Point(extent.left, extent.top);
}

}  // namespace

// Where a caret stands along its text, and the items that this was told from.
struct M2VParam::Caret {
    float position = 0;
    // Null when the line has no item for a caret to stop at; the position is then 0.
    const Item* item = nullptr;
    const Item* before = nullptr;  // whose font the next character will have
};

M2VParam::M2VParam(PagedSession& session, int storyId, int offset, bool forward,
                   qro_ctrl::NavigationKey key)
    : qro_ctrl::M2VParam(offset, forward), context(session), storyId(storyId), navigationKey(key) {
    Init();
}

// Looks up the lower end with the bias that belongs to it. Both 5 to 9 and 9 to 5 ask for 5, the
// first with the start's bias, the second with the end's. A collapsed range uses the bias of its
// end.
M2VParam::M2VParam(PagedSession& session, const Range& range, bool recordPath)
    : qro_ctrl::M2VParam(
          range.GetLow(),
          (range.start < range.end ? range.startBias : range.endBias) == Range::FORWARD),
      context(session),
      storyId(range.storyId),
      shapeId(range.shapeId),
      recordPath(recordPath) {
    Init();
}

void M2VParam::Init() {
    // A bound for boxes within boxes, so that the way outwards ends even if anchors led in a
    // circle.
    constexpr size_t MAXIMUM_NESTING = 20;
    const qro_write::Story* story = context.GetDocument().GetStory(storyId);
    // Text outside of shapes is its own anchor, and stays so when no shape is found.
    anchorStoryId = storyId;
    anchorOffset = offset;
    storyType = anchorStoryType = story ? story->GetType() : qro_text::NODE_NONE;
    if (storyType != qro_text::NODE_TEXTBOX || !FindAnchor(*story))
        return;
    // Has to come before the loop, which saves the anchor's offset: the choice of box may still
    // change it.
    ChooseLinkedTextBox(*context.GetDocument().GetStory(anchorStoryId));
    // From here on the anchor is looked up, until EnterTextBox reaches the box with the position.
    direct = false;
    while (anchorStoryType == qro_text::NODE_TEXTBOX && innerAnchors_.size() < MAXIMUM_NESTING) {
        // Keeps the inner anchor before going further out. For a box A inside a box B in the main
        // text, the list holds A's place in B's story, and the anchor ends up as B's place in the
        // main text. The last entry is the next one inwards.
        innerAnchors_.push_back({anchorStoryId, anchorOffset});
        if (!FindAnchor(*context.GetDocument().GetStory(anchorStoryId)))
            return;
    }
}

// Goes out to the story with the shape that shows the text. False when there is none.
bool M2VParam::FindAnchor(const qro_write::Story& textBox) {
    const qro_write::ShapeNode* anchor =
        static_cast<const qro_text::TextBoxNode*>(textBox.GetRootNode())->GetShapeNode();
    const qro_write::Story* story =
        anchor ? context.GetDocument().GetStory(*qro_text::NodeUtils::GetRootNode(*anchor))
               : nullptr;
    // Nothing has been changed up to here, so a failed step leaves the previous anchor intact.
    if (!story)
        return false;
    anchorStoryId = story->GetId();
    anchorStoryType = story->GetType();
    anchorOffset = qro_text::NodeUtils::GetAbsStart(*anchor);
    anchorShapeId = anchor->GetShapeId();
    return true;
}

// Text that goes on from box to box is looked up where the box stands that shows the position. At
// the edge between two of them that is the one with the caret.
void M2VParam::ChooseLinkedTextBox(const qro_write::Story& anchorStory) {
    Shape* anchor = context.GetDocument().GetDrawingGroupContainer().FindShape(anchorShapeId);
    std::vector<Shape*> linkedShapes;
    if (anchor)
        GetLinkedShapesInGroupShape(*anchor, linkedShapes);
    // Without linked boxes the anchor found before is the right one.
    if (linkedShapes.empty())
        return;
    PagedSession& session = context.GetSession();
    // A shape named by the caller goes before the one that has the focus.
    const int edited = shapeId >= 0 ? shapeId : session.GetSelection().GetFocusedTextBox();
    const Shape* chosen = nullptr;
    for (const auto& [shape, layout] : session.GetDocumentView()->GetShapeLayouts().GetAll()) {
        if (!isLinked(*shape) || layout->GetType() != LayoutType::AUTO_SHAPE)
            continue;
        auto* text = static_cast<qro_drawing_ctrl::ShapeTextBoxLayout*>(
            static_cast<const ShapeLayout*>(layout)->GetChild(0));
        if (!text || text->GetStoryId() != storyId)
            continue;
        // Both ends count. With boxes for 60 to 100 and 100 to 140, position 100 touches both, and
        // the edited box wins at once.
        const bool touches = offset >= text->GetPos() && offset <= text->GetPos() + text->GetSize();
        if (touches && shape->GetShapeId() == edited) {
            chosen = shape;
            break;
        }
        // Asks the base class's version, past any override. The loop goes on after a match, as the
        // edited box may still come.
        if (text->AbstractLayout::Contains(*this))
            chosen = shape;
    }
    if (!chosen)
        return;
    shapeId = chosen->GetShapeId();
    const Shape& outermost = getOutermost(*chosen);
    // The linked box may sit in a group, and then the place of the group is what the outer text
    // can find. Without a node for it the anchor stays as it was.
    if (const auto* node = anchorStory.FindShapeNode(outermost.GetShapeId())) {
        anchorOffset = qro_text::NodeUtils::GetAbsStart(*node);
        anchorShapeId = outermost.GetShapeId();
    }
}

void M2VParam::Clear() {
    caretRect = NOWHERE;
    context.Clear();
}

// Floating layouts are passed over even if they contain the position, so this finds a child in the
// normal flow.
AbstractLayout* M2VParam::FindChild(const qro_ctrl::CompositeLayout& parent) {
    for (int index = 0; AbstractLayout* child = parent.GetChild(index); ++index) {
        if (!LayoutUtils::IsFloatingLayout(*child) && child->Contains(*this))
            return child;
    }
    return nullptr;
}

void M2VParam::Enter(AbstractLayout& child) {
    // Added before going down, which orders the path from outside to inside.
    if (recordPath)
        context.hitPath.push_back(&child);
    child.ModelToView(*this);
}

void M2VParam::EnterContent(AbstractLayout& child) {
    // The chain is kept even when no path is recorded, because MakeResult takes its last entry as
    // the text to measure.
    context.hitChain.push_back(&child);
    Enter(child);
}

void M2VParam::RecordContainer(AbstractLayout& container) {
    if (!recordPath)
        return;
    context.container = &container;
    // Takes the origin of the moment, so it must be that of the container when this is called.
    context.containerOffset = context.origin;
}

void M2VParam::EnterTextBox(AbstractLayout& shape) {
    // Nothing to do once the position itself is being looked up, or for text that isn't in a box.
    if (direct || storyType != qro_text::NODE_TEXTBOX)
        return;
    AbstractLayout* text = LayoutUtils::FindTextBoxLayout(&shape, *this);
    if (!text)
        return;
    const LayoutParamContext::ShapeInfo* info = context.GetShapeInfo();
    // A copy, because Clear below empties the context that the pointer leads into.
    const auto shownShape = info ? std::optional(*info) : std::nullopt;
    Clear();
    // Asked before the list of anchors is changed below.
    const bool isLast = IsNextTextBoxLast();
    {
        const qro_base::ScopedValue origin(context.origin, textBoxOrigin);
        const qro_base::ScopedValue anchors(innerAnchors_);
        // These values hold while the inner box is searched. Afterwards the outer anchor is back,
        // so that a miss leaves the search able to go on with another shape.
        const qro_base::ScopedValue outerStory(anchorStoryId, GetNextTextBoxId());
        const qro_base::ScopedValue outerOffset(anchorOffset);
        if (isLast) {
            direct = true;
        } else {
            // Takes the next anchor inwards as the new goal. The scoped copy above puts the popped
            // entry back at the end of the block.
            anchorOffset = innerAnchors_.back().offset;
            innerAnchors_.pop_back();
        }
        Enter(*text);
    }
    // After a hit the result is about the inner text, so this stays set; after a miss the anchor
    // is looked up again.
    direct = IsSuccess();
    info = context.GetShapeInfo();
    // The search inside may have replaced or dropped the details of the shape around it. They are
    // put back unless they are already those of the wanted shape.
    if (isLast && shownShape && (!info || info->id != shapeId))
        context.SetShapeInfo(*shownShape);
}

// Pages can show their own copies of a header or footer, so a shown story also counts when its
// original is the wanted one.
bool M2VParam::IsShownBy(int wantedStoryId, int shownStoryId) const {
    return shownStoryId == wantedStoryId ||
           (shownStoryId >= 0 &&
            context.GetSession().GetHeaderFooterInstanceManager()->GetOriginalHeaderFooterStoryId(
                shownStoryId) == wantedStoryId);
}

qro_base::ScopedValue<int> M2VParam::AskInShownStory(int shownStoryId) {
    // A reference, so that the value in use is replaced: the position itself, or the anchor while
    // the search is still outside the box.
    int& asked = direct ? offset : anchorOffset;
    const qro_write::Story* wanted = context.GetDocument().GetStory(GetEffectiveStoryId());
    const qro_write::Story* shown = context.GetDocument().GetStory(shownStoryId);
    const bool isCopy = wanted && shown && wanted != shown;
    // The caller has to keep what is returned. The translated offset is in force as long as that
    // object lives, and the old one returns with its end.
    return {asked, isCopy ? translateInstanceOffset(*wanted, *shown, asked) : asked};
}

// The opposite way to AskInShownStory: from the story of the innermost layout that was hit back to
// the one asked for.
int M2VParam::ToAskedStory(int shownPosition) const {
    const qro_write::Document& document = context.GetDocument();
    const qro_write::Story* asked = document.GetStory(storyId);
    const qro_write::Story* shown = context.hitChain.empty()
                                        ? nullptr
                                        : document.GetStory(*qro_text::NodeUtils::GetRootNode(
                                              *context.hitChain.back()->GetNode()));
    const bool isCopy = asked && shown && asked != shown;
    return isCopy ? translateInstanceOffset(*shown, *asked, shownPosition) : shownPosition;
}

const Item* M2VParam::MakeResult() {
    const auto& text = static_cast<const TextLayout&>(*context.hitChain.back());
    reverse = text.IsReverse();
    // Has to come before FindCaret, which reads these items.
    context.MakeLineBlockItems();
    const Caret caret = FindCaret(text);
    SetCaret(text, caret.position);
    SetDot(text, caret);
    // The caret is set by now, at the start of the text, but there is no item to answer.
    if (!caret.item)
        return nullptr;
    context.itemWidth = caret.item->width;
    if (caret.item->kind == Item::SHAPE && caret.item->layout) {
        const auto& shape = static_cast<const ShapeLayout&>(*caret.item->layout);
        // The frame is relative to its text, and the origin makes it absolute.
        const Point frame = context.origin + getInlineFrame(text, context.GetLineBlock(), shape,
                                                            caret.item->x, context.GetTextFlow());
        const qro_graphics::Insets& drawn = shape.GetRenderingExtent();
        context.SetShapeInfo(shape.GetShape(),
                             {frame.x, frame.y, shape.GetWidth(), shape.GetHeight()},
                             drawn.left + shape.GetWidth() + drawn.right,
                             drawn.top + shape.GetHeight() + drawn.bottom, caret.item->objectId,
                             qro_write::ShapePositionValue::INLINE);
    }
    return caret.item;
}

M2VParam::Caret M2VParam::FindCaret(const TextLayout& text) const {
    const std::vector<Item>& items = context.GetLineBlockItems();
    // In text of this kind a caret can't stand within a cluster, so items that don't start one are
    // passed over.
    const auto isStop = [&text](const Item& item) { return !text.IsCS() || item.clusterStart; };
    const int position = GetOffset();
    if (position < text.GetPos() + text.GetSize()) {
        const Item* before = nullptr;
        for (const Item& item : items) {
            // Takes the first item at or after the position, so hidden characters lead to the next
            // shown one. With items at 4, 5 and 8, position 6 gives the one at 8, and the font
            // comes from the one at 5. The first item has none before it and serves for both.
            if (isStop(item) && item.pos >= position)
                return {item.x, &item, before ? before : &item};
            before = &item;
        }
    }
    // Behind the text, or before something at its end that isn't shown.
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        if (!isStop(*item) || (item->kind == Item::SHAPE && !item->layout))
            continue;
        const qro_text::ParagraphNode& paragraph = text.GetParagraphNode();
        const int end =
            qro_text::NodeUtils::GetAbsStart(paragraph) + static_cast<int>(paragraph.GetSize());
        // At the paragraph's end the last item is taken as its mark, so the font comes from the
        // item before. In a reversed walk that is item + 1.
        const bool behindMark = position == end && item + 1 != items.rend();
        return {item->x + item->width, &*item, behindMark ? &*(item + 1) : &*item};
    }
    return {};
}

// At a place along an item of a line, as wide as the line is high.
void M2VParam::SetCaret(const AbstractLayout& item, float position) {
    const Point& origin = context.origin;
    switch (context.GetTextFlow()) {
        case TextDirectionValue::BT_LR:
            // The text runs upwards: in an item 200 high, position 30 is 170 below the top.
            caretRect = {origin.x, origin.y + item.GetHeight() - position, item.GetWidth(),
                         CARET_SIZE};
            break;
        case TextDirectionValue::TB_RL:
        case TextDirectionValue::TB_RL_V:
            caretRect = {origin.x, origin.y + position, item.GetWidth(), CARET_SIZE};
            break;
        default:
            caretRect = {origin.x + position, origin.y, CARET_SIZE, item.GetHeight()};
    }
    // The dot starts as the same rectangle, but loses its thickness along the text.
    dotRect = caretRect;
    (TextDirectionValue::IsVertical(context.GetTextFlow()) ? dotRect.height : dotRect.width) = 0;
}

// Fits the caret into its line, and the dot to the font of the character before it.
void M2VParam::SetDot(const TextLayout& text, const Caret& caret) {
    // In upright text the dot stays as SetCaret made it.
    if (TextDirectionValue::IsVertical(context.GetTextFlow()))
        return;
    // Lines of an exact height may be lower than their text.
    const LayoutParamContext::Extent& line = context.line;
    if (text.GetHeight() > line.height) {
        caretRect.y = dotRect.y = line.origin.y;
        caretRect.height = line.height;
    }
    const Item* font = caret.before;
    // Some lines are too low to show a caret, above all those that only end a section.
    constexpr float LEAST_HEIGHT = 20;
    const float fontHeight = font ? font->ascent + font->descent + font->leading : 0;
    // Here both rectangles take the height of the font, and the fitting below is skipped, since it
    // would squeeze the dot back to the height of the line.
    if (caretRect.height < LEAST_HEIGHT && fontHeight > caretRect.height) {
        caretRect.height = dotRect.height = fontHeight;
        return;
    }
    if (font && !font->layout) {
        constexpr float SUPERSCRIPT_SHIFT = 0.8f;  // of the ascent
        constexpr float SUBSCRIPT_SHIFT = 0.2f;
        const float baseline = text.GetHeight() - text.GetDescent();
        float height = font->ascent + font->descent + font->leading;
        // The dot begins at the top of the font instead of the line. With a text height of 30, a
        // descent of 6 and an ascent of 16 the baseline is at 24 and the dot starts at 8. A font
        // taller than the line starts at its top.
        float y = context.origin.y + std::max(baseline - font->ascent, 0.0f);
        if (height > line.height) {
            y = line.origin.y;
            height = line.height;
        }
        if (font->verticalAlignment == qro_text::RunFormat::SUPERSCRIPT)
            y -= SUPERSCRIPT_SHIFT * font->ascent;
        else if (font->verticalAlignment == qro_text::RunFormat::SUBSCRIPT)
            y += SUBSCRIPT_SHIFT * font->ascent;
        // Cuts off what would reach below the text: a dot from 20 to 35 in a text that ends at 30
        // becomes 10 high. The shift for a raised or lowered position comes after this, so it
        // doesn't change the height.
        height -= std::max(y + height - (context.origin.y + text.GetHeight()), 0.0f);
        dotRect.y = y - font->verticalPosition;
        dotRect.height = height;
    }
}

// An equation has two places for the caret here, its start and its end. A position inside it gets
// the start.
void M2VParam::MakeResultForMath() {
    const AbstractLayout& equation = *context.hitChain.back();
    reverse = static_cast<const qro_text_ctrl::LineBlockItemLayout&>(equation).IsReverse();
    const bool isBehind = GetOffset() == equation.GetPos() + equation.GetSize();
    const FlowAxis axis(context.GetTextFlow());
    // The length is cut to a whole number, so an end at 45.7 puts the caret at 45.
    SetCaret(equation, isBehind ? std::trunc(axis.GetLength(equation)) : 0);
}

void M2VParam::ClipDot(const AbstractLayout& container) {
    const Point& origin = context.origin;
    // Shared edges count as touching, because a dot has no thickness and may stand exactly on the
    // container's border.
    const bool touches =
        dotRect.x <= origin.x + container.GetWidth() && origin.x <= dotRect.x + dotRect.width &&
        dotRect.y <= origin.y + container.GetHeight() && origin.y <= dotRect.y + dotRect.height;
    if (!touches)
        dotRect = NOWHERE;
}

}  // namespace qro_write_ctrl

#include "write/ctrl/layout/query/V2MParam.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "ctrl/layout/TextLayout.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/model/Shape.h"
#include "text/TextUtils.h"
#include "text/nodes/LineBreakNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphBreakNode.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/floating/ShapeLayoutScanInfo.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_graphics::Point;
using qro_text::NodeUtils;
using qro_text::TextDirectionValue;
using qro_text_ctrl::TextLayout;
using Item = LayoutParamContext::LineBlockItem;

namespace {

const qro_write::Story* findStory(const LayoutParamContext& context, const AbstractLayout& layout) {
    const qro_text::Node* node = layout.GetNode();
    return node ? context.GetDocument().GetStory(*NodeUtils::GetRootNode(*node)) : nullptr;
}

// Asks for the characters of the text at a position, in the shape that shows it on the page.
void askForText(M2VParam& query, const LayoutParamContext& context) {
    if (PageFlowLayout* pages = context.GetSession().GetDocumentView()->GetPageFlowLayout())
        pages->ModelToView(query, context.pageIndex, true);
}

// Whether a line ends with the character: nothing stands behind it there.
bool endsLine(const Item& item, const TextLayout& text) {
    const qro_text::ParagraphNode& paragraph = text.GetParagraphNode();
    const int end = NodeUtils::GetAbsStart(paragraph) + static_cast<int>(paragraph.GetSize());
    return item.character == qro_text::LineBreakNode::GetLineBreakCharacter() ||
           item.character == qro_text::ParagraphBreakNode::GetParagraphBreakCharacter() ||
           item.pos + qro_text_ctrl::TextUtils::GetCharSize(item.character) >= end;
}

int getLeafType(const qro_write::Story& story, int position) {
    const qro_text::Node* leaf =
        position >= 0 ? story.GetRootNode()->GetChildNode(position, qro_text::NODE_NONE) : nullptr;
    return leaf ? leaf->GetNodeType() : qro_text::NODE_NONE;
}

// Whether the mark at a position is shown at the end of a line, while text that is typed before it
// would stand below: behind a page break, or when it only ends a section.
bool hangsBehindLine(const qro_write::Story& story, int position) {
    const int before = getLeafType(story, position - 1);
    if (getLeafType(story, position) == qro_text::NODE_SECTION_BREAK)
        return before == qro_text::NODE_PARAGRAPH_BREAK;
    return before == qro_text::NODE_PAGE_BREAK;
}

LayoutParamContext::Extent findLine(const LayoutParamContext& context, int storyId, int position) {
    M2VParam query(context.GetSession(), storyId, position, true);
    askForText(query, context);
    return query.context.line;
}

// Where text is typed that goes on with the line of a position. The keys still lead behind it.
int findTypingPlace(const LayoutParamContext& context, const qro_write::Story& story,
                    int position) {
    while (hangsBehindLine(story, position)) {
        const LayoutParamContext::Extent line = findLine(context, story.GetId(), position - 1);
        const Point distance = findLine(context, story.GetId(), position).origin - line.origin;
        const bool isSameLine =
            std::abs(distance.x) < line.width && std::abs(distance.y) < line.height;
        if (!isSameLine)
            break;
        --position;
    }
    return position;
}

float getPlaceInText(const TextLayout& text, const Point& point,
                     TextDirectionValue::DIRECTION direction) {
    if (direction == TextDirectionValue::BT_LR)
        return text.GetHeight() - point.y;
    return TextDirectionValue::IsVertical(direction) ? point.y : point.x;
}

}  // namespace

void V2MParam::Clear() {
    result.ClearSelectionArea();
    result.ClearAllRanges();
    result.SetType(WriteSelection::NOTHING);
    context.Clear();
}

void V2MParam::SetRange(WriteSelection::Type type, const Range& range) {
    result.ClearSelectionArea();
    result.ClearAllRanges();
    result.SetType(type);
    result.SetFocusedTextBox(context.inTextBox ? context.textBoxShapeId : -1);
    auto* added = new Range(range);
    added->textDirection = context.GetTextFlow();
    result.AddRange(added, true);
}

void V2MParam::SetCaret(int storyId, int position, Range::Bias bias) {
    SetRange(WriteSelection::TEXT, {storyId, position, position, bias, bias, -1, -1});
}

AbstractLayout* V2MParam::MakeResult(const TextLayout& text) {
    const qro_write::Story* story = findStory(context, text);
    if (!story)
        return nullptr;
    const int start = text.GetPos();
    const Range place(story->GetId(), start, start, Range::FORWARD, Range::FORWARD,
                      context.textBoxShapeId, -1);
    M2VParam query(context.GetSession(), place, false);
    askForText(query, context);

    // Places grow along the text, also where that runs from right to left.
    const float sign = text.IsReverse() ? -1 : 1;
    const float wanted = sign * getPlaceInText(text, point, context.GetTextFlow());
    const Item* item = nullptr;
    const Item* next = nullptr;
    for (const Item& candidate : query.context.GetLineBlockItems()) {
        if (IsSkipItem(candidate) || (text.IsCS() && !candidate.clusterStart))
            continue;
        if (item && wanted < sign * candidate.x) {
            next = &candidate;
            break;
        }
        item = &candidate;
    }
    if (!item) {
        SetCaret(story->GetId(), start, Range::FORWARD);
        return nullptr;
    }
    if (selectShapes && item->layout) {
        SetShape(story->GetId(), *item);
        return item->layout;
    }

    const float width = sign * (next ? next->x - item->x : item->width);
    const bool isBehind = wanted >= sign * item->x + width * (halfCharacterRule ? 0.5f : 1.0f);
    if (isBehind && !next &&
        (endsLine(*item, text) ? keepParagraphEnd : !(staysInLine && text.IsLastLogicalLayout()))) {
        SetCaret(story->GetId(), start + text.GetSize(), Range::BACKWARD);
        return nullptr;
    }
    const int position = isBehind && next ? next->pos : item->pos;
    SetCaret(
        story->GetId(),
        staysInLine || keepParagraphEnd ? position : findTypingPlace(context, *story, position),
        Range::FORWARD);
    return nullptr;
}

// An equation is a single place in the text.
void V2MParam::MakeResultForMath(AbstractLayout& equation) {
    const qro_write::Story* story = findStory(context, equation);
    if (story && (!strictHit || equation.Contains(*this)))
        SetCaret(story->GetId(), equation.GetPos(), Range::FORWARD);
}

// A shape that stands in the text.
void V2MParam::SetShape(int storyId, const Item& item) {
    const int id =
        static_cast<const qro_drawing_ctrl::ShapeLayout*>(item.layout)->GetShape().GetShapeId();
    const Range anchor(storyId, item.pos, item.pos, Range::FORWARD, Range::FORWARD, id, -1);
    M2VParam query(context.GetSession(), anchor, false);
    askForText(query, context);
    if (const LayoutParamContext::ShapeInfo* info = query.context.GetShapeInfo()) {
        context.SetShapeInfo(*info);
        SelectShape(storyId, item.pos);
    }
}

// The one that the context knows.
void V2MParam::SelectShape(int storyId, int position) {
    const LayoutParamContext::ShapeInfo& info = *context.GetShapeInfo();
    const Range range(storyId, position, position + 1, Range::FORWARD, Range::FORWARD, info.id,
                      info.containerId);
    SetRange(WriteSelection::SHAPES, range);
    result.GetSelectedShapes().push_back(std::make_unique<Range>(range));
}

void V2MParam::AskChildren(const qro_ctrl::CompositeLayout& parent, Axis axis, int first) {
    std::vector<AbstractLayout*> children;
    for (int index = first; AbstractLayout* child = parent.GetChild(index); ++index) {
        if (!LayoutUtils::IsFloatingLayout(*child))
            children.push_back(child);
    }
    if (!strictHit)
        SortByDistance(children, axis);
    // Text may stand outside of its column, and some children show none.
    for (AbstractLayout* child : children) {
        Enter(*child);
        if (IsSuccess())
            return;
    }
}

void V2MParam::SortByDistance(std::vector<AbstractLayout*>& layouts, Axis axis) const {
    const auto direction = context.GetTextFlow();
    const bool byX = TextDirectionValue::IsVertical(direction) == (axis == ACROSS_LINES);
    const bool mirrored = axis == ACROSS_LINES && IsRightToLeftStack(direction);
    // What begins behind the point comes last.
    const auto getDistance = [](float start, float wanted) {
        return std::pair(start > wanted, std::abs(start - wanted));
    };
    const auto getRank = [&](const AbstractLayout* layout) {
        const auto x = mirrored ? getDistance(-layout->GetX() - layout->GetWidth(), -point.x)
                                : getDistance(layout->GetX(), point.x);
        const auto y = getDistance(layout->GetY(), point.y);
        // A paragraph whose mark is hidden shares its line with the next one.
        return byX ? std::pair(x, y) : std::pair(y, x);
    };
    std::stable_sort(
        layouts.begin(), layouts.end(),
        [&](const AbstractLayout* a, const AbstractLayout* b) { return getRank(a) < getRank(b); });
}

void V2MParam::Enter(AbstractLayout& child) {
    const size_t depth = context.hitChain.size();
    context.hitChain.push_back(&child);
    if (child.GetType() == qro_ctrl::LayoutType::WRITE_MATH)
        MakeResultForMath(child);
    else
        child.ViewToModel(*this);
    if (!IsSuccess())
        context.hitChain.resize(std::min(depth, context.hitChain.size()));
}

bool V2MParam::EnterFloatingText(AbstractLayout& layout) {
    if (!layout.Contains(*this))
        return false;
    const qro_base::ScopedValue strict(strictHit, false);
    Enter(layout);
    return IsSuccess();
}

bool V2MParam::EnterTextBox(AbstractLayout& shape) {
    AbstractLayout* text = LayoutUtils::FindTextBoxLayout(&shape, *this);
    if (!text)
        return false;
    const LayoutParamContext::ShapeInfo* known = context.GetShapeInfo();
    const auto info = known ? std::optional(*known) : std::nullopt;
    Clear();
    {
        const Place place = PushPlace(textBoxOrigin - context.origin);
        const qro_base::ScopedValue strict(strictHit, false);
        const qro_base::ScopedValue inTextBox(context.inTextBox, true);
        Enter(*text);
    }
    if (info && !context.GetShapeInfo())
        context.SetShapeInfo(*info);
    contextSwitched |= IsSuccess() && !IsInTextBox(context.GetSession());
    return IsSuccess();
}

void V2MParam::FindFloatingShape(PageLayout& page, bool headerFooter, bool behind) {
    if (!selectShapes && !enterTextBoxes)
        return;
    const FloatingShapeLayoutRef* uppermost = nullptr;
    for (const auto& reference : page.GetShapeLayoutScanInfo(context.GetSession())
                                     .GetFloatingShapes(headerFooter, behind)) {
        FloatingShapeLayout& shape = reference->GetFloatingShapeLayout();
        const Place place = PushPlace(*reference);
        const bool isHit = !shape.IsHidden() && shape.Contains(*this);
        if (isHit &&
            (!uppermost || shape.GetZIndex() > uppermost->GetFloatingShapeLayout().GetZIndex()))
            uppermost = reference.get();
    }
    if (!uppermost)
        return;
    FloatingShapeLayout& shape = uppermost->GetFloatingShapeLayout();
    const Place place = PushPlace(*uppermost);
    shape.InformShape(context);
    const bool mayEnter = enterTextBoxes || allowContextSwitch || IsInTextBox(context.GetSession());
    if (mayEnter && EnterTextBox(shape))
        return;
    const qro_write::Story* story = selectShapes ? findStory(context, shape) : nullptr;
    if (story)
        SelectShape(story->GetId(), shape.GetPos());
    else
        context.Clear();
}

}  // namespace qro_write_ctrl

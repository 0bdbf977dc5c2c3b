#include "write/ctrl/navigation/CaretMove.h"

#include <algorithm>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/CaretWalker.h"
#include "write/ctrl/layout/query/LineMove.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/FieldSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/navigation/WordSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using namespace qro_ctrl;
using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;

namespace {

bool isRightToLeft(qro_write::Document& document, const Node& paragraph) {
    std::vector<const Node*> path;
    for (const Node* node = &paragraph; node; node = node->GetParent())
        path.push_back(node);
    qro_write_filter::WriteFormatResolveHandler resolver(document);
    std::for_each(path.rbegin(), path.rend(),
                  [&resolver](const Node* node) { resolver.PushNode(node); });
    return resolver.GetParagraphResolver().IsBidi();
}

// Whether the lines at the end of a range stand upright.
bool isUpright(WriteDocumentSession& session, const Range& range) {
    NavigationParam query(session, range, NAVIGATION_NONE, false);
    const int page = std::max(session.GetSelection().GetAdjacentPageIndex(), 0);
    return qro_text::TextDirectionValue::IsVertical(
        LineMove(query, *session.GetDocumentView()->GetPageFlowLayout(), page).GetDirection());
}

// The key that does the same in a paragraph that runs from left to right. There, upright text runs
// the other way up or down.
NavigationKey getLogicalKey(WriteDocumentSession& session, const CaretMove::Keys& keys) {
    if (keys.key < NAVIGATION_UP || keys.key > NAVIGATION_RIGHT)
        return keys.key;
    const Range& focus = *session.GetSelection().GetFocusRange();
    const CompositeNode& root = *session.GetDocument()->GetStory(focus.storyId)->GetRootNode();
    const int last = std::max(static_cast<int>(root.GetSize()) - 1, 0);
    const Node* paragraph = GetParagraphNode(root, std::min(focus.start, last));
    if (!paragraph || !isRightToLeft(*session.GetDocument(), *paragraph))
        return keys.key;
    const bool turnsUpAndDown = !keys.byWord && isUpright(session, focus);
    const bool isUpOrDown = keys.key == NAVIGATION_UP || keys.key == NAVIGATION_DOWN;
    // Opposite keys are two apart.
    return turnsUpAndDown == isUpOrDown ? static_cast<NavigationKey>((keys.key + 2) % 4) : keys.key;
}

CaretMove::Keys getLogicalKeys(WriteDocumentSession& session, CaretMove::Keys keys) {
    keys.key = getLogicalKey(session, keys);
    return keys;
}

int getEnd(const Node& node) {
    return NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize());
}

// A break at the end of a line stands behind the caret: text typed there belongs to the line.
bool isBreak(const Node* leaf) {
    const int type = leaf ? leaf->GetNodeType() : qro_text::NODE_NONE;
    return type == qro_text::NODE_LINE_BREAK || type == qro_text::NODE_PARAGRAPH_BREAK ||
           type == qro_text::NODE_COLUMN_BREAK || type == qro_text::NODE_SECTION_BREAK ||
           type == qro_text::NODE_PAGE_BREAK;
}

}  // namespace

CaretMove::CaretMove(WriteDocumentSession& session, const Keys& keys, float viewTop)
    : session_(session),
      keys_(getLogicalKeys(session, keys)),
      viewTop_(viewTop),
      focus_(*session.GetSelection().GetFocusRange()),
      type_(session.GetSelection().GetType()),
      story_(*session.GetDocument()->GetStory(focus_.storyId)),
      pages_(*session.GetDocumentView()->GetPageFlowLayout()) {}

int CaretMove::GetSize() const {
    return static_cast<int>(story_.GetRootNode()->GetSize());
}

std::optional<Range> CaretMove::Find() {
    Target target;
    switch (keys_.key) {
        case NAVIGATION_UP:
        case NAVIGATION_LEFT:
        case NAVIGATION_DOWN:
        case NAVIGATION_RIGHT:
            target = keys_.byWord ? FindByWord() : FindByCharacter();
            break;
        case NAVIGATION_LINE_START:
        case NAVIGATION_LINE_END:
            target = keys_.byWord ? FindStoryEdge() : FindLineEdge();
            break;
        case NAVIGATION_PAGE_UP:
        case NAVIGATION_PAGE_DOWN:
            target = keys_.byWord ? FindPageStart() : FindInView();
            break;
        default:
            break;
    }
    return target ? Confirm(*target) : std::nullopt;
}

Range CaretMove::MoveTo(int position) const {
    return MoveTo(focus_.storyId, position);
}

Range CaretMove::MoveTo(int storyId, int position) const {
    if (!keys_.extend || storyId != focus_.storyId)
        return {storyId, position, position, Range::FORWARD, Range::FORWARD, -1, -1};
    return {storyId,
            focus_.start,
            position,
            position < focus_.start ? Range::BACKWARD : Range::FORWARD,
            position > focus_.start ? Range::BACKWARD : Range::FORWARD,
            -1,
            -1};
}

std::optional<Range> CaretMove::Confirm(Range range) const {
    const qro_write::Document& document = *session_.GetDocument();
    if (!keys_.extend) {
        keepCaretInStory(document, range);
        LeaveFieldResult(range);
        return range;
    }
    const CompositeNode& root = *story_.GetRootNode();
    if (!range.IsEmpty() && findCell(root, range.GetLow()) != findCell(root, range.GetHigh() - 1))
        return std::nullopt;
    if (!coversFields_)
        FieldSelection(*session_.GetDocument(), story_).Adjust(focus_, range);
    keepCaretInStory(document, range);
    return range;
}

void CaretMove::LeaveFieldResult(Range& range) const {
    Range outside = range;
    adjustCaretFieldAfter(session_.GetDocument()->GetStory(range.storyId)->GetFieldManager(),
                          outside);
    if (range.endBias == Range::BACKWARD && !(outside == range)) {
        const auto before = FindCaret(range);
        const auto after = FindCaret(outside);
        if (before && after && after->y >= before->y + before->height)
            return;
    }
    range = outside;
}

std::optional<Range> CaretMove::FindByCharacter() {
    const bool alongText = keys_.key == NAVIGATION_LEFT || keys_.key == NAVIGATION_RIGHT;
    const bool collapses = !keys_.extend && type_ == WriteSelection::TEXT && !focus_.IsEmpty();
    if (collapses && alongText)
        return MoveTo(keys_.key == NAVIGATION_LEFT ? focus_.GetLow() : focus_.GetHigh());
    Range from = focus_;
    if (keys_.extend && alongText &&
        FieldSelection(*session_.GetDocument(), story_).Extend(keys_.key, from)) {
        coversFields_ = true;
        return from;
    }
    NavigationParam query(session_, from, keys_.key, keys_.extend);
    pages_.GetNextPosition(query, std::max(session_.GetSelection().GetAdjacentPageIndex(), 0));
    if (query.IsSuccess())
        return query.resultRange;
    return collapses ? Target(MoveTo(focus_.end)) : std::nullopt;
}

std::optional<Range> CaretMove::FindByWord() {
    const int edge = FindWordEdge(focus_.end);
    if (edge < 0)
        return std::nullopt;
    if (keys_.extend)
        return MoveTo(edge);
    // Hidden text and merged cells hold no caret: what is typed there would never be seen.
    const Target shown = FindShown(std::min(edge, GetSize() - 1), true);
    if (edge > focus_.end || (shown && shown->end < focus_.end))
        return shown;
    const Target before = FindShown(edge, false);
    const int start = before ? FindWordEdge(before->end + 1) : -1;
    return start < 0 ? std::nullopt : FindShown(start, true);
}

std::optional<Range> CaretMove::FindShown(int position, bool forward) const {
    CaretWalker walker(session_, story_,
                       std::max(session_.GetSelection().GetAdjacentPageIndex(), 0));
    if (!(forward ? walker.MoveToStart(position) : walker.MoveBackward(position)))
        return std::nullopt;
    NavigationParam answer(session_, focus_, keys_.key, false);
    walker.Answer(answer);
    return answer.resultRange;
}

int CaretMove::FindWordEdge(int from) const {
    qro_write::Document& document = *session_.GetDocument();
    const CompositeNode& root = *story_.GetRootNode();
    const bool forward = keys_.key == NAVIGATION_RIGHT || keys_.key == NAVIGATION_DOWN;
    int position = from - 1;
    if (forward)
        position = std::max(confirmVisiblePosition(document, story_.GetId(), from), from);
    if (position < 0 || position >= GetSize())
        return -1;
    // The end of a row holds no text.
    const Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
    if (!forward && position > 0 && leaf && leaf->GetNodeType() == qro_text::NODE_ROW_BREAK)
        --position;

    if (keys_.key == NAVIGATION_UP || keys_.key == NAVIGATION_DOWN) {
        const Node* paragraph = GetParagraphNode(root, position);
        if (!paragraph)
            return -1;
        return forward ? getEnd(*paragraph) : NodeUtils::GetAbsStart(*paragraph);
    }
    const Target word = findWord(
        document, {focus_.storyId, position, position, Range::FORWARD, Range::FORWARD, -1, -1});
    if (!word)
        return -1;
    // The mark at the end of a cell is no word.
    return forward ? std::max(word->GetHigh(), position + 1) : word->GetLow();
}

std::optional<Range> CaretMove::FindLineEdge() {
    const bool toStart = keys_.key == NAVIGATION_LINE_START;
    const CompositeNode& root = *story_.GetRootNode();
    if (type_ == WriteSelection::TABLE) {
        // Its last cell ends before the end of its row.
        return toStart ? FindShown(focus_.GetLow(), true) : FindShown(focus_.GetHigh() - 1, false);
    }
    if (type_ == WriteSelection::CELLS) {
        const WriteSelection::Ranges& cells = *session_.GetSelection().GetRanges(focus_.storyId);
        const Node* first = findCell(root, **cells.begin());
        const Node* last = first;
        for (const auto& range : cells) {
            const Node* cell = findCell(root, *range);
            if (cell && first && cell->GetParent() == first->GetParent())
                last = cell;
        }
        if (!first)
            return std::nullopt;
        return toStart ? FindShown(NodeUtils::GetAbsStart(*first), true)
                       : FindShown(getEnd(*last), false);
    }

    M2VParam query(session_, focus_.storyId, focus_.end, focus_.endBias == Range::FORWARD,
                   keys_.key);
    pages_.ModelToView(query, std::max(session_.GetSelection().GetAdjacentPageIndex(), 0), true);
    if (!query.IsSuccess() || query.context.hitChain.empty())
        return std::nullopt;
    const int start = query.ToAskedStory(query.context.line.start);
    if (toStart)
        return MoveTo(start);
    const int end = query.ToAskedStory(query.context.line.start + query.context.line.length);
    if (keys_.extend)
        return MoveTo(end);
    // The mark behind a page break is shown in the line, too.
    int lineEnd = end;
    while (lineEnd > start && isBreak(root.GetChildNode(lineEnd - 1, qro_text::NODE_NONE)))
        --lineEnd;
    if (lineEnd < end)
        return MoveTo(lineEnd);
    return Range(focus_.storyId, end, end, Range::BACKWARD, Range::BACKWARD, -1, -1);
}

std::optional<Range> CaretMove::FindStoryEdge() const {
    const bool toStart = keys_.key == NAVIGATION_LINE_START;
    if (keys_.extend)
        return MoveTo(toStart ? 0 : GetSize());
    // What is typed into hidden text would never be seen.
    const int edge = toStart ? 0 : GetSize() - 1;
    const Target shown = FindShown(edge, true);
    const Target before = shown ? shown : FindShown(edge, false);
    return before ? before : MoveTo(edge);
}

std::optional<Range> CaretMove::FindPageStart() {
    if (keys_.extend)
        return std::nullopt;
    const int last = pages_.GetChildCount() - 1;
    const int current = std::clamp(session_.GetSelection().GetAdjacentPageIndex(), 0, last);
    const int step = keys_.key == NAVIGATION_PAGE_UP ? -1 : 1;
    const Range body(session_.GetDocument()->GetMainStory()->GetId(), 0, 0, Range::FORWARD,
                     Range::FORWARD, -1, -1);
    // From the first or last page, the way leads to its own start.
    for (int page = std::clamp(current + step, 0, last); page >= 0 && page <= last; page += step) {
        NavigationParam query(session_, body, NAVIGATION_PAGE_UP, false);
        pages_.GetBeginPosition(query, page);
        if (query.IsSuccess())
            return query.resultRange;
    }
    return std::nullopt;
}

std::optional<Range> CaretMove::FindInView() {
    constexpr float STEP = 100;
    const WriteDocumentView& view = *session_.GetDocumentView();
    const WriteSelection& selection = session_.GetSelection();
    const int page = view.GetFirstVisiblePageIndex();
    const Range& origin =
        selection.GetNavigationOrigin() ? *selection.GetNavigationOrigin() : focus_;
    M2VParam place(session_, origin.storyId, origin.end, origin.endBias == Range::FORWARD);
    pages_.ModelToView(place, std::max(selection.GetNavigationOriginPageIndex(), 0), true);
    const PageLayout* shown = pages_.GetPage(page);
    const float x = place.IsSuccess() ? place.caretRect.x : shown ? shown->GetX() : 0;

    // The space behind a paragraph and a line that is cut off belong to text above the edge.
    const auto shownTop = static_cast<float>(view.GetTwipY());
    // A header or a note doesn't go on behind the last page.
    const bool isBody = story_.GetType() == qro_text::NODE_BODY;
    const float top = isBody ? viewTop_ : shownTop;
    const float viewBottom = top + toPageFlow(view, 0, view.GetHeight()).y - shownTop;
    // Where the view shows only the blank rest of a page, the next line below is taken.
    const bool seeksBelow = isBody && keys_.key == NAVIGATION_PAGE_DOWN;
    const float bottom = seeksBelow ? std::max(viewBottom, pages_.GetHeight()) : viewBottom;
    Target first;
    for (float y = top + STEP; y < bottom; y += STEP) {
        const Target found = FindAt(x, y, page);
        if (!found)
            continue;
        const std::optional<qro_graphics::Rect> caret = FindCaret(*found);
        if (!caret || caret->y >= top)
            return found;
        first = first ? first : found;
        y = std::max(y, caret->y + caret->height);
    }
    const int mainId = session_.GetDocument()->GetMainStory()->GetId();
    if (keys_.key == NAVIGATION_PAGE_UP)
        return first || top > 0 ? first : MoveTo(mainId, 0);
    if (bottom < pages_.GetHeight())
        return first;
    const qro_write::Story& body = *session_.GetDocument()->GetMainStory();
    const auto size = static_cast<int>(body.GetRootNode()->GetSize());
    return MoveTo(mainId, keys_.extend ? size : size - 1);
}

std::optional<Range> CaretMove::FindAt(float x, float y, int page) const {
    V2MParam query(session_, x, y, session_.GetDocumentView()->GetZoom());
    // What stands beside the text at that place doesn't stop the caret on its way through it.
    query.selectShapes = query.enterTextBoxes = false;
    query.searchNotes = story_.GetType() != qro_text::NODE_BODY;
    pages_.ViewToModel(query, page);
    adjustHeaderFooterInstanceToOriginalStoryId(session_, query.result);
    const Range* found = query.result.GetFocusRange();
    return found ? Target(MoveTo(found->storyId, found->end)) : std::nullopt;
}

std::optional<qro_graphics::Rect> CaretMove::FindCaret(const Range& range) const {
    M2VParam query(session_, range.storyId, range.end, range.endBias == Range::FORWARD);
    pages_.ModelToView(query, std::max(session_.GetDocumentView()->GetFirstVisiblePageIndex(), 0),
                       true);
    return query.IsSuccess() ? std::optional(query.caretRect) : std::nullopt;
}

}  // namespace qro_write_ctrl

/*
 * Turns the point under a finger into a new selection within the story where the drag began. Begin
 * stores a mark in the selection, and each move looks up what lies at the point. A handle on a
 * caret just moves it; otherwise tables are asked first, and what they don't settle is selected as
 * text. Text ranges get their last corrections for biases, fields and cell marks in Select. The
 * fixed end and the focus range are copies taken when the drag object is made, so they stay as
 * they are while the selection is replaced.
 */
#include "write/ctrl/navigation/SelectionDrag.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::NodeUtils;
using qro_write::CellNode;
using qro_write::TableNode;

namespace {

int getStart(const qro_text::Node& node) {
    return NodeUtils::GetAbsStart(node);
}

// The position behind the node's last character: a node of size 5 at 10 ends at 15.
int getEnd(const qro_text::Node& node) {
    return NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize());
}

// The outermost table around a position.
const TableNode* findTable(const CompositeNode& root, int position) {
    return static_cast<const TableNode*>(
        GetNode(root, qro_text::NODE_TABLE, std::max(position, 0), true));
}

// Whether only the mark of the last paragraph is missing.
bool lacksParagraphMark(const CompositeNode& root, const Range& range) {
    const qro_text::ParagraphNode* first = GetParagraphNode(root, range.GetLow());
    const qro_text::ParagraphNode* last = GetParagraphNode(root, range.GetHigh() - 1);
    if (!first || !last || range.GetHigh() != getEnd(*last) - 1)
        return false;
    // In a paragraph from 10 to 20 the mark is at 19, so 10 to 19 lacks only the mark, but 12 to
    // 19 is just a part of the text. A range that began in an earlier paragraph always qualifies
    // here.
    return first != last || range.GetLow() == getStart(*first);
}

}  // namespace

// Members are set in the order of their declaration: selection_ has to come before focus_, and
// focus_ before root_ and fixedEnd_, which read it.
SelectionDrag::SelectionDrag(WriteDocumentSession& session, Grip grip)
    : session_(session),
      selection_(session.GetSelection()),
      grip_(grip),
      focus_(*selection_.GetFocusRange()),
      root_(*session.GetDocument()->GetStory(focus_.storyId)->GetRootNode()),
      fixedEnd_(focus_.start) {
    const WriteSelection::Ranges* ranges = selection_.GetRanges(focus_.storyId);
    // A handle leaves the opposite outer edge of all ranges in the story in place. With ranges 5
    // to 9 and 20 to 24, the start handle keeps 24 and the end handle keeps 5. A drag over text
    // keeps the start of the focus range, even if that is its higher edge.
    if (grip == Grip::START_HANDLE)
        fixedEnd_ = ranges ? (*ranges->rbegin())->GetHigh() : focus_.GetHigh();
    else if (grip == Grip::END_HANDLE)
        fixedEnd_ = ranges ? (*ranges->begin())->GetLow() : focus_.GetLow();
}

void SelectionDrag::Begin() {
    const bool fromLast = grip_ == Grip::START_HANDLE;
    const WriteSelection::Ranges* ranges = selection_.GetRanges(focus_.storyId);
    // Picks the same outer range as the constructor, so that mark and fixed end agree.
    const Range& edge = !ranges ? focus_ : fromLast ? **ranges->rbegin() : **ranges->begin();
    if (selection_.GetType() == WriteSelection::CELLS) {
        selection_.SetMarkRange(edge);
        return;
    }
    // Finds which edge of the range is the one that stays, as a range may run backward. For 5 to 9
    // and the start handle this is the end, at 9; for 9 to 5 it is the start.
    const bool isStart = fromLast == (edge.start > edge.end);
    const Range::Bias bias = isStart ? edge.startBias : edge.endBias;
    int position = fromLast ? edge.GetHigh() : edge.GetLow();
    // A backward bias ties the position to the character before it. Position 9 becomes 8, so the
    // cell is looked up at the last selected character, not at what follows.
    if (bias == Range::BACKWARD)
        position = std::max(position - 1, 0);
    const CellNode* cell = findCell(root_, position);
    // Goes outward from a nested cell until one holds the whole focus range. If none does, the
    // mark is a plain position, and the drag counts as begun outside of tables.
    while (cell && (focus_.GetLow() < getStart(*cell) || focus_.GetHigh() > getEnd(*cell))) {
        cell = static_cast<const CellNode*>(
            NodeUtils::GetParentMatchedType(qro_text::NODE_CELL, cell->GetParent()));
    }
    selection_.SetMarkRange(
        cell ? getCellRange(focus_.storyId, *cell)
             : Range(focus_.storyId, position, position, Range::FORWARD, Range::FORWARD, -1, -1));
}

bool SelectionDrag::MoveTo(qro_graphics::Point point, bool isLast) {
    std::optional<Range> hit = FindHit(point);
    if (!hit || hit->storyId != focus_.storyId)
        return false;
    if (grip_ != Grip::TEXT && isCaret(selection_))
        return MoveCaret(*hit);
    // While this stays false, the tables have left the decision to SelectText.
    bool isDone = false;
    const bool hasChanged = SelectInTables(*hit, isLast, isDone);
    return isDone ? hasChanged : SelectText(hit->start);
}

std::optional<Range> SelectionDrag::FindHit(qro_graphics::Point point) const {
    PageFlowLayout& pages = *session_.GetDocumentView()->GetPageFlowLayout();
    const bool isInTextBox = root_.GetNodeType() == qro_text::NODE_TEXTBOX;
    V2MParam query(session_, point.x, point.y, 0);
    query.allowHeaderFooterSwitch = isInTextBox;
    // A handle that moves a caret looks for text only, not for shapes.
    query.selectShapes = grip_ == Grip::TEXT || !isCaret(selection_);
    query.snapToNextPage = true;
    if (selection_.GetType() == WriteSelection::TEXT) {
        const Range fixedEnd(focus_.storyId, focus_.start, focus_.start, focus_.startBias,
                             focus_.startBias, focus_.shapeId, focus_.containerIndex);
        // The place of the focus range's start has to be worked out first, since the lookup for a
        // selection is made against it.
        M2VParam place(session_, fixedEnd, true);
        pages.ModelToView(place, std::max(selection_.GetAdjacentPageIndex(), 0), true);
        pages.ViewToModelForSelection(query, place);
    } else {
        pages.ViewToModel(query, session_.GetDocumentView()->GetFirstVisiblePageIndex());
    }
    if (query.IsSuccess() && query.result.GetFocusRange()) {
        // Has to come before the change to the original story's id, as the copy's own text counts
        // here.
        if (grip_ != Grip::TEXT && isCaret(selection_))
            LeaveField(query.result);
        adjustHeaderFooterInstanceToOriginalStoryId(session_, query.result);
        return *query.result.GetFocusRange();
    }
    // A handle above the first page stands at the start of the text.
    const bool isAbove = grip_ != Grip::TEXT && point.y < pages.GetHeight() &&
                         selection_.GetAdjacentPageIndex() <= 0 &&
                         root_.GetNodeType() == qro_text::NODE_BODY;
    // Only a handle in the body may fall back to position 0, and only near the first page. A point
    // below all pages doesn't qualify, or it would throw the selection back to the start.
    if (!isAbove)
        return std::nullopt;
    return Range(focus_.storyId, 0, 0, Range::FORWARD, Range::FORWARD, -1, -1);
}

// A copy of a header may have a longer number than the original, so this is asked of the copy.
void SelectionDrag::LeaveField(WriteSelection& hit) const {
    Range caret = *hit.GetFocusRange();
    const qro_write::Story* story = session_.GetDocument()->GetStory(caret.storyId);
    if (!story || !isCaret(hit))
        return;
    leaveField(*story, caret);
    hit.SetFocusEdges(caret.start, caret.end);
}

bool SelectionDrag::MoveCaret(const Range& hit) {
    if (hit.start == focus_.start)
        return false;
    Range caret = hit;
    // The hit may be a range or a shape, so it is reduced to its start and loses its shape. This
    // comes before keepCaretInStory, which passes over ranges that aren't empty.
    caret.end = caret.start;
    caret.endBias = caret.startBias;
    caret.shapeId = caret.containerIndex = -1;
    keepCaretInStory(*session_.GetDocument(), caret);
    selectRange(selection_, caret);
    return true;
}

// Answers whether anything was selected, if `isDone`. Otherwise text is to be selected up to the
// hit.
bool SelectionDrag::SelectInTables(Range& hit, bool isLast, bool& isDone) {
    const bool isCells = selection_.GetType() == WriteSelection::CELLS;
    if (!isCells && selection_.GetType() != WriteSelection::TEXT)
        return false;
    CellNode* markCell = findCell(root_, selection_.GetMarkRange());
    // A hit at 30 with a backward bias belongs to the character at 29, and so to the cell that
    // ends at 30.
    const int dot = std::max(hit.end - (hit.endBias == Range::BACKWARD ? 1 : 0), 0);
    CellNode* dotCell = findCell(root_, dot);
    if (!markCell) {
        const TableNode* table = findTable(root_, hit.start);
        if (!table)
            return false;
        // A hit exactly at the table's start is still in front of it and can be reached as text.
        // Further in, the table is taken as a whole.
        if (getStart(*table) != hit.start) {
            isDone = true;
            return SelectToTable(*table);
        }
        // Released at the start of the table that ends where the drag began.
        const int mark = selection_.GetMarkRange().GetLow();
        // With a table from 40 to 60 and the mark at 60, letting go at 40 selects the table
        // itself. Before the finger is lifted, the same hit still selects text.
        isDone = isLast && dotCell && getEnd(*table) == mark && mark > hit.end;
        if (isDone) {
            selectRange(
                selection_,
                {focus_.storyId, getStart(*table), mark, Range::FORWARD, Range::BACKWARD, -1, -1},
                WriteSelection::TABLE);
        }
        return isDone;
    }

    // The drag began in a cell, so from here on nothing is left to the caller.
    isDone = true;
    if (!dotCell)
        return false;
    const bool isSameTable =
        markCell->GetParent()->GetParent() == dotCell->GetParent()->GetParent();
    if (!isSameTable) {
        // Out of a nested table nothing changes. One inside of the cell counts as its text.
        if (NodeUtils::GetDepth(dotCell) <= NodeUtils::GetDepth(markCell))
            return false;
        const CompositeNode* table = markCell->GetParent()->GetParent();
        // Climbs from the nested cell to the one that lies in the mark's own table. If it gets to
        // the top without one, the tables are unrelated and nothing changes.
        while (dotCell && dotCell->GetParent()->GetParent() != table) {
            dotCell = static_cast<CellNode*>(
                NodeUtils::GetParentMatchedType(qro_text::NODE_CELL, dotCell->GetParent()));
        }
        if (!dotCell)
            return false;
    }
    if (isCells)
        return SelectCells(session_, *markCell, *dotCell);

    const int start = getStart(*markCell);
    const int last = getEnd(*markCell) - 1;
    // Keeps text in its cell and in front of the cell's mark: for a cell from 10 to 20, a hit at
    // 25 becomes 19 and one at 5 becomes 10.
    hit.start = std::clamp(hit.start, start, last);
    // The position is counted from the cell here, not from the story.
    const auto* nested = static_cast<const TableNode*>(
        GetNode(*markCell, qro_text::NODE_TABLE, hit.start - start, true));
    if (nested && getStart(*nested) != hit.start)
        return SelectToTable(*nested);
    return SelectText(hit.start);
}

bool SelectionDrag::SelectToTable(const TableNode& table) {
    // Takes the table's far edge, seen from the fixed end. For a table from 10 to 20, a fixed end
    // at 5 gives 5 to 20, and one at 30 gives 30 back to 10.
    const bool isBehind = getEnd(table) > fixedEnd_;
    Select({focus_.storyId, fixedEnd_, isBehind ? getEnd(table) : getStart(table), Range::FORWARD,
            Range::FORWARD, -1, -1});
    return true;
}

bool SelectionDrag::SelectText(int position) {
    // A handle can't shrink the selection to a caret, whereas a drag over text can.
    if (selection_.GetType() == WriteSelection::CELLS ||
        (grip_ != Grip::TEXT && position == fixedEnd_))
        return false;
    // The biases matter only if the range is empty; Select sets them anew otherwise. In a
    // paragraph from 10 to 20, going back from 19 to 10 makes the start 20, which takes in the
    // mark.
    Range range(focus_.storyId, fixedEnd_, position, focus_.startBias, focus_.startBias, -1, -1);
    // Going back over whole paragraphs takes the last mark, too.
    if (position < fixedEnd_ && lacksParagraphMark(root_, range))
        ++range.start;
    Select(range);
    return true;
}

void SelectionDrag::Select(Range range) {
    if (!range.IsEmpty()) {
        const TableNode* table = findTable(root_, range.GetHigh() - 1);
        const bool endsWithTable = table && getEnd(*table) == range.GetHigh();
        const bool isForward = range.start < range.end;
        // Both edges lean into the range, the lower one forward and the higher one backward. Only
        // a range that ends with a table has both forward.
        range.startBias = endsWithTable || isForward ? Range::FORWARD : Range::BACKWARD;
        range.endBias = endsWithTable || !isForward ? Range::FORWARD : Range::BACKWARD;
    }
    CheckField(range, *session_.GetDocument());
    // The mark at the end of a cell belongs to the cell: text leaves it, or takes the whole cell.
    const CellNode* cell = range.IsEmpty() ? nullptr : findCell(root_, range.GetHigh() - 1);
    // For a cell from 10 to 20 and a range from 15 to 20, a drag over text selects 10 to 20, while
    // a handle gives 15 to 19. The references let this work in both directions.
    if (cell && getEnd(*cell) == range.GetHigh() && getStart(*cell) <= range.GetLow()) {
        int& low = range.start < range.end ? range.start : range.end;
        int& high = range.start < range.end ? range.end : range.start;
        if (grip_ == Grip::TEXT)
            low = getStart(*cell);
        else
            --high;
    }
    selectRange(selection_, range);
}

}  // namespace qro_write_ctrl

/*
 * Handles arrow keys while a table or cells are selected. Without extending, the key and the
 * selected cells give a target position, which a walker over the layout turns into a caret that
 * replaces the selection. When extending, the mark cell stays: a caret set at the edge of the dot
 * cell is moved by one key step, and the cell where it lands becomes the new dot. Both ways, a
 * neighbouring cell that continues a merge is replaced by the one where the merge starts.
 */
#include "write/ctrl/navigation/CellNavigation.h"

#include <algorithm>
#include <optional>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/CaretWalker.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using namespace qro_ctrl;
using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;
using qro_write::CellNode;

namespace {

// This is the position behind the node, so the last one inside it is `getEnd(node) - 1`.
int getEnd(const Node& node) {
    return NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize());
}

Range makeCaret(int storyId, int position) {
    return {storyId, position, position, Range::FORWARD, Range::FORWARD, -1, -1};
}

// Merges that start nowhere are cells like any other.
CellNode& getMergeStart(CellNode& cell, const qro_write::Document& document) {
    CellNode* start = GetRestartCellNode(cell, document);
    return start ? *start : cell;
}

// The next cell below that doesn't go on with the one above it.
const CellNode* findLowerCell(const CellNode& cell, const qro_write::Document& document) {
    CellNode* lower = GetLowerCellNode(cell, document, true);
    // Passes over cells whose merge starts higher up. Below a cell merged over rows 1 to 3 this
    // arrives at row 4, or at null when the table ends first.
    while (lower && &getMergeStart(*lower, document) != lower)
        lower = GetLowerCellNode(*lower, document, true);
    return lower;
}

// Where a caret goes that leaves selected cells: to the first place from the position on that shows
// it, or to the last one before.
struct Exit {
    int position;
    bool isBefore = false;
};

// The cells are in the order of the text.
std::optional<Exit> findExit(const WriteSelection::Ranges& cells, const CompositeNode& root,
                             const qro_write::Document& document, NavigationKey key) {
    // The set must not be empty, since its first and last ranges are dereferenced at once. If
    // either has no cell there is no exit, and the selection stays as it is.
    CellNode* first = findCell(root, **cells.begin());
    CellNode* last = findCell(root, **cells.rbegin());
    if (!first || !last)
        return std::nullopt;
    const auto findInRow = [&root](const auto& range, const CellNode& inRow) {
        CellNode* cell = findCell(root, *range);
        return cell && cell->GetParent() == inRow.GetParent() ? cell : nullptr;
    };
    const CompositeNode& table = *first->GetParent()->GetParent();
    const int firstStart = NodeUtils::GetAbsStart(*first);
    switch (key) {
        case NAVIGATION_UP: {
            if (CellNode* upper = GetUpperCellNode(*first, document, true))
                return Exit{NodeUtils::GetAbsStart(getMergeStart(*upper, document))};
            const int tableStart = NodeUtils::GetAbsStart(table);
            // With no cell above, the caret goes to the last place before the table. For a table
            // that starts at 0 or 1 it goes to the start of the first selected cell instead.
            return tableStart < 2 ? Exit{firstStart} : Exit{tableStart, true};
        }
        case NAVIGATION_DOWN: {
            // The way down begins at the leftmost selected cell of the last selected row. The
            // search can't come up empty, because the last range lies in that row itself.
            const auto range = std::ranges::find_if(
                cells, [&](const auto& candidate) { return findInRow(candidate, *last); });
            const CellNode* lower = findLowerCell(*findInRow(*range, *last), document);
            // Under the last row there is no lower cell, and the caret goes behind the table.
            return Exit{lower ? NodeUtils::GetAbsStart(*lower) : getEnd(table)};
        }
        case NAVIGATION_RIGHT: {
            CellNode* cell = first;
            // Later matches replace earlier ones, which leaves the rightmost selected cell of the
            // first row. With cells 1 and 2 of four selected, the caret goes to cell 3.
            for (const auto& range : cells) {
                if (CellNode* next = findInRow(range, *first))
                    cell = next;
            }
            const CompositeNode& row = *cell->GetParent();
            Node* next = row.GetChildNode(row.GetIndexOfChild(cell) + 1);
            // What follows the last cell of a row isn't a cell. The caret then goes to the start
            // of that last cell.
            if (next && next->GetNodeType() == qro_text::NODE_CELL)
                cell = &getMergeStart(static_cast<CellNode&>(*next), document);
            return Exit{NodeUtils::GetAbsStart(*cell)};
        }
        default:
            return Exit{firstStart};
    }
}

Exit findExit(const Range& table, NavigationKey key) {
    // Nothing precedes a table at position 0, so UP then looks for the first place from its start
    // on.
    if (key == NAVIGATION_UP)
        return {table.GetLow(), table.GetLow() > 0};
    return {key == NAVIGATION_LEFT ? table.GetLow() : table.GetHigh()};
}

void leaveCells(WriteDocumentSession& session, const qro_write::Story& story, const Exit& place) {
    WriteSelection& selection = session.GetSelection();
    const int last = static_cast<int>(story.GetRootNode()->GetSize()) - 1;
    // A table may end the story, and the place behind it would then be outside. In a story of 120
    // positions, 120 becomes 119.
    Range caret = makeCaret(story.GetId(), std::min(place.position, last));
    NavigationParam answer(session, caret, NAVIGATION_NONE, false);
    CaretWalker walker(session, story, std::max(selection.GetAdjacentPageIndex(), 0));
    // Walking backward uses the position as given, walking forward the capped one. If the walker
    // finds no place, the caret made above is selected as it stands.
    if (place.isBefore ? walker.MoveBackward(place.position) : walker.MoveToStart(caret.start)) {
        walker.Answer(answer);
        caret = answer.resultRange;
    }
    selectRange(selection, caret);
}

// The edges of a selection of cells, or of a whole table.
struct Edges {
    CellNode* mark = nullptr;
    CellNode* dot = nullptr;
};

Edges findEdges(const WriteSelection& selection, const CompositeNode& root) {
    const Range& focus = *selection.GetFocusRange();
    // Selected cells carry their own mark and dot. For a whole table these are taken to be the
    // first cell of the first row and the last cell of the last row, as if it had been selected
    // from top to bottom.
    if (selection.GetType() != WriteSelection::TABLE)
        return {findCell(root, selection.GetMarkRange()), findCell(root, selection.GetDotRange())};
    const auto* table =
        static_cast<const CompositeNode*>(GetNode(qro_text::NODE_TABLE, focus, root));
    if (!table)
        return {};
    const auto getCell = [](const Node& row, int fromEnd) {
        const auto& cells = static_cast<const CompositeNode&>(row);
        // A row of three cells has four children with its closing mark, so 4 - 2 = 2 is the index
        // of the last cell. Zero asks for the first one.
        Node* cell = cells.GetChildNode(fromEnd > 0 ? cells.GetChildCount() - fromEnd : 0);
        return cell && cell->GetNodeType() == qro_text::NODE_CELL ? static_cast<CellNode*>(cell)
                                                                  : nullptr;
    };
    // What closes a row is no cell.
    constexpr int LAST_CELL = 2;
    return {getCell(*table->GetChildNode(0), 0),
            getCell(*table->GetChildNode(table->GetChildCount() - 1), LAST_CELL)};
}

void extendCells(WriteDocumentSession& session, const CompositeNode& root, NavigationKey key) {
    WriteSelection& selection = session.GetSelection();
    const Edges edges = findEdges(selection, root);
    if (!edges.mark || !edges.dot)
        return;
    const CompositeNode& row = *edges.dot->GetParent();
    const int index = row.GetIndexOfChild(edges.dot);
    const Node* next = row.GetChildNode(index + 1);
    const bool isLast = !next || next->GetNodeType() != qro_text::NODE_CELL;
    // At either end of a row there is no further cell to the side, so the step goes to the row
    // above or below.
    if (key == NAVIGATION_LEFT && index == 0)
        key = NAVIGATION_UP;
    else if (key == NAVIGATION_RIGHT && isLast)
        key = NAVIGATION_DOWN;

    // This has to follow the change of key above. Starting at the cell's first position for UP and
    // LEFT, and at its last one otherwise, lets a single step lead out of the cell instead of
    // through its text.
    const bool fromStart = key == NAVIGATION_UP || key == NAVIGATION_LEFT;
    const Range caret =
        makeCaret(selection.GetFocusRange()->storyId,
                  fromStart ? NodeUtils::GetAbsStart(*edges.dot) : getEnd(*edges.dot) - 1);
    selection.SetNavigationOrigin(caret);
    selection.SetNavigationOriginPageIndex(selection.GetAdjacentPageIndex());
    NavigationParam query(session, caret, key, false);
    session.GetDocumentView()->GetPageFlowLayout()->GetNextPosition(
        query, std::max(selection.GetAdjacentPageIndex(), 0));
    // Without an answer in the same story the selection stays unchanged.
    if (!query.IsSuccess() || query.resultRange.storyId != caret.storyId)
        return;
    // The cell may begin with a table of its own.
    const Node* table = edges.mark->GetParent()->GetParent();
    CellNode* cell = findCell(root, query.resultRange.GetLow());
    // Climbs from a nested cell to the one that belongs to the mark's table. Outside of that table
    // the climb ends at null, and nothing is selected.
    while (cell && cell->GetParent()->GetParent() != table) {
        cell = static_cast<CellNode*>(
            NodeUtils::GetParentMatchedType(qro_text::NODE_CELL, cell->GetParent()));
    }
    if (cell)
        SelectCells(session, *edges.mark, getMergeStart(*cell, *session.GetDocument()));
}

}  // namespace

bool navigateCells(WriteDocumentSession& session, NavigationKey key, bool extend) {
    WriteSelection& selection = session.GetSelection();
    const bool isTable = selection.GetType() == WriteSelection::TABLE;
    // Relies on the four arrow keys being numbered in a row, from UP to RIGHT.
    if ((!isTable && selection.GetType() != WriteSelection::CELLS) || key < NAVIGATION_UP ||
        key > NAVIGATION_RIGHT)
        return false;
    const Range focus = *selection.GetFocusRange();
    const qro_write::Story& story = *session.GetDocument()->GetStory(focus.storyId);
    const CompositeNode& root = *story.GetRootNode();
    if (extend) {
        extendCells(session, root, key);
        // The key counts as handled even when the selection couldn't be extended.
        return true;
    }
    const std::optional<Exit> place =
        isTable ? findExit(focus, key)
                : findExit(*selection.GetRanges(focus.storyId), root, *session.GetDocument(), key);
    if (place)
        leaveCells(session, story, *place);
    return true;
}

}  // namespace qro_write_ctrl

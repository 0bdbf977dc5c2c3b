#include "write/ctrl/navigation/CellNavigation.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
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

// The place for a caret beside the selected cells, which are in the order of the text.
int findPlaceBeside(const WriteSelection::Ranges& cells, const CompositeNode& root,
                    const qro_write::Document& document, NavigationKey key) {
    CellNode* first = findCell(root, (*cells.begin())->GetLow());
    CellNode* last = findCell(root, (*cells.rbegin())->GetLow());
    if (!first || !last)
        return -1;
    const auto findFirstInRow = [&](const CellNode& inRow) {
        const auto cell = std::ranges::find_if(cells, [&](const auto& range) {
            return findCell(root, range->GetLow())->GetParent() == inRow.GetParent();
        });
        return findCell(root, (*cell)->GetLow());
    };
    const CompositeNode& table = *first->GetParent()->GetParent();
    const int firstStart = NodeUtils::GetAbsStart(*first);
    switch (key) {
        case NAVIGATION_UP: {
            if (const CellNode* upper = GetUpperCellNode(*first, document, true))
                return NodeUtils::GetAbsStart(*upper);
            const int tableStart = NodeUtils::GetAbsStart(table);
            return tableStart < 2 ? firstStart : tableStart - 1;
        }
        case NAVIGATION_DOWN: {
            const CellNode* lower = GetLowerCellNode(*findFirstInRow(*last), document, true);
            return lower ? NodeUtils::GetAbsStart(*lower) : getEnd(table);
        }
        case NAVIGATION_RIGHT: {
            CellNode* cell = first;
            for (const auto& range : cells) {
                CellNode* next = findCell(root, range->GetLow());
                if (next && next->GetParent() == first->GetParent())
                    cell = next;
            }
            const CompositeNode& row = *cell->GetParent();
            Node* next = row.GetChildNode(row.GetIndexOfChild(cell) + 1);
            if (next && next->GetNodeType() == qro_text::NODE_CELL)
                cell = &getMergeStart(static_cast<CellNode&>(*next), document);
            return NodeUtils::GetAbsStart(*cell);
        }
        default:
            return firstStart;
    }
}

// The edges of a selection of cells, or of a whole table.
struct Edges {
    CellNode* mark = nullptr;
    CellNode* dot = nullptr;
};

Edges findEdges(const WriteSelection& selection, const CompositeNode& root) {
    const Range& focus = *selection.GetFocusRange();
    if (selection.GetType() == WriteSelection::TABLE) {
        return {findCell(root, focus.GetLow()),
                findCell(root, std::max(focus.GetHigh() - 2, focus.GetLow()))};
    }
    return {findCell(root, selection.GetMarkRange().GetLow()),
            findCell(root, selection.GetDotRange().GetLow())};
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
    if (key == NAVIGATION_LEFT && index == 0)
        key = NAVIGATION_UP;
    else if (key == NAVIGATION_RIGHT && isLast)
        key = NAVIGATION_DOWN;

    const bool fromStart = key == NAVIGATION_UP || key == NAVIGATION_LEFT;
    const Range caret =
        makeCaret(selection.GetFocusRange()->storyId,
                  fromStart ? NodeUtils::GetAbsStart(*edges.dot) : getEnd(*edges.dot) - 1);
    selection.SetNavigationOrigin(caret);
    selection.SetNavigationOriginPageIndex(selection.GetAdjacentPageIndex());
    NavigationParam query(session, caret, key, false);
    session.GetDocumentView()->GetPageFlowLayout()->GetNextPosition(
        query, std::max(selection.GetAdjacentPageIndex(), 0));
    if (!query.IsSuccess() || query.resultRange.storyId != caret.storyId)
        return;
    if (CellNode* cell = findCell(root, query.resultRange.GetLow()))
        SelectCells(session, *edges.mark, getMergeStart(*cell, *session.GetDocument()));
}

}  // namespace

bool navigateCells(WriteDocumentSession& session, NavigationKey key, bool extend) {
    WriteSelection& selection = session.GetSelection();
    const bool isTable = selection.GetType() == WriteSelection::TABLE;
    if ((!isTable && selection.GetType() != WriteSelection::CELLS) || key < NAVIGATION_UP ||
        key > NAVIGATION_RIGHT)
        return false;
    const Range focus = *selection.GetFocusRange();
    const CompositeNode& root = *session.GetDocument()->GetStory(focus.storyId)->GetRootNode();
    if (extend) {
        extendCells(session, root, key);
        return true;
    }

    int position = -1;
    if (!isTable) {
        position =
            findPlaceBeside(*selection.GetRanges(focus.storyId), root, *session.GetDocument(), key);
    } else if (key == NAVIGATION_UP) {
        position = std::max(focus.GetLow() - 1, 0);
    } else {
        position = key == NAVIGATION_LEFT ? focus.GetLow() : focus.GetHigh();
    }
    if (position >= 0) {
        const int last = static_cast<int>(root.GetSize()) - 1;
        selectRange(selection, makeCaret(focus.storyId, std::min(position, last)));
    }
    return true;
}

}  // namespace qro_write_ctrl

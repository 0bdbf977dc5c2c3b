/*
 * Works out which grid columns the cells of a table cover, and from that how cells of different
 * rows line up. FindGridPlaces turns a row into places with a start, an end behind the last column
 * and a vertical merge. visitColumn walks the rows up or down and hands the place at a column to a
 * callback; the counts of merged cells, the neighbours and the start of a merge are built on it.
 * The places are worked out anew in every call, so no result has to be refreshed after an edit.
 * The last functions find tables in a story and judge what stands next to them.
 */
#include "write/ctrl/story/TableGrid.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/story/GridPlaces.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::CellFormat;
using qro_write::CellNode;
using qro_write::Document;
using qro_write::RowNode;
using qro_write::TableNode;

namespace {

// The values are added to a row's index to get to the next row.
enum Direction : int { UP = -1, DOWN = 1 };

const RowNode& getRow(const CellNode& cell) {
    return static_cast<const RowNode&>(*cell.GetParent());
}

std::vector<GridPlace> getPlaces(const RowNode& row, const Document& document) {
    return FindGridPlaces(document.GetFormatManager(), row, false);
}

GridPlace getPlace(const CellNode& cell, const Document& document) {
    const std::vector<GridPlace> places = getPlaces(getRow(cell), document);
    // The cell must be among the places of its own row, as the search result is used directly.
    return *std::find_if(places.begin(), places.end(),
                         [&cell](const GridPlace& place) { return place.cell == &cell; });
}

// Asks the rows above or below a cell, from the nearest on, for the cell at its first column. Where
// a row leaves that free at its start, this is the first one; behind the last one it is null.
// `visit` answers whether to go on.
template <typename Visit>
void visitColumn(const CellNode& cell, const Document& document, Direction direction, Visit visit) {
    // Rows are matched by grid column, since a child index shifts as soon as a cell spans several
    // columns. For column 2 and a row with the places 0 to 1 and 1 to 4, ends excluded, the second
    // is taken: 2 is not below 1, but it is below 4.
    const int column = getPlace(cell, document).start;
    const qro_text::CompositeNode& row = getRow(cell);
    const qro_text::CompositeNode* table = row.GetParent();
    // Without a table nothing is visited, so a count stays at 1 and a neighbour stays null.
    if (!table)
        return;
    // The walk stops when GetChildNode gives null, and so relies on that for -1 and for the index
    // behind the last row.
    for (int index = table->GetIndexOfChild(&row) + direction;
         const qro_text::Node* other = table->GetChildNode(index); index += direction) {
        const std::vector<GridPlace> places =
            getPlaces(static_cast<const RowNode&>(*other), document);
        const auto found =
            std::find_if(places.begin(), places.end(),
                         [column](const GridPlace& place) { return column < place.end; });
        // A row that ends before the column is reported as an empty place, not passed over, so
        // that each callback can decide whether such a row ends its search.
        if (!visit(found != places.end() ? *found : GridPlace{}, column))
            return;
    }
}

int countMerged(const CellNode& cell, const Document& document, Direction direction) {
    int count = 1;
    visitColumn(cell, document, direction, [&count](const GridPlace& place, int) {
        const bool isContinued = place.cell && place.vMerge == CellFormat::MERGE_CONTINUE;
        // Adds 1 for a continued cell and 0 for whatever ends the walk. A cell with two continued
        // ones right below it gives 3.
        count += isContinued;
        return isContinued;
    });
    return count;
}

CellNode* findNeighbour(const CellNode& cell, const Document& document, Direction direction,
                        bool acceptContinue) {
    CellNode* neighbour = nullptr;
    visitColumn(cell, document, direction, [&](const GridPlace& place, int column) {
        // The place may also lie to the right of the column. For column 0 and a row whose first
        // cell starts at 1, nothing stands there, and the walk goes on to the next row.
        const bool isThere = place.cell && place.start <= column;
        if (isThere && (acceptContinue || place.vMerge != CellFormat::MERGE_CONTINUE))
            neighbour = place.cell;
        return !neighbour;
    });
    return neighbour;
}

TableNode* asTable(qro_text::Node* node) {
    return static_cast<TableNode*>(node);
}

}  // namespace

int GetVmerge(const qro_text::Node& cell, const qro_common::Storage<CellFormat>& formats) {
    // Only the format index of a cell may be looked up among the cell formats, and a negative one
    // can't be. Both cases count as unmerged.
    return cell.GetNodeType() == qro_text::NODE_CELL && cell.GetFormatIndex() >= 0
               ? formats.Get(cell.GetFormatIndex())->GetVMerge()
               : CellFormat::MERGE_NONE;
}

bool CheckContinueCell(const qro_text::Node& cell, const qro_common::Storage<CellFormat>& formats) {
    return GetVmerge(cell, formats) == CellFormat::MERGE_CONTINUE;
}

int GetGridIndex(const CellNode& cell, const Document& document) {
    return getPlace(cell, document).start;
}

std::pair<int, int> GetGridIndexRangeOfCell(const CellNode& cell, const Document& document) {
    const GridPlace place = getPlace(cell, document);
    return {place.start, place.end};
}

int GetCellIndex(const RowNode& row, int column, bool pastEnd, const Document& document) {
    const std::vector<GridPlace> places = getPlaces(row, document);
    // A column that the row leaves free at its start gives the first cell: with a first place from
    // 2 to 3, column 0 does so because 3 is above 0.
    const auto found = std::find_if(places.begin(), places.end(), [column](const GridPlace& place) {
        return place.end > column;
    });
    if (found != places.end())
        return row.GetIndexOfChild(found->cell);
    return row.GetChildCount() - (pastEnd ? 0 : 1);
}

std::vector<CellNode*> GetCellsBetweenRange(const RowNode& row, int firstColumn, int endColumn,
                                            const Document& document) {
    std::vector<CellNode*> cells;
    for (const GridPlace& place : getPlaces(row, document)) {
        // Ends are excluded on both sides. For the columns 3 to 5, a cell from 2 to 4 is taken,
        // while one from 1 to 3 only touches them and is not.
        if (place.end > firstColumn && place.start < endColumn)
            cells.push_back(place.cell);
    }
    return cells;
}

int CountVmergeBelow(const CellNode& cell, const Document& document) {
    return countMerged(cell, document, DOWN);
}

int CountVmergeAbove(const CellNode& cell, const Document& document) {
    return countMerged(cell, document, UP);
}

CellNode* GetRestartCellNode(CellNode& cell, const Document& document) {
    if (!CheckContinueCell(cell, document.GetFormatManager().GetCellFormats()))
        return &cell;
    CellNode* start = nullptr;
    // Climbs over continued cells up to the first that is not one. The result stays null when the
    // rows run out first, or when one ends before the column.
    visitColumn(cell, document, UP, [&start](const GridPlace& place, int) {
        if (place.vMerge != CellFormat::MERGE_CONTINUE)
            start = place.cell;
        return place.cell && !start;
    });
    return start;
}

CellNode* GetUpperCellNode(const CellNode& cell, const Document& document, bool acceptContinue) {
    return findNeighbour(cell, document, UP, acceptContinue);
}

CellNode* GetLowerCellNode(const CellNode& cell, const Document& document, bool acceptContinue) {
    return findNeighbour(cell, document, DOWN, acceptContinue);
}

TableNode* GetTableNode(const WriteSelection& selection, const Document& document) {
    const Range* focus = selection.GetFocusRange();
    const qro_write::Story* story = focus ? document.GetStory(focus->storyId) : nullptr;
    if (!story)
        return nullptr;
    switch (selection.GetType()) {
        case WriteSelection::TABLE:
            // Here and for rows and cells, the focus range has to cover the node exactly; the
            // parents then lead up to the table.
            return asTable(GetNode(qro_text::NODE_TABLE, *focus, *story));
        case WriteSelection::ROWS: {
            const qro_text::Node* row = GetNode(qro_text::NODE_ROW, *focus, *story);
            return row ? asTable(row->GetParent()) : nullptr;
        }
        case WriteSelection::CELLS: {
            const qro_text::Node* cell = GetNode(qro_text::NODE_CELL, *focus, *story);
            return cell ? asTable(cell->GetParent()->GetParent()) : nullptr;
        }
        default: {
            // The low end of the story's first range decides, so a table that begins further on in
            // the selection is not found. Of nested tables the innermost is taken.
            const WriteSelection::Ranges* ranges = selection.GetRanges(focus->storyId);
            const Range& first = ranges ? **ranges->begin() : *focus;
            return asTable(GetNode(*story, qro_text::NODE_TABLE, first.GetLow(), false));
        }
    }
}

bool NeedsParagraphBeforeTable(const qro_write::Story& story, int offset) {
    const qro_text::Node* paragraph = GetParagraphNode(story, offset);
    // At offset 12, a paragraph that starts at 10 would be split. At offset 10 only the node
    // before it matters.
    if (!paragraph || qro_text::NodeUtils::GetAbsStart(*paragraph) < offset)
        return true;
    const int index = qro_text::NodeUtils::GetIndexInParent(*paragraph);
    return index > 0 &&
           paragraph->GetParent()->GetChildNode(index - 1)->GetNodeType() == qro_text::NODE_TABLE;
}

bool CheckBetweenTables(const qro_text::CompositeNode& root, const Range& range, bool& adjacent) {
    const auto findTable = [&root](int position) {
        return GetNode(root, qro_text::NODE_TABLE, position, false);
    };
    // The character before the range shows which table ends there. At offset 0 there is none; the
    // position is held at 0, and a table found there ends later, so the test below fails.
    const qro_text::Node* before = findTable(std::max(range.GetLow() - 1, 0));
    const qro_text::Node* behind = findTable(range.GetHigh());
    const bool isBetween =
        before && behind &&
        qro_text::NodeUtils::GetAbsStart(*before) + static_cast<int>(before->GetSize()) ==
            range.GetLow() &&
        qro_text::NodeUtils::GetAbsStart(*behind) == range.GetHigh();
    // This is only ever set to true, so the caller has to start with false. Tables from 0 to 10
    // and from 11 to 20 set it for the range 10 to 11.
    if (isBetween && range.GetHigh() - range.GetLow() <= 1)
        adjacent = true;
    return isBetween;
}

}  // namespace qro_write_ctrl

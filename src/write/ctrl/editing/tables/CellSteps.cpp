/*
 * Walks through the cells of a table in reading order and adds a row at its end. findNextCell and
 * findPreviousCell hand a single step to findShownCell, which repeats it until a cell is shown or
 * the table ends. appendRow builds a row of empty cells after the last one, inserts it as part of
 * the scope's edit, and uses the same walk to find where the caret can go.
 */
#include "write/ctrl/editing/tables/CellSteps.h"

#include <memory>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/tables/TableLookUpdate.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::CellNode;
using qro_write::NodeUtils;

namespace {

const CellNode* asCell(const Node* node) {
    return node && node->GetNodeType() == qro_text::NODE_CELL ? static_cast<const CellNode*>(node)
                                                              : nullptr;
}

// The cast isn't checked, so this suits rows and the cell before another. The child after a cell
// may be the one that closes the row, which is why getNextCell looks it up itself.
const CompositeNode* getSibling(const CompositeNode& node, int step) {
    const CompositeNode* parent = node.GetParent();
    return static_cast<const CompositeNode*>(
        parent->GetChildNode(parent->GetIndexOfChild(&node) + step));
}

const CellNode* getNextCell(const CellNode& cell) {
    const CompositeNode& row = *cell.GetParent();
    // Behind the last cell comes a child that is no cell; asCell turns it into null and the walk
    // goes on in the next row.
    if (const CellNode* next = asCell(row.GetChildNode(row.GetIndexOfChild(&cell) + 1)))
        return next;
    const CompositeNode* nextRow = getSibling(row, 1);
    return nextRow ? asCell(nextRow->GetChildNode(0)) : nullptr;
}

const CellNode* getPreviousCell(const CellNode& cell) {
    const CompositeNode& row = *cell.GetParent();
    if (const CompositeNode* previous = getSibling(cell, -1))
        return asCell(previous);
    const CompositeNode* rowBefore = getSibling(row, -1);
    // The last child closes the row.
    return rowBefore ? asCell(rowBefore->GetChildNode(rowBefore->GetChildCount() - 2)) : nullptr;
}

bool isShown(const CellNode& cell, const qro_write::Document& document) {
    return !CheckContinueCell(cell, document.GetFormatManager().GetCellFormats());
}

const CellNode* findShownCell(const CellNode& from, const qro_write::Document& document,
                              const CellNode* (*step)(const CellNode& cell)) {
    // Starts with a step, so the cell given is never the answer itself.
    const CellNode* cell = step(from);
    while (cell && !isShown(*cell, document))
        cell = step(*cell);
    return cell;
}

CompositeNode* makeEmptyCell(const CompositeNode& cell) {
    // The new paragraph is modelled on the cell's last one, and its break takes the format of that
    // paragraph's last child. The text isn't copied.
    const auto& last =
        static_cast<const CompositeNode&>(*cell.GetChildNode(cell.GetChildCount() - 1));
    auto* paragraph = static_cast<qro_text::ParagraphNode*>(last.Create());
    NodeUtils::AppendParagraphBreakNode(
        *paragraph, nullptr, last.GetChildNode(last.GetChildCount() - 1)->GetFormatIndex());
    auto* copy = static_cast<CompositeNode*>(cell.Create());
    // The new cell has no parent yet; the caller has to append it.
    copy->AppendChildNode(paragraph);
    return copy;
}

}  // namespace

const CellNode* findNextCell(const CellNode& cell, const qro_write::Document& document) {
    return findShownCell(cell, document, getNextCell);
}

const CellNode* findPreviousCell(const CellNode& cell, const qro_write::Document& document) {
    return findShownCell(cell, document, getPreviousCell);
}

int appendRow(EditScope& scope, qro_write::TableNode& table) {
    // The old count is also the index of the new row, which is used to find it again after the
    // insertion.
    const int count = table.GetChildCount();
    const auto& last = static_cast<const CompositeNode&>(*table.GetChildNode(count - 1));
    auto* row = static_cast<CompositeNode*>(last.Create());
    // An empty table serves as the carrier of the row, as InsertChildrenTo is handed a parent with
    // the children to insert.
    std::unique_ptr<CompositeNode> rows(table.Create());
    for (int index = 0; index < last.GetChildCount(); ++index) {
        const Node& child = *last.GetChildNode(index);
        // The leaf that closes the row is created anew as it is; the other children are cells and
        // get an empty paragraph.
        row->AppendChildNode(child.IsLeaf()
                                 ? child.Create()
                                 : makeEmptyCell(static_cast<const CompositeNode&>(child)));
    }
    rows->AppendChildNode(row);
    if (!InsertChildrenTo(scope.GetSession(), table, count, std::move(rows), &scope.GetEdit()))
        return -1;
    ApplyNewTblLook(scope.GetSession(), table, false, &scope.GetEdit());
    const qro_write::Document& document = *scope.GetSession().GetDocument();
    const CellNode& first =
        *asCell(static_cast<const CompositeNode&>(*table.GetChildNode(count)).GetChildNode(0));
    // The first cell may go on with the one above it, and then the next shown cell is taken. If
    // there is none, the first one has to do.
    const CellNode* shown = isShown(first, document) ? &first : findNextCell(first, document);
    return NodeUtils::GetAbsStart(shown ? *shown : first);
}

}  // namespace qro_write_ctrl

/*
 * Finds the tables of a document, those within other tables included, to select cells or row ends
 * in one of them or to check them one after another. The three public functions each take the lock
 * on the layout and collect the tables anew, as an edit between two calls may have replaced the
 * nodes. What they select stays in the session for the command that follows.
 */
#include "TableCommands.h"

#include <mutex>
#include <vector>

#include "support/DocumentState.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/model/Story.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace edit_trial {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::TableNode;

namespace {

// The table belongs to the document and is only pointed to, so this must not be kept beyond an
// edit.
struct PlacedTable {
    int storyId;
    const TableNode* table;
};

// Walks depth first, so an outer table comes before those in its cells.
void collectTables(int storyId, const CompositeNode& node, std::vector<PlacedTable>& tables) {
    if (node.GetNodeType() == qro_text::NODE_TABLE)
        tables.push_back({storyId, static_cast<const TableNode*>(&node)});
    // The walk goes no deeper than paragraphs. It does go on below a table, as its cells may hold
    // more tables.
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH)
        return;
    for (int index = 0; index < node.GetChildCount(); ++index) {
        const Node& child = *node.GetChildNode(index);
        // Only nodes with children may be cast to CompositeNode; leaves have nothing to search.
        if (!child.IsLeaf())
            collectTables(storyId, static_cast<const CompositeNode&>(child), tables);
    }
}

std::vector<PlacedTable> collectTables(const qro_write::Document& document) {
    std::vector<PlacedTable> tables;
    for (const auto& [id, story] : document.GetStories()) {
        // Stories that are copied instances of another are left out, so picks and checks work on
        // the originals.
        if (!story->GetCopiedInstance())
            collectTables(id, *story->GetRootNode(), tables);
    }
    return tables;
}

// A row ends with a mark.
qro_write::CellNode& pickCell(Editor& editor, const TableNode& table) {
    const auto& row =
        static_cast<const CompositeNode&>(*table.GetChildNode(editor.Pick(table.GetChildCount())));
    // One less than the number of children keeps the mark out: a row with three cells has four
    // children, and the pick gives 0 to 2.
    return static_cast<qro_write::CellNode&>(
        *row.GetChildNode(editor.Pick(row.GetChildCount() - 1)));
}

}  // namespace

bool selectCells(Editor& editor) {
    qro_write_ctrl::WriteDocumentSession& session = editor.GetSession();
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const std::vector<PlacedTable> tables = collectTables(*session.GetDocument());
    if (tables.empty())
        return false;
    const auto [storyId, table] = tables[editor.Pick(static_cast<int>(tables.size()))];
    // One of four outcomes takes the whole table, the others the cells between two picks.
    if (editor.Pick(4) == 0) {
        qro_write_ctrl::selectWholeTable(session.GetSelection(), storyId, *table);
        return true;
    }
    const int start = qro_text::NodeUtils::GetAbsStart(*table);
    // Puts a bare caret at the start of the table first, so that the selection is in the right
    // story and nothing from before is left in it.
    qro_write_ctrl::selectRange(
        session.GetSelection(),
        qro_write_ctrl::Range(storyId, start, start, qro_write_ctrl::Range::FORWARD,
                              qro_write_ctrl::Range::FORWARD, -1, -1));
    // The two picks are independent. They may give the same cell, or the later cell first.
    return qro_write_ctrl::SelectCells(session, pickCell(editor, *table), pickCell(editor, *table));
}

bool selectRowEnd(Editor& editor) {
    qro_write_ctrl::WriteDocumentSession& session = editor.GetSession();
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const std::vector<PlacedTable> tables = collectTables(*session.GetDocument());
    if (tables.empty())
        return false;
    const auto [storyId, table] = tables[editor.Pick(static_cast<int>(tables.size()))];
    const Node& row = *table->GetChildNode(editor.Pick(table->GetChildCount()));
    // The mark is the last position of the row: a row at 40 with a size of 12 has it at 51. Start
    // and end are the same below, so this places a caret and selects nothing.
    const int mark = qro_text::NodeUtils::GetAbsStart(row) + static_cast<int>(row.GetSize()) - 1;
    editor.Select(storyId, mark, mark);
    return true;
}

// Stops at the first table with a fault and says where it is, as the position alone would not tell
// which story is meant. Empty when no table has one.
std::string findTableFault(qro_write_ctrl::WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    for (const auto& [storyId, table] : collectTables(*session.GetDocument())) {
        const std::string fault = test_support::FindTableFault(*session.GetDocument(), *table);
        if (!fault.empty())
            return "table at " + std::to_string(qro_text::NodeUtils::GetAbsStart(*table)) +
                   " of story " + std::to_string(storyId) + ": " + fault;
    }
    return "";
}

}  // namespace edit_trial

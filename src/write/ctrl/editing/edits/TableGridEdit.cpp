/*
 * Trades the grid of a table with the one that the edit holds; null on either side means no grid.
 * When the table can't be found, both stay as they are.
 */
#include "write/ctrl/editing/edits/TableGridEdit.h"

#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

void TableGridEdit::Swap() {
    const qro_write::Story* story = GetStory();
    auto* table = story ? static_cast<qro_write::TableNode*>(
                              GetNode(qro_text::NODE_TABLE, table_, *story))
                        : nullptr;
    if (!table)
        return;
    std::unique_ptr<qro_write::TableGrid> current;
    // A copy, because SetTableGrid below replaces the table's own grid.
    if (table->GetTableGrid())
        current = std::make_unique<qro_write::TableGrid>(*table->GetTableGrid());
    table->SetTableGrid(other_.release());
    other_ = std::move(current);
    GetSession().GetLayoutChanges().Add(GetStoryId(), table_.GetLow(), table_.GetHigh());
}

}  // namespace qro_write_ctrl

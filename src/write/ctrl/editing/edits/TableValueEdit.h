/*
 * Undoes and redoes a change to one optional value of a table, for a value type with a getter and
 * a setter in TableNode. The accessors and the edit's id are template arguments, so the two
 * aliases at the end need no code of their own. Swap serves both directions: it finds the table by
 * its range and trades the table's value with other_.
 */
#pragma once

#include <memory>
#include <utility>

#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

// A value that a table may have or not. Null stands for a table without it.
template <typename Value, Value* (qro_write::TableNode::*GET)() const,
          void (qro_write::TableNode::*SET)(Value*), int ID>
class TableValueEdit final : public StoryEdit {
public:
    // The table has its new value already; `before` is the one that was replaced, or null.
    TableValueEdit(WriteDocumentSession& session, const Range& table, std::unique_ptr<Value> before)
        : StoryEdit(session, table.storyId), table_(table), other_(std::move(before)) {}

    void Undo() override { Swap(); }
    void Redo() override { Swap(); }
    int GetId() override { return ID; }

private:
    void Swap() {
        const qro_write::Story* story = GetStory();
        auto* table =
            story
                ? static_cast<qro_write::TableNode*>(GetNode(qro_text::NODE_TABLE, table_, *story))
                : nullptr;
        if (!table)
            return;
        const Value* value = (table->*GET)();
        // Copied before the setter replaces it. With B in the table and A in other_, Undo puts A
        // in the table and B in other_, and Redo turns them back. Null travels the same way.
        std::unique_ptr<Value> current = value ? std::make_unique<Value>(*value) : nullptr;
        (table->*SET)(other_.release());
        other_ = std::move(current);
        GetSession().GetLayoutChanges().Add(GetStoryId(), table_.GetLow(), table_.GetHigh());
    }

    const Range table_;
    std::unique_ptr<Value> other_;
};

// The columns of a table.
using TableGridEdit = TableValueEdit<qro_write::TableGrid, &qro_write::TableNode::GetTableGrid,
                                     &qro_write::TableNode::SetTableGrid, EditId::TABLE_GRID>;
// The place of a floating table.
using TablePositionEdit =
    TableValueEdit<qro_write::TablePosition, &qro_write::TableNode::GetTablePosition,
                   &qro_write::TableNode::SetTablePosition, EditId::TABLE_POSITION>;

}  // namespace qro_write_ctrl

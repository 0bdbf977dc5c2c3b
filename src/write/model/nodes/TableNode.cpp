/*
 * Holds the rows of a table together with its floating position and its column grid, both owned by
 * the node and copied deeply by Clone and Create. Appending accepts more than rows: AppendSelf
 * first adds the missing levels and then sends the node through Append again. CanJoin decides from
 * the positions whether two neighbouring tables may become one.
 */
#include "write/model/nodes/TableNode.h"

#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"

namespace qro_write {

TableNode::TableNode(size_t capacity, int formatIndex, TablePosition* position, TableGrid* grid)
    : CompositeNode(capacity, formatIndex), position_(position), grid_(grid) {}

TableNode::TableNode(const TableNode& other)
    : CompositeNode(other),
      position_(other.position_ ? new TablePosition(*other.position_) : nullptr),
      grid_(other.grid_ ? new TableGrid(*other.grid_) : nullptr) {}

// Stands here because deleting through unique_ptr needs the complete types, which the includes
// above bring in.
TableNode::~TableNode() = default;

TableNode* TableNode::Create() const {
    return new TableNode(4, GetFormatIndex(), position_ ? new TablePosition(*position_) : nullptr,
                         grid_ ? new TableGrid(*grid_) : nullptr);
}

bool TableNode::IsChild(const Node* node) const {
    return node && node->GetNodeType() == qro_text::NODE_ROW;
}

bool TableNode::IsContainable(const Node* node) const {
    return node && node->GetNodeType() > qro_text::NODE_SECTION;
}

bool TableNode::CanJoin(const Node* next) const {
    if (!CompositeNode::CanJoin(next))
        return false;
    const TablePosition* nextPosition = static_cast<const TableNode*>(next)->GetTablePosition();
    // Unless both tables float, they join only if neither does; this also keeps null out of the
    // comparison below.
    if (!position_ || !nextPosition)
        return !position_ && !nextPosition;
    return *position_ == *nextPosition;
}

bool TableNode::AppendSelf(Node* node, qro_text::NodeChangeListeners* listeners) {
    switch (node->GetNodeType()) {
        case qro_text::NODE_ROW:
            AppendChildNode(node);
            return true;
        case qro_text::NODE_CELL:
            // The new row has no format, hence the -1. Append then runs again with the cell, now
            // that there is a row to take it.
            AppendChildNode(new RowNode(4, -1, -1));
            return Append(node, listeners);
        case qro_text::NODE_TABLE:
        case qro_text::NODE_PARAGRAPH: {
            auto* row = new RowNode(4, -1, -1);
            // The cell goes in before the row is added, so that the second Append finds a complete
            // path down to a cell.
            row->AppendChildNode(new CellNode(4, -1));
            AppendChildNode(row);
            return Append(node, listeners);
        }
        default:
            return false;
    }
}

bool TableNode::InsertSelf(int, int, Node* node, qro_text::NodeChangeListeners*) {
    return node->GetNodeType() == qro_text::NODE_TABLE ||
           node->GetNodeType() == qro_text::NODE_PARAGRAPH;
}

void TableNode::SetTablePosition(TablePosition* position) {
    // Resetting to the pointer already held would delete the object and leave the node with a
    // dangling pointer.
    if (position != position_.get())
        position_.reset(position);
}

void TableNode::SetTableGrid(TableGrid* grid) {
    if (grid != grid_.get())
        grid_.reset(grid);
}

}  // namespace qro_write

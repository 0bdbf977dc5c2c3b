#pragma once

#include <memory>

#include "text/nodes/CompositeNode.h"
#include "write/model/Forward.h"

namespace qro_write {

// A table. It holds rows.
class TableNode final : public qro_text::CompositeNode {
public:
    // Adopts the position and the grid; both may be null.
    TableNode(size_t capacity, int formatIndex, TablePosition* position, TableGrid* grid);
    ~TableNode() override;

    TableNode* Clone() const override { return new TableNode(*this); }
    TableNode* Create() const override;
    int GetNodeType() const override { return qro_text::NODE_TABLE; }
    bool IsChild(const Node* node) const override;
    bool IsContainable(const Node* node) const override;
    // Tables that stand in the text, or float at the same position, merge.
    bool CanJoin(const Node* next) const override;

    // Makes a row or a cell around what needs one.
    bool AppendSelf(Node* node, qro_text::NodeChangeListeners* listeners) override;
    // Inserts nothing; tells whether the node is a table or a paragraph.
    bool InsertSelf(int childIndex, int position, Node* node,
                    qro_text::NodeChangeListeners* listeners) override;

    // Null for a table that stands in the text. The setter adopts the position.
    TablePosition* GetTablePosition() const { return position_.get(); }
    void SetTablePosition(TablePosition* position);
    // The column widths; may be null. The setter adopts the grid.
    TableGrid* GetTableGrid() const { return grid_.get(); }
    void SetTableGrid(TableGrid* grid);

private:
    TableNode(const TableNode& other);

    std::unique_ptr<TablePosition> position_;
    std::unique_ptr<TableGrid> grid_;
};

}  // namespace qro_write

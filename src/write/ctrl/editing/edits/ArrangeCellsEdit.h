#pragma once

#include <memory>
#include <vector>

#include "text/nodes/CompositeNode.h"
#include "write/ctrl/editing/edits/AnnotationPlaces.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/NodePath.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// The rows of a table that follow each other, with their cells, and the paragraphs and tables in
// these.
struct CellArrangement {
    struct Cell {
        qro_text::CompositeNode* node;
        std::vector<qro_text::Node*> content;
    };
    struct Row {
        qro_text::CompositeNode* node;
        std::vector<Cell> cells;
    };

    std::vector<Row> rows;
};

std::vector<qro_text::Node*> getCellContent(const qro_text::CompositeNode& cell);

// Cells of a table come, go and take over the text of others, however many, in a single step.
class ArrangeCellsEdit : public StoryEdit {
public:
    // Makes the change: `after` takes the place of as many rows from `firstRow` on as `rowCount`
    // says. Nodes that weren't in the table become the unit's. Those that leave it may hold nothing
    // but an empty paragraph; what was bookmarked there goes to the start of the `heir`, one of the
    // cells that stay.
    ArrangeCellsEdit(WriteDocumentSession& session, const qro_text::CompositeNode& table,
                     int firstRow, int rowCount, const CellArrangement& after,
                     const qro_text::CompositeNode& heir);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::ARRANGE_CELLS; }

private:
    // A node by its number in `nodes_`. A cell stands in the last row before it, content in the
    // last cell.
    struct Place {
        enum Level { ROW, CELL, CONTENT } level;
        int node;
    };
    using Order = std::vector<Place>;

    static int CountRows(const Order& order);
    // Answers the heir.
    const qro_text::CompositeNode& Arrange(qro_write::Story& story, const Order& from,
                                           const Order& to);
    void TakeApart(qro_text::CompositeNode& table, const Order& order);
    void PutTogether(qro_text::CompositeNode& table, const Order& order);

    const NodePath table_;
    const int firstRow_;
    Order before_;
    Order after_;
    int heir_ = 0;
    std::vector<std::unique_ptr<qro_text::Node>> nodes_;  // null for those in the story
    AnnotationPlaces places_;                             // before
};

}  // namespace qro_write_ctrl

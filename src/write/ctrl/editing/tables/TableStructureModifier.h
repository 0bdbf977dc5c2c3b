#pragma once

#include <memory>
#include <vector>

#include "text/nodes/CompositeNode.h"
#include "write/ctrl/editing/tables/TableMatrix.h"

namespace qro_write_ctrl {

class EditScope;
class WriteDocumentSession;
struct CellBlock;

// Changes the rows and cells of the selected table. After each change every row fits the table's
// grid. Changes answer whether they were made; when one wasn't, the scope has to take back the
// rest.
class TableStructureModifier {
public:
    explicit TableStructureModifier(EditScope& scope);

    // Whether there is a table. Nothing else may be asked without one.
    bool IsValid() const { return table_ && !matrix_.GetSelectedRows().empty(); }
    TableMatrix& GetMatrix() { return matrix_; }
    // The cells that were made, merged or split.
    std::vector<qro_write::CellNode*> GetTouchedCells() const { return matrix_.GetSelectedCells(); }
    // Where the caret goes after a deletion.
    int GetCaret() const { return caret_; }
    // Null when the table was deleted.
    qro_write::TableNode* GetTable() const { return table_; }

    // As many rows or columns as are selected, like the outermost of them on that side.
    bool InsertRowAbove();
    bool InsertRowBelow();
    bool InsertColumnLeft();
    bool InsertColumnRight();
    // Those with selected cells. Without a row or column left the table goes, too.
    bool DeleteRow();
    bool DeleteColumns();
    bool DeleteTable();

    // The selected cells become one, with the text of all. False unless they are a CellBlock. One
    // that will be split into rows leaves each its share of the height.
    bool MergeBox(int futureRowCount = 1);
    // Splits the only selected cell. A merged one covers rows enough: it is split into as many, or
    // into a part of that number.
    bool SplitRow(int rowCount);
    // Splits each selected cell.
    bool SplitCell(int columnCount);

    // Gives the columns of the grid other widths.
    bool SetColumnWidths(const std::vector<float>& widths);

private:
    using Cell = TableMatrix::Cell;
    using Row = TableMatrix::Row;

    // Gives the table the grid that its cells need now, and each row and cell its place in it.
    bool Write();
    void WriteTableWidth();
    void WriteRow(Row& row, const std::vector<int>& edges, int columnCount);
    void WriteCell(Cell& cell, int start, int end);
    // What a merged cell hides would count in its list.
    void EndLists(const qro_write::CellNode& hidden);

    // Puts nodes among the children of a row or table.
    bool InsertNodes(qro_text::CompositeNode& parent, int index,
                     const std::vector<qro_text::CompositeNode*>& nodes);
    bool RemoveNode(const qro_text::Node& node);

    // An empty cell that looks like another one.
    qro_write::CellNode* CreateCell(const Cell& model) const;
    qro_text::CompositeNode* CreateRow(const Row& model) const;
    Row GetRowInfo(int rowIndex, bool below);
    bool InsertRow(int rowIndex, int count, const Row& model);
    bool InsertRows(bool below);
    bool RemoveRow(int rowIndex);
    // The text of a merged cell stands in its first row, and belongs to all that the cell covers.
    void PassOnMergedText(int rowIndex);
    // Vertical merges do without a row that will be removed.
    void ProcessVmerge(int rowIndex);

    bool InsertColumns(int count, int column, float width);
    // Lists new cells, which aren't in the table yet.
    void AddCells(Row& row, int cellIndex, const Cell& model, int count, float width);
    // Puts them there.
    void InsertAddedCells();
    bool RemoveEmptiedRows(const std::vector<bool>& deleted);
    bool DeleteColumns(Row& row, const std::vector<bool>& deleted);
    void FitIntoPage();

    // All text goes to the target, and rows without any of their own go.
    void MergeText(const CellBlock& block, qro_write::CellNode& target);
    const Cell& MergeRow(Row& row, const CellBlock& block, const qro_write::CellNode& target);
    void EndMerges(int firstRow, int endRow);
    float GetHeight(const CellBlock& block) const;
    void SetLeastHeight(const Row& row, float height);
    bool SplitMergedCell(int rowIndex, int cellIndex, int count, int rowCount);
    bool SplitPlainCell(int rowIndex, int cellIndex, int rowCount);

    EditScope& scope_;
    WriteDocumentSession& session_;
    qro_write::TableNode* table_;
    TableMatrix matrix_;
    float oldWidth_ = 0;  // of all columns, as the table was read
    int caret_ = -1;
};

}  // namespace qro_write_ctrl

#pragma once

#include <vector>

#include "write/model/Forward.h"
#include "write/model/formats/CellFormat.h"

namespace qro_write_ctrl {

class WriteSelection;

// A table as a value: what commands look at and reshape before anything is written. Widths are
// twips. The grid columns of rows and cells are those that were read; GridFitter finds the new
// ones.
struct TableMatrix {
    struct Cell {
        qro_write::CellNode* node = nullptr;
        int start = 0;  // the first grid column, and the one behind the last
        int end = 0;
        float width = 0;
        float oldWidth = 0;  // as its format tells it, 0 for a new cell
        int vMerge = qro_write::CellFormat::MERGE_NONE;
        // What a command works on, and then what it has made.
        bool selected = false;
    };
    struct Row {
        qro_write::RowNode* node = nullptr;
        float before = 0;  // the width left free before the first cell
        std::vector<Cell> cells;
    };

    TableMatrix() = default;
    // `shownGrid` stands in where the table's own grid is too short; it may be null.
    TableMatrix(const qro_write::TableNode& table, const qro_write::TableGrid* shownGrid,
                const qro_write::FormatManager& formats);

    // Marks the cells that are selected, or the one with the caret. Where there are several, those
    // that continue a merge belong to it.
    void Select(const WriteSelection& selection);
    void SelectContinuations();
    void Deselect();
    std::vector<int> GetSelectedRows() const;
    std::vector<qro_write::CellNode*> GetSelectedCells() const;

    // The width of grid columns.
    float GetWidth(int startColumn, int endColumn) const;
    // The index of the cell that covers a grid column, the first one for columns left free before
    // it, and the number of cells behind the last.
    static int GetCellIndex(const Row& row, int column);
    // The cell of the next row that continues the merge of a cell; null when it ends there.
    Cell* FindContinuation(int rowIndex, const Cell& cell);
    // How many rows a cell covers.
    int GetCountVmerge(int rowIndex, const Cell& cell);

    std::vector<float> columns;
    std::vector<Row> rows;
};

}  // namespace qro_write_ctrl

#pragma once

#include <vector>

#include "write/model/formats/CellFormat.h"
#include "write/model/formats/RowFormat.h"

namespace qro_write {
class FormatManager;
class RowNode;
class TableNode;
}  // namespace qro_write

namespace qro_write_filter {

// Makes the columns of a table fit its rows: layout counts on rows that cover all of them and no
// more. Files have other grids, or none.
class TableGridRepair {
public:
    // A width as a page can hold it, in twips.
    static float LimitWidth(double width);

    TableGridRepair(const qro_write::FormatManager& formats, qro_write::TableNode& table);

    // Whether every row covers exactly the columns of the grid.
    bool Fits() const;
    // Whether there is a grid that no row exceeds.
    bool HoldsRows() const;

    // Whether all columns have one width. Programs that leave the layout to others write such
    // grids, whatever the cells are like.
    bool IsUniform() const;
    // Whether the columns have no room for text.
    bool IsTooNarrow() const;

    // Makes the columns from the widths of the cells. Does nothing unless these are all in twips;
    // cells without a format may be among them.
    void BuildFromTwips();
    // Makes the columns of a table that stands in a text of this width. Cells without a width share
    // what the others leave.
    void BuildForTextWidth(float textWidth);
    // For a table whose rows fit its grid, but whose columns have nothing in common with the widths
    // that it and its cells ask for. The cells keep their columns.
    void FollowWidths(float textWidth);

private:
    // A row with the widths that its cells get.
    struct Row {
        qro_write::RowNode* node = nullptr;
        qro_write::RowFormat format;
        std::vector<qro_write::CellFormat> cells;
        // What the row leaves free in front, 0 when it doesn't say.
        float widthBefore = 0;
        std::vector<float> widths;
        // The columns that they cover.
        int before = 0;
        std::vector<int> spans;
        int columnCount = 0;
    };

    int CountColumns(const Row& row) const;
    float GetTableWidth(float textWidth) const;
    // Whether the table or all of its cells say how wide they are.
    bool HasWidths() const;
    bool MustAlignCells() const;
    void AlignCells(float tableWidth);
    void ShareWidth(Row& row, float tableWidth);
    // Whether the grid gives the cells their share of the width.
    bool FollowsWidths(float width) const;
    // Gives the columns of the grid the widths of their cells, in all no more than the limit.
    void SizeColumns(float limit);
    // False when the cells have no edges.
    bool MakeColumns();
    void FitRow(Row& row) const;
    void StoreFormats(const Row& row) const;
    void StoreGrid();

    const qro_write::FormatManager& formats_;
    qro_write::TableNode& table_;
    std::vector<Row> rows_;
    std::vector<float> columns_;
    bool everyCellFormatted_ = true;
};

}  // namespace qro_write_filter

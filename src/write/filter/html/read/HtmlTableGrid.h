#pragma once

#include <vector>

#include "write/model/Forward.h"
#include "write/model/formats/TableWidth.h"

namespace qro_write_filter {

// Makes the grid of a table that has all its rows. Pages tell little about columns: cells may span
// more of them than there are, rows may have too few cells, and widths may be missing or too large.
class HtmlTableGrid {
public:
    // The text of a page with the margins of the outer cells, in twips.
    static constexpr float TEXT_WIDTH = 8720;

    HtmlTableGrid(const qro_write::FormatManager& formats, qro_write::TableNode& table)
        : formats_(formats), table_(table) {}

    // Leaves out the columns in which no cell begins, and lets every row cover all others. Cells
    // without a width get that of their columns, as far as it is known.
    void FitRows(const std::vector<qro_write::TableWidth>& columnWidths) const;
    // Gives columns and cells widths that fit into this one.
    void SetWidths(float available) const;
    // The same, and for the tables in the cells, too.
    void SetAllWidths(float available) const;

private:
    float GetTableWidth(float available) const;
    std::vector<float> MakeColumns(float available) const;

    const qro_write::FormatManager& formats_;
    qro_write::TableNode& table_;
};

}  // namespace qro_write_filter

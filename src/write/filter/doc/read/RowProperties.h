#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "text/formats/Border.h"
#include "write/filter/doc/read/BorderLines.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TablePosition.h"

namespace qro_write_filter {

// Some cells of a row: from the first up to the limit, which isn't one of them.
struct CellRange {
    int first = 0;
    int limit = 0;

    bool Contains(int cell) const { return first <= cell && cell < limit; }
    bool operator==(const CellRange&) const = default;
};

// A property of some cells.
template <typename Value>
struct CellRangeValue {
    CellRange cells;
    Value value;
};

// In the order of the file: where ranges overlap, the last one counts.
template <typename Value>
using CellRangeValues = std::vector<CellRangeValue<Value>>;

// What the mark at the end of a row says about the row, its cells and the table. In a table style
// the three formats are those of the style.
struct RowProperties {
    struct Cell {
        // The edges in twips.
        int left = 0;
        int right = 0;
        // What the definition of the row says of the cell. Its lines have their colours and aren't
        // in the pools yet.
        qro_write::CellFormat format;
        BorderLines lines;
    };
    struct Padding {
        uint8_t sides = 0;  // 1 top, 2 left, 4 bottom, 8 right
        int width = 0;
    };

    qro_write::TableFormat table;
    qro_write::RowFormat row;
    qro_write::CellFormat cell;
    // Only floating tables have one.
    std::optional<qro_write::TablePosition> position;

    std::vector<Cell> cells;
    // Places in the pool of shades by cell, -1 for a cell that has none of its own. The raw one of
    // a cell, which only newer versions write, holds over the other.
    std::vector<int> shades;
    std::vector<int> rawShades;
    // The borders of the table, which its format doesn't have yet: those of its edges come from the
    // outermost rows.
    BorderLines tableLines;

    CellRangeValues<qro_text::Border> borders;
    CellRangeValues<int> shadeIndices;
    CellRangeValues<int> oddShadeIndices;  // only of every other cell
    CellRangeValues<int> textFlows;
    CellRangeValues<int> verticalAligns;
    CellRangeValues<int> verticalMerges;
    CellRangeValues<qro_write::TableWidth> widths;
    CellRangeValues<int> columnWidths;
    CellRangeValues<bool> fitTexts;
    CellRangeValues<bool> noWraps;
    CellRangeValues<Padding> paddings;
    // Whether the cells are merged; false splits them again.
    CellRangeValues<bool> merges;
};

}  // namespace qro_write_filter

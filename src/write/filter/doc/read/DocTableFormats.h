#pragma once

#include <optional>
#include <vector>

#include "write/filter/doc/read/RowProperties.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// Makes the formats of tables, rows and cells from what the marks at the ends of rows say. They are
// answered as places in their pools.
class DocTableFormats {
public:
    // What the rows of a table have in common.
    struct TableProperties {
        qro_write::TableFormat format;
        BorderLines lines;
    };

    explicit DocTableFormats(const qro_write::FormatManager& formats) : formats_(formats) {}

    // Whether the row is hidden isn't among its properties: its end mark says so, or nothing.
    int MakeRowFormat(const RowProperties& row, std::optional<bool> isHidden) const;
    // One for each of so many cells.
    std::vector<int> MakeCellFormats(const RowProperties& row, int cellCount) const;
    // What a row has in place of what the table has, as the format of a table; -1 for nothing.
    int MakeTableException(const TableProperties& table, const RowProperties& row) const;
    // The table begins so many twips from the edge of the text.
    int MakeTableFormat(const TableProperties& table, std::optional<int> left) const;

private:
    qro_write::CellFormat MakeCellFormat(const RowProperties& row, int cell) const;
    int GetShade(const RowProperties& row, int cell) const;
    int GetBorder(const RowProperties& row, int cell) const;
    qro_text::Border MakeBorder(const BorderLines& lines) const;

    const qro_write::FormatManager& formats_;
};

}  // namespace qro_write_filter

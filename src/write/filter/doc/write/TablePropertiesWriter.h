#pragma once

#include <vector>

#include "write/model/Forward.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"

namespace qro_write_filter {

class DocExportContext;
class PrlWriter;

// A row of a table with the formats that hold for it, whatever they come from.
struct TableRowFormats {
    qro_write::TableFormat table;
    qro_write::RowFormat row;
    // Those that get a mark of their own in the file. Never more than MAX_CELLS.
    std::vector<qro_write::CellFormat> cells;
    // Null for a table that stands in the text.
    const qro_write::TablePosition* position = nullptr;
    const qro_write::TableGrid* grid = nullptr;  // may be null
    int depth = 1;                               // 1 for a table that stands in no other one

    static constexpr size_t MAX_CELLS = 63;
};

// Turns the formats of tables into modifiers.
class TablePropertiesWriter {
public:
    explicit TablePropertiesWriter(DocExportContext& context) : context_(context) {}

    // For the mark of a row.
    void Write(const TableRowFormats& row, PrlWriter& list) const;
    // For a table style, or one of its regions. Each may be null.
    void WriteStyle(const qro_write::TableFormat* table, const qro_write::RowFormat* row,
                    const qro_write::CellFormat* cell, PrlWriter& list) const;

private:
    [[maybe_unused]] DocExportContext& context_;
};

}  // namespace qro_write_filter

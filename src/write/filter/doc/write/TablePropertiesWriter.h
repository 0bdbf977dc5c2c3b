#pragma once

#include <cstdint>
#include <vector>

#include "text/formats/Border.h"
#include "write/model/Forward.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"

namespace qro_text {
class BorderLine;
}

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
    void WriteTable(const qro_write::TableFormat& table, PrlWriter& list) const;
    void WriteTableBorder(const qro_write::TableFormat& table, PrlWriter& list) const;
    void WriteCells(const TableRowFormats& row, PrlWriter& list) const;
    // One more than cells, in twips from the left of the text. Each stands right of the one before.
    std::vector<int16_t> GetEdges(const TableRowFormats& row) const;
    float GetTextWidth() const;
    void WriteLineColors(const TableRowFormats& row, PrlWriter& list) const;
    void WriteExactLines(const qro_write::CellFormat& cell, uint8_t place, PrlWriter& list) const;
    void WriteShades(const TableRowFormats& row, PrlWriter& list) const;
    void WriteCellStyle(const qro_write::CellFormat& cell, PrlWriter& list) const;

    // Null for a side without a line.
    const qro_text::BorderLine* FindLine(int border, qro_text::BORDER_TYPE::Enum side) const;

    DocExportContext& context_;
};

}  // namespace qro_write_filter

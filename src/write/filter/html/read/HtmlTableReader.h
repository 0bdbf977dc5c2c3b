#pragma once

#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

#include "write/filter/html/read/CssFormats.h"
#include "write/filter/html/read/HtmlTokenizer.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"

namespace qro_write_filter {

class HtmlStyles;
class StoryBuilder;

// Turns the tags of tables into tables of a story. Nobody has to open or close them in order: a
// cell without a row gets one, and what belongs to a table means nothing outside of tables.
//
// The open paragraph has to end before each call.
class HtmlTableReader {
public:
    using Attributes = std::vector<HtmlAttribute>;

    // All belong to the caller. What was copied has the lines that an attribute of old pages asks
    // for; pages that are opened do without.
    HtmlTableReader(StoryBuilder& builder, const qro_write::FormatManager& formats,
                    const HtmlStyles& styles, bool isCopy)
        : builder_(builder),
          formats_(formats),
          cssFormats_(formats),
          styles_(styles),
          isCopy_(isCopy) {}

    // The "align" attribute of the block that tables stand in; empty behind it.
    void SetAlignment(std::u16string_view align);
    void BeginTable(const Attributes& attributes, bool isRightToLeft);
    void EndTable();
    void AddColumns(const Attributes& attributes);
    void BeginRow(const Attributes& attributes);
    void EndRow();
    void BeginCell(const Attributes& attributes, bool isHeader);
    // The last cell that a row has room for takes the text of all that follow.
    void EndCell();

    bool IsTableOpen() const { return !tables_.empty(); }
    // The innermost table.
    bool IsRightToLeft() const { return tables_.back().format.GetLogicalBidi(); }
    // Whether text has no cell to go into, though it stands in a table.
    bool IsBetweenCells() const {
        return flattenedTables_ == 0 && !tables_.empty() && tables_.back().hasRows &&
               !tables_.back().isCellOpen;
    }
    size_t GetOpenCellCount() const;
    // Whether an open cell, or a table around it, has a coloured background.
    bool IsOnColor() const;

private:
    // A cell that goes on in the rows below.
    struct Continuation {
        int rows = 0;  // still to come
        int columns = 1;
        int format = -1;
    };

    struct Table {
        qro_write::TableFormat format;
        qro_write::RowFormat rowFormat;
        qro_write::CellFormat cellFormat;
        int rowSpan = 1;  // of the open cell
        std::vector<qro_write::TableWidth> columnWidths;
        // By the columns in which they begin.
        std::vector<Continuation> continuations;
        int column = 0;  // where the open or the next cell of the row begins
        bool hasRows = false;
        bool isRowOpen = false;
        bool hasCells = false;  // in the open row
        bool isCellOpen = false;
    };

    // Null outside tables, and in those too deep to stand in the document.
    Table* GetTable();
    void AddOldLines(const Attributes& attributes, qro_write::TableFormat& format) const;
    static bool IsRowFull(const Table& table);
    void CloseCell(Table& table);
    void ReadCellAttributes(const Attributes& attributes, bool isHeader, Table& table) const;
    // Adds the cells of rows above that reach the next column; with `toEnd` all that there are.
    void AddContinuations(Table& table, bool toEnd);
    void AddEmptyCell(Table& table, int format, int columns);

    StoryBuilder& builder_;
    const qro_write::FormatManager& formats_;
    const CssFormats cssFormats_;
    const HtmlStyles& styles_;
    const bool isCopy_;
    std::vector<Table> tables_;
    int flattenedTables_ = 0;
    int continuationCount_ = 0;
    std::optional<int> alignment_;
};

}  // namespace qro_write_filter

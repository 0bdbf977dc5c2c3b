#pragma once

#include <optional>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/rtf/formats/TextState.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class RTFContext;
class StoryBuilder;

// The tables of one story. The file has no word for them: a paragraph says how deep in tables it
// stands, \cell and \row end what is open, and the definition of a row stands before or behind it.
class RTFTables : public qro_base::NonCopyable {
public:
    explicit RTFTables(StoryBuilder& builder) : builder_(builder) {}

    // The definition that words are about, of a row at that depth, from 1 on.
    RowState& GetRow(int depth);
    // \trowd.
    void BeginDefinition(int depth);

    // In how many tables a paragraph of this state stands.
    int FindDepth(const ParagraphState& paragraph) const;
    // Opens and closes tables, so that a paragraph at that depth can end.
    void MakePlace(int depth, RTFContext& context);
    // Whether the next cell to end, of a table at that depth, is merged with the one before it.
    bool IsInMergedCell(int depth) const;
    // \cell and \nestcell, behind the last paragraph of the cell.
    void EndCell();
    // \row and \nestrow.
    void EndRow(int depth, RTFContext& context);
    void EndTables(RTFContext& context) { SetDepth(0, context); }

    int GetDepth() const { return static_cast<int>(tables_.size()); }

private:
    struct Definition {
        RowState row;
        // It is that of the row that is being read, and not of the one above.
        bool isNew = false;
    };

    struct Table {
        int cellCount = 0;  // of the open row, the merged ones included
        // Those of them that are parts of the cell before them.
        std::vector<int> mergedCells;
        // What the rows say about the table, the last one holds.
        int format = -1;
        std::optional<qro_write::TablePosition> position;
        // One for each row that has ended.
        std::vector<int> leftEdges;
    };

    void SetDepth(int depth, RTFContext& context);
    void CloseTable(RTFContext& context);
    // Rows with another anchor belong to another table.
    bool HasOtherAnchor() const;
    int MakeTableFormat(const RowState& row, RTFContext& context) const;
    std::vector<int> MakeCellFormats(const RowState& row, const Table& table,
                                     RTFContext& context) const;
    int MakeCellFormat(const CellState& cell, float width, RTFContext& context) const;
    // Rows that begin further right than others leave room there.
    void IndentRows(const Table& table, RTFContext& context) const;

    StoryBuilder& builder_;
    std::vector<Definition> definitions_;
    std::vector<Table> tables_;
};

}  // namespace qro_write_filter

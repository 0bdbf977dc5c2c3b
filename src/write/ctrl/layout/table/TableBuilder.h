#pragma once

#include <array>
#include <map>
#include <vector>

#include "text/formats/Border.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/model/formats/Margins.h"

namespace qro_write {
class RowHeight;
}

namespace qro_write_ctrl {

struct AnchorInfo;

// Lays a table out, row by row.
class TableLayout::Builder {
public:
    Builder(TableLayout& table, LayoutContext& context, IWriteParagraphReader& reader);

    // Finds the columns for the place where layout is now. Comes before the first run.
    void FitGrid();
    void Run();
    void RunStaleRows();

private:
    // What the table says about its cells, or an exception to it for one row.
    struct Settings {
        qro_write::Margins margins;
        const qro_text::Border* border = nullptr;  // null for none
        float cellSpacing = 0;
    };
    struct Line {
        const qro_text::BorderLine* line = nullptr;
        float width = 0;
    };
    // Where a merged cell ends. It has the lower line of its last part.
    struct MergedEnd {
        int row = -1;
        Line bottom;
    };

    void FindHiddenRows();
    void TakeHiddenRows();
    // Gives the grid a column for each that a cell covers.
    void RepairGrid();
    int CountNeededColumns() const;
    void FitPaper();
    float GetRoomOnPaper(const AnchorInfo& anchor) const;
    void WidenColumns();
    float GetAvailableWidth() const;
    Settings ReadSettings() const;
    Settings ReadSettings(const qro_write::RowNode& row) const;

    // Answers the height of the row. It takes the place of the one that had the index.
    float AddRow(int index, float y);
    void PlaceRow(std::unique_ptr<RowLayout> row);
    // What the row above hands on to the next one.
    void TakeBorders(int rowIndex);
    void SetColumns(RowLayout& row, const std::vector<float>& edges) const;
    void LayoutRow(RowLayout& row, const Settings& settings, float cellSpacing);
    // The merged cells that go no further than the row become finished.
    void FinishMergedCells(int rowIndex, const qro_write::Margins& margins);

    // Borders and margins.

    // Those of the row's cells, in info_. Its own lines go to the row.
    void InformRowLayoutInfo(RowLayout& row, const Settings& settings, bool separated);
    CellLayoutInfo MakeCellLayoutInfo(const Settings& settings, bool isFirst, bool isLast,
                                      const RowLayout& row, const qro_write::CellNode& cell) const;
    void FindMergedEnds(const qro_write::RowNode& row);
    Line GetTableLine(const qro_text::Border* border, qro_text::BORDER_TYPE::Enum side) const;
    Line GetCellLine(int index) const;

    TableLayout& table_;
    LayoutContext& context_;
    IWriteParagraphReader& reader_;
    const qro_write::FormatManager& formats_;
    qro_write_filter::WriteFormatResolveHandler& resolver_;
    TableLayoutState state_;
    Settings settings_;
    std::vector<float> edges_;
    std::vector<bool> hiddenRows_;
    int firstRow_ = -1;  // that isn't hidden
    int lastRow_ = -1;
    bool headerEnded_ = false;
    RowLayoutInfo info_;                                          // of the row being laid out
    std::map<const qro_write::CellNode*, MergedEnd> mergedEnds_;  // of the row's merged cells
};

}  // namespace qro_write_ctrl

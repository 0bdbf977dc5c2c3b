#pragma once

#include <vector>

#include "ctrl/layout/CompositeLayout.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/table/RowLayoutInfo.h"
#include "write/model/Forward.h"

namespace qro_text {
class BorderLine;
}
namespace qro_write {
class RowHeight;
}

namespace qro_write_ctrl {

class CellLayout;
class IWriteParagraphReader;
class LayoutContext;
class TableLayout;

// A row of a table at its full height. It has a cell for each one that starts in it, in the order
// in which they are seen.
class RowLayout final : public qro_ctrl::CompositeLayout {
public:
    // The table's lines as they apply to the row; null where there is none.
    struct TableLines {
        const qro_text::BorderLine* left = nullptr;
        const qro_text::BorderLine* right = nullptr;
        const qro_text::BorderLine* top = nullptr;
        const qro_text::BorderLine* bottom = nullptr;
        const qro_text::BorderLine* insideH = nullptr;
        const qro_text::BorderLine* insideV = nullptr;
    };

    // Widths on which the row below depends.
    struct HandedBorders {
        float bottom = 0;
        float insideV = 0;
        float insideH = 0;
    };

    RowLayout(qro_write::RowNode& node, int rowIndex);

    RowLayout* Clone() const override { return nullptr; }
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::ROW; }
    const char* GetName() const override { return "RowLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }
    bool IsContentInvalid() const override { return contentInvalid_; }
    void InvalidateContent() override { contentInvalid_ = true; }
    void ValidateContent() override { contentInvalid_ = false; }
    bool IsChildrenStacked() override { return false; }
    void ModelToView(qro_ctrl::M2VParam& param) override;

    // Lay out the cells, then fix the row's height. Cells that cover more columns than there are
    // edges end at the last one.
    void LayoutCombined(LayoutContext& context, IWriteParagraphReader& reader,
                        const std::vector<float>& edges, bool rightToLeft,
                        const RowLayoutInfo& info, int startColumn, int endColumn, float lineLength,
                        float bottomLimit);
    void LayoutSeparated(LayoutContext& context, IWriteParagraphReader& reader,
                         const std::vector<float>& edges, bool rightToLeft, float cellSpacing,
                         const RowLayoutInfo& info, bool isFirstRow, bool isLastRow,
                         int startColumn, int endColumn, float lineLength, float bottomLimit);
    void LayoutCombinedAfter(LayoutContext& context, IWriteParagraphReader& reader,
                             TableLayout& table, const qro_write::RowHeight* height,
                             const RowLayoutInfo& info);
    void LayoutSeparatedAfter(LayoutContext& context, IWriteParagraphReader& reader,
                              TableLayout& table, const qro_write::RowHeight* height,
                              const RowLayoutInfo& info, bool isLastRow);
    // After the contents of cells have changed.
    void UpdateRowHeight(LayoutContext& context, TableLayout& table);

    // Null for an index without a cell.
    CellLayout* GetCell(int index) const;
    // The cell that starts at a grid column; null when there is none.
    CellLayout* FindChild(int column) const;
    qro_write::RowNode& GetRowNode() const { return node_; }

    const int cellCount;  // of the node, when the row was laid out
    int rowIndex;         // in the table
    // In the table's column edges.
    int startGridColumn = 0;
    int endGridColumn = 0;
    TableLines tableLines;
    HandedBorders handedBorders;
    float topMargin = 0;  // the greatest of the cells
    float bottomMargin = 0;
    float topInset = 0;  // from the row's edge to the text of its cells
    float bottomInset = 0;
    float cellSpacing = 0;       // 0 for combined borders
    float specifiedHeight = -1;  // -1 when the row has none
    bool canSplit = true;        // between pages
    bool exactHeight = false;
    bool hasHeightRule = false;
    bool separated = false;        // the borders
    bool hasRestartCell = false;   // a cell is merged with cells below
    bool hasContinueCell = false;  // a cell of a row above reaches into this one
    bool repeatedHeader = false;
    bool hasVerticalText = false;
    bool hidden = false;   // has no cells and no height
    bool mayHide = false;  // is hidden as soon as all of its text is
    bool hasNumbering = false;

private:
    // Makes the cells that start in the row.
    void LayoutCells(LayoutContext& context, IWriteParagraphReader& reader,
                     const std::vector<float>& edges, bool rightToLeft, const RowLayoutInfo& info,
                     float lineLength, float bottomLimit);
    void PlaceCell(CellLayout& cell, const std::vector<float>& edges, const CellLayoutInfo& info,
                   float tableTopBorder, bool isFirst, bool isLast) const;
    void ApplyHeightRule(const qro_write::RowHeight* height);
    // Makes the row and its cells as high as their contents and the rule ask for, together with the
    // merged cells that end here. Upright text is laid out again for the height; without a reader
    // it stays.
    void FitHeight(LayoutContext& context, IWriteParagraphReader* reader, const TableLayout& table,
                   const std::vector<CellLayout*>& endingCells);

    qro_write::RowNode& node_;
    float ruleInset_ = 0;   // what a specified height doesn't include
    float spaceBelow_ = 0;  // between the cells and the row's lower edge
    bool invalid_ = false;
    bool contentInvalid_ = false;
};

}  // namespace qro_write_ctrl

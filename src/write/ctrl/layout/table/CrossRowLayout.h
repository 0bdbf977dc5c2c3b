#pragma once

#include "ctrl/layout/CompositeLayout.h"
#include "write/ctrl/layout/LayoutTypes.h"

namespace qro_write_ctrl {

class CrossCellLayout;
class CrossTableLayoutRef;
class IWriteParagraphReader;
class LayoutContext;
class RowLayout;

// The piece of a table row that stands on one page, when the row goes on on the next. It has a
// piece of each cell, also of those that reach down from rows above.
class CrossRowLayout final : public qro_ctrl::CompositeLayout {
public:
    // The piece before, null for the first one, is looked at only during layout.
    CrossRowLayout(CrossTableLayoutRef& crossTable, RowLayout& row, CrossRowLayout* previous,
                   int rowIndex);

    CrossRowLayout* Clone() const override { return nullptr; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::CROSS_ROW; }
    const char* GetName() const override { return "CrossRowLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsChildrenStacked() override { return false; }
    void ModelToView(qro_ctrl::M2VParam& param) override;

    // Sets the height. RESULT_NO_ROOM when a cell could place nothing: the piece is then empty.
    // Merged cells go on from `mergeSource`, which may be null: the row above on the same page with
    // `mergeSourceAbove`, else the last one of the page before.
    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader, float available,
                        CrossRowLayout* mergeSource, bool mergeSourceAbove);
    // No row stands below the piece on its page: cells that reach into rows below end here, too.
    void EndPage(const LayoutContext& context);

    // Null for an index without a cell.
    CrossCellLayout* GetCell(int index) const;
    RowLayout& GetRowLayout() const { return row_; }
    CrossTableLayoutRef& GetCrossTable() const { return crossTable_; }
    int GetRowIndex() const { return rowIndex_; }
    // Whether every cell that ends in this row has shown all of its content, with or without the
    // cells that reach into rows below.
    bool IsEnd() const { return end_; }
    bool IsEndExceptMergedCells() const;
    // Whether other rows may follow on the page: no cell has filled it.
    bool LeavesRoom() const;

private:
    class Filler;

    CrossTableLayoutRef& crossTable_;
    RowLayout& row_;
    CrossRowLayout* previous_;
    int rowIndex_;
    bool end_ = false;
};

}  // namespace qro_write_ctrl

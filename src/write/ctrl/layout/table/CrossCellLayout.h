#pragma once

#include <memory>

#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"

namespace qro_write_ctrl {

class CellLayout;
class IWriteParagraphReader;
class LayoutContext;
class RowLayout;

// The piece of a table cell that stands on one page, when its row goes on on the next.
class CrossCellLayout final : public FloatingContainerLayout {
public:
    // The piece before, null for the first one, is looked at only during layout.
    CrossCellLayout(RowLayout& row, std::shared_ptr<CellLayout> cell, CrossCellLayout* previous);
    ~CrossCellLayout() override;

    int GetPos() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::CROSS_CELL; }
    const char* GetName() const override { return "CellLayoutRef"; }
    qro_text::Node* GetNode() const override;
    void ModelToView(qro_ctrl::M2VParam& param) override;

    // Spare the floating tables, which leave the list only; RemoveAll then deletes all that floats.
    void RemoveChildren(int from) override;
    void RemoveAll() override;

    bool IsLeftLimit(const FloatingLayout& layout) const override;
    bool IsRightLimit(const FloatingLayout& layout) const override;
    bool IsTopLimit(const FloatingLayout& layout) const override;
    bool IsBottomLimit(const FloatingLayout& layout) const override;

    // RESULT_NO_ROOM without children means that nothing of the cell fits.
    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader, float available);

    RowLayout& GetRowLayout() const { return row_; }
    CellLayout& GetCellLayout() const { return *cell_; }
    // The cell's child with which the next piece goes on, -1 when nothing is left.
    int GetNextBlockIndex() const { return nextBlockIndex_; }
    bool IsEnd() const { return end_; }
    bool IsLastParagraphLayoutRTL() const;

private:
    // Places the next part of a nested table that the piece before has started. Answers whether the
    // text goes on behind the table.
    bool ContinueTable(LayoutContext& context, IWriteParagraphReader& reader, float available,
                       LayoutResult& result);
    int FindChildBlockIndex(int from, int position) const;

    RowLayout& row_;
    std::shared_ptr<CellLayout> cell_;  // with its table
    CrossCellLayout* previous_;
    int nextBlockIndex_ = -1;
    bool end_ = false;
    // Where the next piece goes on: at a position, and before that in a table. The table may belong
    // to an earlier piece, when this one had no room for it.
    int nextPosition_;
    qro_ctrl::AbstractLayout* unfinishedTable_ = nullptr;
};

}  // namespace qro_write_ctrl

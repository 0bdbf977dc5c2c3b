#pragma once

#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/table/RowLayoutInfo.h"

namespace qro_write_ctrl {

class IWriteParagraphReader;
class LayoutContext;

// A table cell, with the objects that float in it. Its children are paragraphs and references to
// tables.
class CellLayout final : public FloatingContainerLayout {
public:
    // Null where there is none.
    struct CellBorders {
        const qro_text::BorderLine* left = nullptr;
        const qro_text::BorderLine* right = nullptr;
        const qro_text::BorderLine* top = nullptr;
        const qro_text::BorderLine* bottom = nullptr;
        const qro_text::BorderLine* diagonal1 = nullptr;
        const qro_text::BorderLine* diagonal2 = nullptr;
    };
    enum VerticalAlignment : int { ALIGN_TOP = 0, ALIGN_CENTER = 1, ALIGN_BOTTOM = 2 };

    CellLayout(qro_write::CellNode& node, int rowIndex);
    ~CellLayout() override;

    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::CELL; }
    const char* GetName() const override { return "CellLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }
    bool IsContentInvalid() const override { return contentInvalid_; }
    void InvalidateContent() override { contentInvalid_ = true; }
    void ValidateContent() override { contentInvalid_ = false; }

    void ModelToView(qro_ctrl::M2VParam& param) override;

    // Spare the floating tables, which leave the list only.
    void RemoveChildren(int from) override;
    void RemoveAll() override;

    bool IsLeftLimit(const FloatingLayout& layout) const override;
    bool IsRightLimit(const FloatingLayout& layout) const override;
    bool IsTopLimit(const FloatingLayout& layout) const override;
    bool IsBottomLimit(const FloatingLayout& layout) const override;

    // Upright text may use the line length, other text ends at the bottom limit. RESULT_NO_ROOM
    // when the content didn't fit.
    LayoutResult LayoutCombined(LayoutContext& context, IWriteParagraphReader& reader,
                                int startPosition, const CellLayoutInfo& info, float topInset,
                                float lineLength, float bottomLimit);
    LayoutResult LayoutSeparated(LayoutContext& context, IWriteParagraphReader& reader,
                                 int startPosition, const CellLayoutInfo& info, float lineLength,
                                 float bottomLimit);
    LayoutResult LayoutChildren(LayoutContext& context, IWriteParagraphReader& reader,
                                qro_text::TextDirectionValue::DIRECTION direction,
                                int startPosition, float lineLength, float bottomLimit);

    // The nearest child behind or before the index that doesn't float; null when there is none.
    qro_ctrl::AbstractLayout* GetNextChild(int index, bool forward) const;
    qro_write::CellNode& GetCellNode() const { return node_; }

    CellBorders cellBorders;
    float leftMargin = 0;
    float topMargin = 0;
    float rightMargin = 0;
    float bottomMargin = 0;
    float leftInset = 0;  // from the cell's edge to its text
    float topInset = 0;
    float rightInset = 0;
    float bottomInset = 0;
    int firstRowIndex;  // the rows that the cell covers
    int lastRowIndex;
    int startGridColumn = 0;  // in the table's column edges
    int endGridColumn = 0;
    int vMergeState = CellLayoutInfo::MERGE_NONE;
    int verticalAlignment = ALIGN_CENTER;
    bool pageBreakBefore = false;
    bool hasNumbering = false;

private:
    void ApplyInfo(const CellLayoutInfo& info);
    LayoutResult LayoutContent(LayoutContext& context, IWriteParagraphReader& reader,
                               int startPosition, float lineLength, float bottomLimit);

    qro_write::CellNode& node_;
    bool invalid_ = false;
    bool contentInvalid_ = false;
};

}  // namespace qro_write_ctrl

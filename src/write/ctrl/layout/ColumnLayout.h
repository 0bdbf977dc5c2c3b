#pragma once

#include <vector>

#include "common/graphics/Rect.h"
#include "ctrl/CompositeLayout.h"
#include "write/ctrl/layout/LayoutTypes.h"

namespace qro_write_ctrl {

struct AnchorInfo;
class FloatingContainerLayout;
class FloatingLayout;
class FrameLayout;
class IWriteParagraphReader;
class LayoutContext;
class ParagraphLayout;
class TableLayout;

// A column of text on a page. Its children are paragraphs and references to tables in the order of
// the text, and the floating tables and frames that stand between them; those belong to the page.
class ColumnLayout final : public qro_ctrl::CompositeLayout {
public:
    // The place that a flow of paragraphs has reached: that of the column, or of a frame in it.
    struct LayoutPosition {
        float baseX = 0;
        float baseY = 0;
        float maxWidth = 0;
        float maxHeight = 0;
        float x = 0;  // of the next paragraph
        float y = 0;
        float availableWidth = 0;  // for the next paragraph
        float availableHeight = 0;
        float remaining = 0;  // in the direction in which paragraphs follow each other
    };

    explicit ColumnLayout(qro_text::Node& node);
    ~ColumnLayout() override;

    ColumnLayout* Clone() const override { return nullptr; }
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::COLUMN; }
    const char* GetName() const override { return "ColumnLayout"; }
    qro_text::Node* GetNode() const override { return &node_; }
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }

    void Pack() override;
    // Spare the floating tables and frames, which leave the list only.
    void RemoveChildren(int from) override;
    void RemoveAll() override;

    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader, bool singleColumn,
                        int startPosition, float x, float y, float width, float height);

    // Also tells the context that the page isn't empty any more.
    void AddChild(LayoutContext& context, qro_ctrl::AbstractLayout* child);
    // The nearest child behind or before the index that doesn't float; null when there is none.
    qro_ctrl::AbstractLayout* GetNextChild(int index, bool forward) const;
    bool IsLastParagraphLayoutRTL() const;
    // Of the column's first character, also when it holds none.
    int GetStartPosition() const { return startPosition_; }

private:
    class Flow;

    // These answer whether the page has to be laid out again.
    bool PushFloatingLayout(LayoutContext& context, FloatingLayout& layout,
                            const LayoutPosition& position, const AnchorInfo& anchor,
                            bool singleColumn);
    bool AddFloatingFrameLayout(LayoutContext& context, FrameLayout* frame,
                                FloatingContainerLayout& container,
                                const ParagraphLayout* dropCapParagraph,
                                const LayoutPosition& position, AnchorInfo& anchor,
                                bool singleColumn);
    qro_graphics::Rect ReCalculateNoneTableWrappingBounds(
        LayoutContext& context, const LayoutPosition& position, AnchorInfo& anchor,
        const FloatingContainerLayout& container, const FrameLayout* frame,
        const TableLayout& table, float x, float y, float room) const;

    qro_text::Node& node_;
    int startPosition_ = -1;
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl

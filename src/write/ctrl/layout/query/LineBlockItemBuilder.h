/*
 * Turns one text into a flat list of items. The class derives privately from TextWalker and
 * overrides its hooks, so the walk drives it: for glyphs, breaks, tabs, shapes and the like the
 * walker calls back, and the hooks fill or adjust the caller's vector.
 */
#pragma once

#include <vector>

#include "write/ctrl/layout/query/LayoutParamContext.h"
#include "write/ctrl/layout/lines/TextWalker.h"

namespace qro_drawing_ctrl {
class ShapeLayout;
}

namespace qro_write_ctrl {

class WriteTextLayout;

// Finds the places of single characters in the text on top of a query's hit chain.
class LineBlockItemBuilder final : private TextWalker {
public:
    using LineBlockItem = LayoutParamContext::LineBlockItem;

    LineBlockItemBuilder(LayoutParamContext& context, std::vector<LineBlockItem>& items);

    void Build();

private:
    LineBlockItem& AddItem(int kind, float x, float width);
    qro_drawing_ctrl::ShapeLayout* FindInlineShape() const;
    void Justify(LineBlockItem& item);
    void ShareClusters();

    void BeginCharacter() override;
    void AddText(const TextPen::Glyph& glyph) override;
    void AddInvisibleText() override;
    void AddBreak(char16_t mark, float x, float width) override;
    void AddTab(const TextPen::TabStep& step) override;
    void AddNoteNumber() override;
    void AddShape() override;
    void AddComment() override;
    size_t GetItemCount() const override { return items_.size(); }
    void WidenLastItem(float amount) override;
    void MoveTabContent(int tab, float amount) override;
    void CenterItems(size_t first, float amount) override;
    bool IsInMainFlow() const override;
    bool ShowsSoftHyphens() const override;

    // Held by reference like the item list, so both must outlive the builder.
    LayoutParamContext& context_;
    // The caller's own list; GetItemCount reports its full size, so entries present beforehand
    // would be counted too.
    std::vector<LineBlockItem>& items_;
    const WriteTextLayout& text_;
    // Const, like the reference to the text: a builder serves one text.
    const LayoutParamContext::DIRECTION direction_;
};

}  // namespace qro_write_ctrl

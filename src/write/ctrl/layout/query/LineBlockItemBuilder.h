#pragma once

#include <vector>

#include "common/JCValue.h"
#include "text/shaping/CharInfo.h"
#include "write/ctrl/layout/lines/LayoutParamContext.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/TextPen.h"

namespace qro_drawing_ctrl {
class ShapeLayout;
}

namespace qro_write_ctrl {

class WriteLineBlockLayout;
class WriteTextLayout;

// Finds the places of single characters in the text on top of a query's hit chain: leads a pen over
// them, as line building and drawing do.
class LineBlockItemBuilder {
public:
    using LineBlockItem = LayoutParamContext::LineBlockItem;

    LineBlockItemBuilder(LayoutParamContext& context, std::vector<LineBlockItem>& items);

    void Build();

private:
    TextPen::Settings MakePenSettings() const;
    const qro_write_filter::TabsInfo* FindTabs() const;
    // What justification adds to each of the places that it may widen.
    float CalcGap() const;
    bool InitReader(IWriteParagraphReader& reader) const;

    void AddCharacter();
    LineBlockItem& AddItem(int kind, float x, float width);
    void AddText(int kind);
    void AddTab();
    void AddBreak(char16_t mark);
    void AddNoteNumber();
    void AddShape();
    qro_drawing_ctrl::ShapeLayout* FindInlineShape() const;
    // Whether breaks take room in the story, and shapes float.
    bool IsInMainFlow() const;

    void Justify(LineBlockItem& item);
    void AdjustTabContentPosition();
    void UpdateItemsForTextSnaps();
    void ShareClusters();

    LayoutParamContext& context_;
    std::vector<LineBlockItem>& items_;
    IWriteParagraphReader& reader_;
    const WriteTextLayout& text_;
    const WriteLineBlockLayout& block_;
    const LayoutParamContext::DIRECTION direction_;
    const qro_common::JCValue::TYPE alignment_;
    const float gap_;
    int gapsLeft_;

    TabInfo tab_;
    TextPen pen_;
    int pendingTab_ = -1;   // the item of the tab that waits for the text behind it
    size_t cellStart_ = 0;  // the first item that has no cell of the grid yet
    float widened_ = 0;     // by justification so far; the pen doesn't know

    // The character being added.
    qro_text_ctrl::CharInfo c_;
    int nodeType_ = -1;
    int previousType_ = -1;
    bool formatChanged_ = false;
};

}  // namespace qro_write_ctrl

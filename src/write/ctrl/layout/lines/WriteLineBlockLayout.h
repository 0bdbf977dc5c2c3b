#pragma once

#include "common/JCValue.h"
#include "common/graphics/Rect.h"
#include "ctrl/layout/LineBlockLayout.h"
#include "text/formats/ParagraphValue.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/lines/TabInfo.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class LineContext;
class M2VParam;
struct ParagraphText;
class WriteMathLayout;

// A line, or the part of one between two floating objects. Its children are text, equations, and at
// the start of a list item its number.
class WriteLineBlockLayout final : public qro_text_ctrl::LineBlockLayout {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    explicit WriteLineBlockLayout(qro_text::ParagraphNode& node) : LineBlockLayout(node) {}
    WriteLineBlockLayout(const WriteLineBlockLayout& other) = default;

    WriteLineBlockLayout* Clone() const override { return new WriteLineBlockLayout(*this); }
    // Without the number.
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::LINE_BLOCK; }
    const char* GetName() const override { return "WriteLineBlockLayout"; }
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    // The text from the position on.
    LayoutResult Layout(LineContext& context, const ParagraphText& text, int position, TabInfo tab,
                        const qro_graphics::Rect& area);

    // Places the block within its line or span, which has that length.
    void ParaAlignLayoutBounds(qro_common::JCValue::TYPE alignment, DIRECTION direction,
                               float length);
    // Aligns the items with the line's text. The thickness is the line's height, or the width of an
    // upright one.
    void TextAlignLayoutBounds(DIRECTION direction, qro_text::ParagraphValue::TextAlign alignment,
                               float lineThickness, float lineAscent, float lineDescent);

    // Whether it begins with a list number, and how many items that takes.
    bool GetHasNumbering() const { return hasNumbering_; }
    int GetNumberingItemCount() const { return numberingItemCount_; }
    bool GetRightToLeft() const { return rightToLeft_; }
    bool GetHasRightToLeftContent() const { return hasRightToLeftContent_; }
    // The last line of a paragraph, for one, may not.
    bool GetMayBeJustified() const { return mayBeJustified_; }
    // Along the line, before the alignment moved it.
    float GetUnalignedX() const { return unalignedX_; }
    // Where an item begins, and the last place for a stop, as its tabs count.
    float GetTabOrigin(const qro_text_ctrl::LineBlockItemLayout& item, DIRECTION direction) const;
    float GetTabLimit() const { return tabLimit_; }

private:
    class Filler;

    // The index of the item that answers a query, -1 when none does.
    int FindItem(M2VParam& query) const;
    // The equation, if the block shows nothing else and it is displayed as a paragraph.
    const WriteMathLayout* GetParagraphEquation() const;

    float unalignedX_ = 0;
    float tabOrigin_ = 0;
    float tabLimit_ = 0;
    int numberingItemCount_ = 0;
    bool hasNumbering_ = false;
    bool rightToLeft_ = false;
    bool hasRightToLeftContent_ = false;
    bool mayBeJustified_ = false;
};

}  // namespace qro_write_ctrl

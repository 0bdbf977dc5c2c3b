#pragma once

#include <vector>

#include "common/graphics/Rect.h"
#include "ctrl/layout/CompositeLayout.h"
#include "text/formats/ParagraphValue.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutTypes.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class LineContext;
struct ParagraphText;
class WriteLineBlockLayout;

// A line of a paragraph. Its children are blocks: one, or one for each gap between floating
// objects.
class LineLayout final : public qro_ctrl::CompositeLayout {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    explicit LineLayout(qro_text::ParagraphNode& node);
    // Clones the blocks.
    LineLayout(const LineLayout& other) = default;

    LineLayout* Clone() const override { return new LineLayout(*this); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::LINE; }
    const char* GetName() const override { return "LineLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    // The text from the position on. The indent is that of the line from the paragraph's indent
    // origin.
    LayoutResult Layout(LineContext& context, const ParagraphText& text, int position, float indent,
                        const qro_graphics::Rect& area);
    // Lays a horizontal line out again where it stands, into the free spans of its page or cell.
    LayoutResult LayoutLineBlocks(LineContext& context, const ParagraphText& text, int position,
                                  float indent, float height,
                                  const std::vector<qro_graphics::Rect>& spans);

    // Align the blocks in the line, then the line in the height that the paragraph gives it.
    void TextAlignLayoutBounds(qro_text::ParagraphValue::TextAlign alignment, DIRECTION direction);
    void LineAlignLayoutBounds(qro_text::ParagraphValue::TextAlign alignment, DIRECTION direction,
                               int rule, float multiple, bool grid, float lineHeight);

    WriteLineBlockLayout* GetBlock(int index) const;
    // Without trailing white space unless told otherwise.
    float GetContentWidth(bool includeTrailing) const;
    // Whether the line begins with a list number.
    bool IsNumberingSetted() const;

    // Together the height of the text, without the line spacing.
    float GetAscent() const { return ascent_; }
    float GetDescent() const { return descent_; }
    bool GetRightToLeft() const { return rightToLeft_; }
    // Whether the line ended with the mark of a break.
    bool GetEndedByBreakMark() const { return endedByBreakMark_; }
    void SetEndedByBreakMark(bool ended) { endedByBreakMark_ = ended; }

private:
    void AddBlock(WriteLineBlockLayout* block);
    void LineAlignHeight(qro_text::ParagraphValue::TextAlign alignment, int rule, float multiple,
                         float lineHeight);
    void LineAlignWidth(qro_text::ParagraphValue::TextAlign alignment, float lineWidth);

    qro_text::ParagraphNode& node_;
    float ascent_ = 0;
    float descent_ = 0;
    bool rightToLeft_ = false;
    bool invalid_ = false;
    bool endedByBreakMark_ = false;
};

}  // namespace qro_write_ctrl

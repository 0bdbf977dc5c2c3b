/*
 * Fills a line of a paragraph with blocks of text and aligns them. Layout makes one block over the
 * whole length. LayoutLineBlocks replaces it by a block for each usable span, and needs the
 * position and width that Layout gave the line. TextAlignLayoutBounds then aligns the blocks with
 * each other, and LineAlignLayoutBounds comes last and fits the line into the height that the
 * paragraph chose. All of them share the line's ascent and descent, which AddBlock gathers from
 * the blocks.
 */
#include "write/ctrl/layout/lines/LineLayout.h"

#include <algorithm>
#include <memory>

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/LineContext.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::ParagraphValue;
using qro_text::TextDirectionValue;

namespace {

// Whether the text behind a block belongs on another line.
bool endsLine(LayoutResult result) {
    switch (result) {
        case RESULT_END:
        case RESULT_PAGE_BREAK:
        case RESULT_SECTION_BREAK:
        case RESULT_COLUMN_BREAK:
        case RESULT_PARAGRAPH_BREAK:
        case RESULT_CLEARING_BREAK:
            return true;
        default:
            return false;
    }
}

// Tabs may stand beside an indent at the end of the line. A line that reaches over the margin has
// stops there, too.
float GetTabLimit(const ParagraphText& text, float lineEnd) {
    return std::max(text.availableLength, lineEnd);
}

}  // namespace

LineLayout::LineLayout(qro_text::ParagraphNode& node) : CompositeLayout(1), node_(node) {}

qro_text::Node* LineLayout::GetNode() const {
    return &node_;
}

WriteLineBlockLayout* LineLayout::GetBlock(int index) const {
    return static_cast<WriteLineBlockLayout*>(GetChild(index));
}

// Adds up the blocks alone; the gaps between the spans don't count.
float LineLayout::GetContentWidth(bool includeTrailing) const {
    float width = 0;
    for (int index = 0; index < GetChildCount(); ++index)
        width += GetBlock(index)->GetContentWidth(includeTrailing);
    return width;
}

bool LineLayout::IsNumberingSetted() const {
    return GetChildCount() > 0 && GetBlock(0)->GetHasNumbering();
}

// The greatest ascent and the greatest descent may come from different blocks. Blocks with 200 and
// 50, and with 180 and 80, give a line of 200 + 80 = 280, more than either has.
void LineLayout::AddBlock(WriteLineBlockLayout* block) {
    ascent_ = std::max(ascent_, block->GetAscent());
    descent_ = std::max(descent_, block->GetDescent());
    AddChild(block);
}

LayoutResult LineLayout::Layout(LineContext& context, const ParagraphText& text, int position,
                                float indent, const Rect& area) {
    const DIRECTION direction = text.direction;
    const auto origin = context.PushOrigin(area.x, area.y);
    SetX(area.x);
    SetY(area.y);
    rightToLeft_ = text.rightToLeft;
    auto block = std::make_unique<WriteLineBlockLayout>(node_);
    const FlowAxis axis(direction);
    const float length = axis.IsUpright() ? area.height : area.width;
    const LayoutResult result =
        block->Layout(context, text, position,
                      {.origin = indent, .rightLimit = GetTabLimit(text, indent + length)},
                      {0, 0, area.width, area.height});
    // The line keeps its full length however little text it holds; its thickness is that of the
    // block.
    axis.SetLength(*this, length);
    axis.SetThickness(*this, axis.GetThickness(*block));
    // The text begins at the lower end, so the block's place is turned round within the area. With
    // a height of 1000, a block of 300 at 0 moves to 700.
    if (direction == TextDirectionValue::BT_LR)
        block->SetY(area.height - block->GetHeight() - block->GetY());
    block->ParaAlignLayoutBounds(text.alignment, direction, length);
    if (text.rightToLeft)
        LayoutUtils::ChangeLayoutToRTL(*block, direction, area.width, area.height);
    AddBlock(block.release());
    return result;
}

LayoutResult LineLayout::LayoutLineBlocks(LineContext& context, const ParagraphText& text,
                                          int position, float indent, float height,
                                          const std::vector<Rect>& spans) {
    const auto origin = context.PushOrigin(GetX(), GetY());
    AnchorInfo& anchor = *context.anchors.Top();
    FootNoteLayoutBuilder* const notes = context.footNoteBuilder;
    // The text is read again from the same position, and notes from the earlier pass would be
    // listed twice.
    if (notes)
        notes->GetLineNotes().clear();
    RemoveAll();
    ascent_ = descent_ = 0;
    SetHeight(0);
    // Spans are relative to the page or cell.
    const float lineX = context.origins.Top().x - anchor.originX;
    // Turns the start of the first span into a distance from the column. With a span at 500,
    // originX 1000 and columnX 1200, the indent is 500 - 1200 + 1000 = 300.
    if (!spans.empty() && lineX < spans.front().x)
        anchor.columnIndent = spans.front().x - anchor.columnX + anchor.originX;

    constexpr float ROUNDING = 2;
    LayoutResult result = RESULT_NEXT;
    float lineHeight = 0;
    const int count = static_cast<int>(spans.size());
    for (int index = 0; index < count; ++index) {
        // Right-to-left text fills the last span first, so that the position still advances in
        // reading order.
        const Rect& span = spans[text.rightToLeft ? count - 1 - index : index];
        const float offset = span.x - lineX;
        const size_t noteCount = notes ? notes->GetLineNotes().size() : 0;
        auto block = std::make_unique<WriteLineBlockLayout>(node_);
        // Stops count from the margin, wherever the span begins.
        const float before = text.rightToLeft ? GetWidth() - offset - span.width : offset;
        // A span that ends before the margin has no stops behind its own end. With an indent of
        // 200, 1000 before the span and a width of 3000, the limit is 4200.
        const bool reachesMargin = before + span.width >= GetWidth() - ROUNDING;
        const TabInfo tab{.origin = indent + before,
                          .rightLimit = reachesMargin ? GetTabLimit(text, indent + GetWidth())
                                                      : indent + before + span.width};
        result = block->Layout(context, text, position, tab, {offset, 0, span.width, height});
        // This leaves before the height is set, so the line has the height 0 and maybe some
        // blocks. The result has to be checked before the line is used.
        if (result == RESULT_NO_ROOM)
            return result;
        // A span as wide as the line is exempt, because no wider place would follow further down,
        // and the line would stay empty there, too.
        if (context.lineFull && span.width < GetWidth() - ROUNDING) {
            // Not even one word fits here. The next span may be wider, or the next line.
            if (notes)
                notes->GetLineNotes().resize(noteCount);
            result = RESULT_NEXT;
            continue;
        }
        lineHeight = std::max(lineHeight, block->GetHeight());
        // Alignment and mirroring work within the span, so the block is counted from the span's
        // start for them and moved back afterwards.
        block->SetX(block->GetX() - offset);
        block->ParaAlignLayoutBounds(text.alignment, text.direction, span.width);
        if (text.rightToLeft)
            LayoutUtils::ChangeLayoutToRTL(*block, text.direction, span.width, height);
        block->SetX(block->GetX() + offset);
        // The next span goes on behind this block. A span that was skipped leaves the position as
        // it is.
        position += block->GetSize();
        AddBlock(block.release());
        if (endsLine(result) || context.line.endedByBreakMark)
            break;
    }
    SetHeight(lineHeight);
    return result;
}

void LineLayout::TextAlignLayoutBounds(ParagraphValue::TextAlign alignment, DIRECTION direction) {
    const float thickness = FlowAxis(direction).GetThickness(*this);
    for (int index = 0; index < GetChildCount(); ++index) {
        GetBlock(index)->TextAlignLayoutBounds(direction, alignment, thickness, ascent_, descent_);
    }
}

// In vertical text the alignment, the rule and the multiple have no effect: a grid centres the
// line, and otherwise the direction decides on the side.
void LineLayout::LineAlignLayoutBounds(ParagraphValue::TextAlign alignment, DIRECTION direction,
                                       int rule, float multiple, bool grid, float lineHeight) {
    if (!TextDirectionValue::IsVertical(direction))
        LineAlignHeight(alignment, rule, multiple, lineHeight);
    else if (direction == TextDirectionValue::BT_LR)
        LineAlignWidth(grid ? ParagraphValue::ALIGN_CENTER : ParagraphValue::ALIGN_BOTTOM,
                       lineHeight);
    else
        LineAlignWidth(grid ? ParagraphValue::ALIGN_CENTER : ParagraphValue::ALIGN_TOP, lineHeight);
}

void LineLayout::LineAlignHeight(ParagraphValue::TextAlign alignment, int rule, float multiple,
                                 float lineHeight) {
    constexpr float ASCENT_SHARE = 0.8f;  // of a line without text
    const float height = GetHeight();
    const float extra = lineHeight - height;
    if (extra == 0)
        return;
    const float textHeight = ascent_ + descent_;
    // Keeps the proportion of the two: a line of 400 that is pressed into 300 keeps three quarters
    // of each.
    const auto scale = [&] {
        const float factor = height > 0 ? lineHeight / height : 0;
        ascent_ *= factor;
        descent_ *= factor;
    };
    switch (alignment) {
        case ParagraphValue::ALIGN_CENTER:
            ascent_ += extra / 2;
            descent_ += extra / 2;
            break;
        case ParagraphValue::ALIGN_TOP:
            if (extra >= 0) {
                descent_ += extra;
            } else if (multiple == 1) {
                scale();
            } else {
                // What the line has above its text isn't multiplied. With a height of 300, ascent
                // 200, descent 60 and a multiple of 0.5, the ascent becomes 240 - 100 = 140 and
                // the descent 30. That makes 170, the height that CalcLineLayoutHeight gives for
                // these values.
                ascent_ = std::min(ascent_, (height - descent_) - ascent_ * (1 - multiple));
                descent_ *= multiple;
            }
            break;
        case ParagraphValue::ALIGN_BOTTOM:
            if (extra >= 0)
                ascent_ += extra;
            else
                scale();
            break;
        default:
            // Without text there is no proportion to keep, and the division below would be by
            // zero. A height of 240 is split into 192 and 48.
            if (rule == qro_text::ParagraphFormat::RULE_EXACT || textHeight == 0) {
                ascent_ = lineHeight * ASCENT_SHARE;
                descent_ = lineHeight - ascent_;
            } else {
                // Both grow in proportion, by the extra height together. With 200 and 50 and an
                // extra 100, the growth is 0.4, and they become 280 and 70.
                const float growth = extra / textHeight;
                ascent_ += ascent_ * growth;
                descent_ += descent_ * growth;
            }
    }
    for (int index = 0; index < GetChildCount(); ++index) {
        WriteLineBlockLayout& block = *GetBlock(index);
        // All blocks get the same baseline, descent_ above the lower edge of the line. With a line
        // of 300, a descent of 60, and a block of height 200 and descent 40, Y is 240 - 160 = 80.
        block.SetY((lineHeight - descent_) - (block.GetHeight() - block.GetDescent()));
    }
    SetHeight(lineHeight);
}

void LineLayout::LineAlignWidth(ParagraphValue::TextAlign alignment, float lineWidth) {
    const float extra = lineWidth - GetWidth();
    // Several blocks may still have to be brought to a common baseline when the width is right
    // already.
    if (extra == 0 && GetChildCount() < 2)
        return;
    const float blockAscent = ascent_;
    if (alignment == ParagraphValue::ALIGN_CENTER) {
        ascent_ += extra / 2;
        descent_ += extra / 2;
    } else {
        descent_ += extra;
    }
    for (int index = 0; index < GetChildCount(); ++index) {
        WriteLineBlockLayout& block = *GetBlock(index);
        switch (alignment) {
            case ParagraphValue::ALIGN_CENTER:
                block.SetX(extra / 2);
                break;
            case ParagraphValue::ALIGN_TOP:
                block.SetX(extra);
                break;
            default:
                // The block with the greatest ascent stands at 0, and the others are moved until
                // their baselines meet it: ascents of 200 and 150 give 0 and 50.
                block.SetX(blockAscent - block.GetAscent());
        }
    }
    SetWidth(lineWidth);
}

}  // namespace qro_write_ctrl

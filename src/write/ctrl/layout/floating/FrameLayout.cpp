/*
 * Works out the width and height of a text frame or drop cap from the frame record and the
 * children already laid out. The constructor limits the requested width to the paper, and
 * UpdateFrameLayout then settles the width before the height. NarrowParagraphs compares the
 * finished frame width with the width used for layout, so it belongs after the width has been set.
 */
#include "write/ctrl/layout/floating/FrameLayout.h"

#include <algorithm>

#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/RowHeight.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;
using qro_write::RowHeight;

namespace {

// Text outside the paper can't be read, nor can that in a frame narrower than a letter.
float getFixedWidth(const qro_write::Frame& frame, float paperWidth) {
    // A width of 19 gives 0, which leaves the width to the contents; 20 is kept, as far as the
    // paper allows.
    constexpr float NARROWEST = 20;
    return frame.GetWidth() < NARROWEST ? 0 : std::min(frame.GetWidth(), paperWidth);
}

}  // namespace

FrameLayout::FrameLayout(int startPosition, const qro_write::Frame& frame,
                         qro_text::TextDirectionValue::DIRECTION direction, float paperWidth)
    : CompositeLayout(1),
      startPosition_(startPosition),
      frame_(frame),
      fixedWidth_(getFixedWidth(frame, paperWidth)),
      stacked_(!qro_text::TextDirectionValue::IsVertical(direction)) {}

// A drop cap ignores the height rule, and its height is measured only if none has been set yet.
void FrameLayout::UpdateFrameLayout(float availableWidth) {
    UpdateFrameWidth(availableWidth);
    if (frame_.GetDropCap() == qro_write::Frame::DROP_CAP_NONE)
        UpdateFrameHeight();
    else if (GetHeight() <= 0)
        UpdateHeight();  // no paragraph stands beside it
}

void FrameLayout::UpdateFrameWidth(float availableWidth) {
    switch (frame_.GetAutomaticWidth()) {
        case 0:
            if (fixedWidth_ > 0) {
                SetWidth(fixedWidth_);
                break;
            }
            // Without a usable fixed width, the frame is sized as if the width were automatic.
            [[fallthrough]];
        case 1:
            AdjustWidthToContents(availableWidth);
            break;
        default:
            break;
    }
}

void FrameLayout::UpdateFrameHeight() {
    switch (frame_.GetHeightRule()) {
        case RowHeight::AUTOMATIC:
            UpdateHeight();
            break;
        case RowHeight::AT_LEAST:
            UpdateHeight();
            SetHeight(std::max(GetHeight(), frame_.GetHeight()));
            break;
        case RowHeight::EXACT:
            // The contents aren't measured, so they may be taller than the frame.
            SetHeight(frame_.GetHeight());
            break;
        default:
            break;
    }
}

void FrameLayout::AdjustWidthToContents(float availableWidth) {
    if (GetChildCount() == 0)
        return;
    // The first child decides the method. If it isn't a paragraph, the frame reaches to the right
    // edge of the child that extends furthest.
    if (GetChild(0)->GetType() != LayoutType::PARAGRAPH) {
        float width = 0;
        for (int index = 0; index < GetChildCount(); ++index) {
            const qro_ctrl::AbstractLayout* child = GetChild(index);
            width = std::max(width, child->GetX() + child->GetWidth());
        }
        SetWidth(width);
        return;
    }

    // This width stays unless the frame holds one paragraph with one line and one block.
    SetWidth(availableWidth);
    const auto& paragraph = static_cast<const ParagraphLayout&>(*GetChild(0));
    if (GetChildCount() != 1 || paragraph.GetChildCount() != 1 ||
        paragraph.GetLine(0)->GetChildCount() != 1)
        return;
    // The text moves to the frame's edge, whatever its alignment.
    WriteLineBlockLayout& block = *paragraph.GetLine(0)->GetBlock(0);
    block.SetX(block.GetRightToLeft() ? -block.GetExcludedWidth() : 0);
    // Keeps what the paragraph leaves free of the available width: 9000 - 8600 + 1200 gives 1600,
    // which is 400 of indent and 1200 of text.
    SetWidth(availableWidth - paragraph.GetWidth() + paragraph.GetContentWidth(false));
}

// The argument must be the width that the paragraphs were laid out in. Each call takes the
// difference off again, so it should run once per layout.
void FrameLayout::NarrowParagraphs(float layoutWidth) {
    if (!stacked_ || GetWidth() >= layoutWidth)
        return;
    for (int index = 0; index < GetChildCount(); ++index) {
        qro_ctrl::AbstractLayout& child = *GetChild(index);
        // With a layout width of 9000 and a frame of 1600, a paragraph of 8600 loses 7400 and
        // keeps 1200.
        if (child.GetType() == LayoutType::PARAGRAPH)
            child.SetWidth(std::max(child.GetWidth() - (layoutWidth - GetWidth()), 0.0f));
    }
}

}  // namespace qro_write_ctrl

#include "write/ctrl/render/WriteBaseRenderer.h"

#include <algorithm>

#include "base/MathUtil.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "text/formats/Border.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/render/BordersPainter.h"
#include "write/ctrl/render/RenderingUtils.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::BORDER_TYPE;
using qro_text::TextDirectionValue;

namespace {

// The rectangle without what stands above and below its text.
Rect Trim(const Rect& rect, float above, float below, TextDirectionValue::DIRECTION direction) {
    above = std::max(above, 0.0f);
    below = std::max(below, 0.0f);
    Rect trimmed = rect;
    if (TextDirectionValue::IsVertical(direction)) {
        trimmed.x += IsRightToLeftStack(direction) ? below : above;
        trimmed.width -= above + below;
    } else {
        trimmed.y += above;
        trimmed.height -= above + below;
    }
    return BorderUtils::RoundRect(trimmed);
}

// The sides that this paragraph draws of a box around several, as they are seen.
qro_text::Border GetDrawnBorder(const ParagraphLayout& paragraph, qro_text::Border border,
                                TextDirectionValue::DIRECTION direction) {
    if (!paragraph.HasFlag(ParagraphLayout::OPENS_BORDER))
        border.SetBorderIndex(BORDER_TYPE::TOP, border.GetBorderIndex(BORDER_TYPE::BETWEEN));
    if (!paragraph.HasFlag(ParagraphLayout::CLOSES_BORDER))
        border.SetBorderIndex(BORDER_TYPE::BOTTOM, -1);
    if (TextDirectionValue::IsVertical(direction))
        border.Rotate(IsRightToLeftStack(direction) ? 1 : 3);
    return border;
}

Rect Unite(const Rect& a, const Rect& b) {
    const float x = std::min(a.x, b.x);
    const float y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x,
            std::max(a.y + a.height, b.y + b.height) - y};
}

}  // namespace

void WriteBaseRenderer::DrawParagraphBorder(const ParagraphLayout& paragraph, const Rect& rect,
                                            int borderIndex, DIRECTION direction) {
    const bool opens = paragraph.HasFlag(ParagraphLayout::OPENS_BORDER);
    const bool closes = paragraph.HasFlag(ParagraphLayout::CLOSES_BORDER);
    const Rect box = Trim(rect, opens ? ToPixels(paragraph.GetSpaceBefore()) : 0,
                          closes ? ToPixels(paragraph.GetSpaceAfter()) : 0, direction);
    const qro_text::Border border =
        GetDrawnBorder(paragraph, *formats_.GetBorders().Get(borderIndex), direction);
    const BorderUtils::SideRects sides = BorderUtils::GetPixelBorderBounds(
        document_, border, BorderUtils::OUTSIDE, box, true, true, true, zoom_);
    BordersPainter::Paint(document_, *canvas_, border, colorScheme_, box, sides, zoom_);
}

void WriteBaseRenderer::DrawParagraphShade(const ParagraphLayout& paragraph,
                                           const qro_write::Shade& shade, const Rect& rect,
                                           int borderIndex, DIRECTION direction) {
    ShadeFormat format;
    RenderingUtils::SetShadeFormat(shade, format, colorScheme_);
    if (!ApplyShadeFormat(format, *fillAttribute_))
        return;
    const bool joins = paragraph.HasFlag(ParagraphLayout::JOINS_SHADE);
    const bool continues = paragraph.HasFlag(ParagraphLayout::CONTINUES_SHADE);
    Rect box = Trim(rect, joins ? 0 : ToPixels(paragraph.GetSpaceBefore()),
                    continues ? 0 : ToPixels(paragraph.GetSpaceAfter()), direction);
    if (borderIndex >= 0) {
        const qro_text::Border border =
            GetDrawnBorder(paragraph, *formats_.GetBorders().Get(borderIndex), direction);
        for (const Rect& line : BorderUtils::GetPixelBorderBounds(
                 document_, border, BorderUtils::OUTSIDE, box, true, true, true, zoom_)) {
            if (line.width > 0 && line.height > 0)
                box = Unite(box, line);
        }
    }
    canvas_->SetAttribute(fillAttribute_.get());
    canvas_->FillRect(box);
}

void WriteBaseRenderer::DrawShade(const qro_write::Shade& shade, const Rect& rect,
                                  const Rect& clip) {
    ShadeFormat format;
    RenderingUtils::SetShadeFormat(shade, format, colorScheme_);
    if (!ApplyShadeFormat(format, *fillAttribute_))
        return;
    Rect box = rect;
    // Patterns begin at the corner, and must not move with the clip.
    if (format.pattern == qro_write::Shade::SOLID) {
        box.x = std::max(rect.x, clip.x);
        box.y = std::max(rect.y, clip.y);
        box.width = std::min(rect.x + rect.width, clip.x + clip.width) - box.x;
        box.height = std::min(rect.y + rect.height, clip.y + clip.height) - box.y;
        if (box.width <= 0 || box.height <= 0)
            return;
    }
    canvas_->SetAttribute(fillAttribute_.get());
    canvas_->FillRect(BorderUtils::RoundRect(box));
}

void WriteBaseRenderer::DrawOutLine(const ParagraphLayout& paragraph, const Rect& area,
                                    const Rect& rect, DIRECTION direction) {
    constexpr float SIZE = 8;
    constexpr float DISTANCE = 12;
    constexpr uint32_t BLACK = 0xFF000000;
    if (TextDirectionValue::IsVertical(direction))
        return;
    const auto size = static_cast<float>(qro_base::MathUtil::Round(SIZE * zoom_));
    const auto distance = static_cast<float>(qro_base::MathUtil::Round(DISTANCE * zoom_));
    // Beside the first line.
    const Rect line =
        paragraph.GetChildCount() > 1 ? GetRegion(*paragraph.GetChild(0), rect) : rect;
    fillAttribute_->SetPatternStyle(qro_renderer::Attribute::PLAIN_PATTERN);
    fillAttribute_->SetColor(BLACK);
    canvas_->SetAttribute(fillAttribute_.get());
    canvas_->FillRect(area.x - distance, line.y + (line.height - size) / 2, size, size);
}

}  // namespace qro_write_ctrl

/*
 * Prepares the lines and side rectangles of a border and passes them to a BorderLinePainter that
 * lives just for one call, so the attribute of the canvas is restored on return. Whole boxes go
 * through PaintBox, which paints the four sides and then the diagonals in the space they leave.
 */
#include "write/ctrl/render/BordersPainter.h"

#include "write/ctrl/render/BorderLinePainter.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::BORDER_TYPE;

namespace {

void PaintBox(BorderLinePainter& painter, const BorderLines& lines, const Rect& box,
              const BorderUtils::SideRects& sides) {
    const BorderBox borderBox = {lines, sides};
    // Top and bottom come last, so they lie over the upright sides where these overlap at a
    // corner.
    for (const BORDER_TYPE::Enum side :
         {BORDER_TYPE::LEFT, BORDER_TYPE::RIGHT, BORDER_TYPE::TOP, BORDER_TYPE::BOTTOM})
        painter.PaintBorder(borderBox, side);

    const float left = sides[BORDER_TYPE::LEFT].width;
    const float top = sides[BORDER_TYPE::TOP].height;
    // With upright sides of 2 and horizontal ones of 3, a box of 100 x 50 leaves 96 x 44 for the
    // diagonals.
    painter.PaintDiagonals(
        lines, {box.x + left, box.y + top, box.width - left - sides[BORDER_TYPE::RIGHT].width,
                box.height - top - sides[BORDER_TYPE::BOTTOM].height});
}

}  // namespace

void BordersPainter::Paint(const qro_write::Document& document, qro_renderer::Canvas& canvas,
                           const qro_text::Border& border, const qro_common::ColorScheme* scheme,
                           const Rect& box, const BorderUtils::SideRects& sides, float zoom) {
    BorderLinePainter painter(canvas, scheme, zoom);
    PaintBox(painter, BorderUtils::GetLines(document, border), box, sides);
}

void BordersPainter::PaintSimple(const qro_write::Document& document, qro_renderer::Canvas& canvas,
                                 const qro_text::Border& border,
                                 const qro_common::ColorScheme* scheme, const Rect& rect) {
    const BorderLines lines = BorderUtils::GetLines(document, border);
    // Sets only the first rectangle, which is read back as that of TOP, so TOP must be the first
    // side.
    const BorderUtils::SideRects sides = {rect};
    // The zoom matters only to diagonals, which aren't painted here.
    BorderLinePainter(canvas, scheme, 1).PaintBorder({lines, sides}, BORDER_TYPE::TOP);
}

void BordersPainter::PaintTable(qro_renderer::Canvas& canvas, const BorderLines& lines,
                                const qro_common::ColorScheme* scheme, const Rect& box,
                                float zoom) {
    const auto getSize = [&](BORDER_TYPE::Enum side) {
        return BorderUtils::GetPixelSize(lines[side], zoom);
    };
    const auto left = static_cast<float>(getSize(BORDER_TYPE::LEFT) / 2);
    const auto right = static_cast<float>(getSize(BORDER_TYPE::RIGHT) / 2);
    // The outline grows by half a line to the left and right. For a box at 100 that is 200 wide,
    // with lines of 4, it starts at 98 and is 204 wide.
    const Rect outline =
        BorderUtils::RoundRect({box.x - left, box.y, box.width + left + right,
                                box.height + static_cast<float>(getSize(BORDER_TYPE::TOP))});
    const BorderUtils::SideRects sides = BorderUtils::GetPixelBorderBounds(
        lines, BorderUtils::INSIDE, outline, true, true, false, zoom);
    BorderLinePainter painter(canvas, scheme, zoom);
    PaintBox(painter, lines, outline, sides);
}

}  // namespace qro_write_ctrl

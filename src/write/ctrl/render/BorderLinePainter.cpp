/*
 * Draws one side or diagonal of a border at a time, choosing by style between plain fills, dashes,
 * zigzags and the strips of PaintMultiLineBorder. Sides fill the rectangle they are given, so
 * their thickness comes from there, while diagonals work theirs out from the line and the zoom.
 * All drawing shares one attribute and one stroke: Fill and UseStroke set them up and hand the
 * attribute to the canvas, so UseStroke has to come right before the lines that need it. The
 * attribute found on the canvas at construction is put back at destruction.
 */
#include "write/ctrl/render/BorderLinePainter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Saturate.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/DashPathEffect.h"
#include "write/ctrl/render/RenderingUtils.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_renderer::Stroke;
using qro_renderer::StrokeType;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

namespace {

constexpr uint32_t BLACK = 0xFF000000;
constexpr uint32_t WHITE = 0xFFFFFFFF;
constexpr uint32_t GRAY = 0xFF808080;
constexpr uint32_t LIGHT_GRAY = 0xFFD3D3D3;

Stroke MakeStroke(float width, StrokeType::CAP cap) {
    Stroke stroke;
    stroke.SetWidth(width);
    stroke.SetCap(cap);
    return stroke;
}

// The stroke repeats its intervals as dash, gap, dash, gap. DOT_DASH at width 2 becomes 6 on, 6
// off, 14 on, 6 off, and the default gives square dots with gaps of the same size.
Stroke GetDottedStyleStroke(BORDER_STYLE::Enum style, float width) {
    // Dashes and gaps, in widths of the line.
    std::vector<float> intervals;
    switch (style) {
        case BORDER_STYLE::DASHED:
            intervals = {4, 4};
            break;
        case BORDER_STYLE::DOT_DASH:
            intervals = {3, 3, 7, 3};
            break;
        case BORDER_STYLE::DOT_DOT_DASH:
            intervals = {2, 2, 2, 2, 6, 2};
            break;
        case BORDER_STYLE::DASH_SMALL_GAP:
            intervals = {4, 1};
            break;
        default:
            intervals = {1, 1};
            break;
    }
    for (float& interval : intervals)
        interval *= width;
    // Butt caps keep the dashes at their length. Square or round caps would add half the width at
    // both ends and close a gap of one width.
    Stroke stroke = MakeStroke(width, StrokeType::BUTT_CAP);
    stroke.SetPathEffect(new qro_renderer::DashPathEffect(std::move(intervals)));
    return stroke;
}

}  // namespace

BorderLinePainter::BorderLinePainter(qro_renderer::Canvas& canvas,
                                     const qro_common::ColorScheme* scheme, float zoom)
    : canvas_(canvas),
      scheme_(scheme),
      zoom_(zoom),
      previous_(canvas.GetAttribute()),
      attribute_(canvas.CreateAttribute()) {
    // The attribute refers to the member, so UseStroke only has to assign stroke_ to change what
    // is drawn. The address must stay the same, which is one reason why the painter can't be
    // copied.
    attribute_->SetStroke(&stroke_);
}

BorderLinePainter::~BorderLinePainter() {
    // Runs before the members are destroyed, so the canvas has let go of attribute_ by the time it
    // is deleted.
    canvas_.SetAttribute(previous_);
}

void BorderLinePainter::Fill(const Rect& rect, uint32_t color) {
    attribute_->SetColor(color);
    canvas_.SetAttribute(attribute_.get());
    canvas_.FillRect(rect);
}

void BorderLinePainter::UseStroke(Stroke stroke, uint32_t color, bool antiAlias) {
    stroke_ = std::move(stroke);
    attribute_->SetColor(color);
    attribute_->SetAntiAlias(antiAlias);
    canvas_.SetAttribute(attribute_.get());
}

uint32_t BorderLinePainter::GetColor(const BorderLine& line) const {
    return RenderingUtils::GetColor(scheme_, line.GetColor());
}

void BorderLinePainter::PaintBorder(const BorderBox& box, Side side) {
    const Rect& rect = box.sides[side];
    // The null check also guards the dereference below and those in PaintMultiLineBorder, which
    // relies on being called from here.
    if (!box.lines[side] || rect.width <= 0 || rect.height <= 0)
        return;
    const BorderLine& line = *box.lines[side];
    const bool upright = side == BORDER_TYPE::LEFT || side == BORDER_TYPE::RIGHT;
    const bool lit = side == BORDER_TYPE::TOP || side == BORDER_TYPE::LEFT;
    switch (line.GetStyle()) {
        case BORDER_STYLE::DOUBLE:
        case BORDER_STYLE::TRIPLE:
        case BORDER_STYLE::THIN_THICK_SMALL_GAP:
        case BORDER_STYLE::THICK_THIN_SMALL_GAP:
        case BORDER_STYLE::THIN_THICK_THIN_SMALL_GAP:
        case BORDER_STYLE::THIN_THICK_MEDIUM_GAP:
        case BORDER_STYLE::THICK_THIN_MEDIUM_GAP:
        case BORDER_STYLE::THIN_THICK_THIN_MEDIUM_GAP:
        case BORDER_STYLE::THIN_THICK_LARGE_GAP:
        case BORDER_STYLE::THICK_THIN_LARGE_GAP:
        case BORDER_STYLE::THIN_THICK_THIN_LARGE_GAP:
        case BORDER_STYLE::THREE_D_EMBOSS:
        case BORDER_STYLE::THREE_D_ENGRAVE:
            PaintMultiLineBorder(box, side);
            break;
        case BORDER_STYLE::DOTTED:
        case BORDER_STYLE::DASHED:
        case BORDER_STYLE::DOT_DASH:
        case BORDER_STYLE::DOT_DOT_DASH:
        case BORDER_STYLE::DASH_SMALL_GAP:
            PaintDotted(line, rect, upright);
            break;
        case BORDER_STYLE::WAVE:
            PaintWave(line, rect, upright, 1);
            break;
        case BORDER_STYLE::DOUBLE_WAVE:
            PaintWave(line, rect, upright, 2);
            break;
        // The two greys are fixed, so the colour of the line has no effect on OUTSET and INSET.
        case BORDER_STYLE::OUTSET:
            Fill(rect, lit ? GRAY : LIGHT_GRAY);
            break;
        case BORDER_STYLE::INSET:
            Fill(rect, lit ? LIGHT_GRAY : GRAY);
            break;
        // Single lines end up here, and so do the picture styles, which are drawn as a plain bar.
        default:
            Fill(rect, GetColor(line));
            break;
    }
    // Works as long as the picture styles are numbered without other styles between the first and
    // the last.
    const bool isPicture =
        line.GetStyle() >= BORDER_STYLE::ART_FIRST && line.GetStyle() <= BORDER_STYLE::ART_LAST;
    if (line.GetShadow() && !isPicture)
        PaintShadow(rect, side);
}

void BorderLinePainter::PaintShadow(const Rect& rect, Side side) {
    if (side != BORDER_TYPE::BOTTOM && side != BORDER_TYPE::RIGHT)
        return;
    // The shadow is moved right and down by the thickness of the line, so it touches the line
    // without covering it. A bottom line at 0, 100 of size 50 x 2 gets its shadow at 2, 102.
    const float distance = side == BORDER_TYPE::BOTTOM ? rect.height : rect.width;
    Fill({rect.x + distance, rect.y + distance, rect.width, rect.height}, BLACK);
}

void BorderLinePainter::PaintWave(const BorderLine& line, const Rect& rect, bool upright,
                                  int count) {
    UseStroke(MakeStroke(1, StrokeType::SQUARE_CAP), GetColor(line), false);
    // Whole pixels for each wave: a thickness of 7 with two waves gives 3 for both and leaves 1
    // unused. The minimum of 1 also keeps DrawZigzag from dividing by a step of zero.
    const float height = std::max(
        std::trunc((upright ? rect.width : rect.height) / static_cast<float>(count)), 1.0f);
    for (int index = 0; index < count; ++index) {
        const float start = (upright ? rect.x : rect.y) + height * static_cast<float>(index);
        // The ends are swapped for upright lines, so these start at their right edge and
        // horizontal ones at their upper edge.
        if (upright)
            DrawZigzag(rect, true, start + height, start);
        else
            DrawZigzag(rect, false, start, start + height);
    }
}

void BorderLinePainter::DrawZigzag(const Rect& rect, bool upright, float from, float to) {
    Rect clip;
    if (!canvas_.GetClipBounds(clip))
        return;
    // A segment is as long as it is high, so the zigzag runs at 45 degrees.
    const float step = std::abs(to - from);
    const float start = std::trunc(upright ? rect.y : rect.x);
    const float end = upright ? rect.y + rect.height : rect.x + rect.width;
    const float clipStart = upright ? clip.y : clip.x;
    const float clipEnd = upright ? clip.y + clip.height : clip.x + clip.width;
    // Only what is seen, or a line of a huge page would take forever.
    const int first = std::max(qro_base::SaturateToInt((clipStart - start) / step), 0);
    const int last = qro_base::SaturateToInt(std::ceil((std::min(end, clipEnd) - start) / step));
    // Segments are numbered from the start of the line, not of the clip. Each keeps its direction
    // and place whichever piece of the line is repainted, so the pieces fit together.
    for (int index = first; index < last; ++index) {
        const bool back = index % 2 != 0;
        const float near = start + step * static_cast<float>(index);
        const float far = std::min(near + step, end);
        const float nearHeight = back ? to : from;
        // The last segment may be cut short and must then stop partway up or down. From 10 to 20
        // with step 3, segment 3 covers only 19 to 20, so with heights 0 and 3 it goes from 3 back
        // to 2.
        const float farHeight =
            nearHeight + ((back ? from : to) - nearHeight) * (far - near) / step;
        if (upright)
            canvas_.DrawLine(nearHeight, near, farHeight, far);
        else
            canvas_.DrawLine(near, nearHeight, far, farHeight);
    }
}

void BorderLinePainter::PaintDotted(const BorderLine& line, const Rect& rect, bool upright) {
    // The gaps are white on every background.
    Fill(rect, WHITE);
    const float width = upright ? rect.width : rect.height;
    // Has to follow the fill: both use the same attribute, and the dashes would otherwise come out
    // white and then be covered.
    UseStroke(GetDottedStyleStroke(line.GetStyle(), width), GetColor(line), false);
    if (upright) {
        // A stroke spreads to both sides of its path, so the path runs along the middle for the
        // dashes to fill the rectangle exactly.
        const float x = rect.x + width / 2;
        canvas_.DrawLine(x, rect.y, x, rect.y + rect.height);
    } else {
        const float y = rect.y + width / 2;
        canvas_.DrawLine(rect.x, y, rect.x + rect.width, y);
    }
}

void BorderLinePainter::PaintDiagonals(const BorderLines& lines, const Rect& box) {
    for (const Side side :
         {BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT, BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT}) {
        if (lines[side])
            PaintDiagonal(*lines[side], side, box);
    }
}

void BorderLinePainter::PaintDiagonal(const BorderLine& line, Side side, const Rect& box) {
    // There is no rectangle to take the thickness from, as there is for the sides. This is the
    // only use of the zoom.
    const auto width = static_cast<float>(BorderUtils::GetPixelSize(&line, zoom_));
    const bool falls = side == BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT;
    const auto draw = [&](float dx, float dy) {
        const float left = box.x + dx;
        const float right = left + box.width;
        const float top = box.y + dy;
        const float bottom = top + box.height;
        canvas_.DrawLine(left, falls ? top : bottom, right, falls ? bottom : top);
    };
    switch (line.GetStyle()) {
        case BORDER_STYLE::SINGLE:
            UseStroke(MakeStroke(width, StrokeType::ROUND_CAP), GetColor(line), true);
            draw(0, 0);
            break;
        case BORDER_STYLE::DOUBLE: {
            // Two lines and the gap between them share the width. At width 6 each is 2 thick and
            // is moved by about 1.41 in both directions, which is 2 pixels along the slant. In a
            // square box their centres are then 4 apart, with a gap of 2.
            const float part = width / 3;
            const float distance = part * std::sqrt(0.5f);
            UseStroke(MakeStroke(part, StrokeType::ROUND_CAP), GetColor(line), true);
            // The shift has to cross the diagonal: up and right for a falling line, down and right
            // for a rising one. With the same signs for both, one pair would slide along itself.
            draw(distance, falls ? -distance : distance);
            draw(-distance, falls ? distance : -distance);
            break;
        }
        case BORDER_STYLE::DASHED:
        case BORDER_STYLE::DOT_DASH:
        case BORDER_STYLE::DOT_DOT_DASH:
            // The dashes are one pixel wide whatever the width of the line.
            UseStroke(GetDottedStyleStroke(line.GetStyle(), 1), GetColor(line), true);
            draw(0, 0);
            break;
        // Other styles have no diagonal form and draw nothing.
        default:
            break;
    }
}

}  // namespace qro_write_ctrl

/*
 * Works out the rectangles that the four border lines of a box fill, in pixels or in twips.
 * GetLines first turns a border or a cell into pointers to its visible lines. The bounds functions
 * then give each outer side a place, a start and a thickness counted from the box's edge inward,
 * and MakeRects joins these to rectangles that meet at the corners. Rounding comes last, so that
 * it works on finished edges. Diagonal lines are collected too, but take no part in the
 * rectangles.
 */
#include "write/ctrl/layout/BorderUtils.h"

#include <algorithm>
#include <cmath>

#include "base/MathUtil.h"
#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;

namespace {

// The values also serve as indexes into the places and the rectangles, so the four sides have to
// come before the diagonals in the enum.
constexpr BORDER_TYPE::Enum OUTER_SIDES[] = {BORDER_TYPE::TOP, BORDER_TYPE::LEFT,
                                             BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT};

// Lines of the styles NONE and NIL become null like missing ones, so that callers need to test
// just the pointer.
const BorderLine* GetVisible(const BorderLine* line) {
    const bool visible =
        line && line->GetStyle() != BORDER_STYLE::NONE && line->GetStyle() != BORDER_STYLE::NIL;
    return visible ? line : nullptr;
}

// Where a line lies, counted from the edge of the box inward.
struct LinePlace {
    // Negative for a line that starts outside the box.
    float start = 0;
    float size = 0;  // 0 for no line
};
using LinePlaces = std::array<LinePlace, 4>;

// Each line reaches to the outer edges of those that it meets.
BorderUtils::SideRects MakeRects(const LinePlaces& places, BorderUtils::Placement placement,
                                 const Rect& box) {
    // The outer edge of a side, where the lines that cross it begin and end. A side without a line
    // gives the edge of the box itself. Outside the box the edge is held at 0 or less, so a line
    // that starts within the box doesn't shorten its neighbors.
    const auto getEdge = [&](BORDER_TYPE::Enum side) {
        const auto [start, size] = places[side];
        if (size <= 0)
            return 0.0f;
        return placement == BorderUtils::OUTSIDE ? std::min(start, 0.0f) : start;
    };
    // For lines outside the box at 0, a left one with start -2 and size 2 and a top one with start
    // -3 and size 3 give left = -2 and top = -3. Both rectangles then begin at that point and
    // cover the corner together.
    const float left = box.x + getEdge(BORDER_TYPE::LEFT);
    const float top = box.y + getEdge(BORDER_TYPE::TOP);
    const float right = box.x + box.width - getEdge(BORDER_TYPE::RIGHT);
    const float bottom = box.y + box.height - getEdge(BORDER_TYPE::BOTTOM);
    // Lines that leave no room between them in a small box get the length 0, not a negative one.
    const float width = std::max(right - left, 0.0f);
    const float height = std::max(bottom - top, 0.0f);

    BorderUtils::SideRects rects;
    if (const auto [start, size] = places[BORDER_TYPE::TOP]; size > 0)
        rects[BORDER_TYPE::TOP] = {left, box.y + start, width, size};
    if (const auto [start, size] = places[BORDER_TYPE::LEFT]; size > 0)
        rects[BORDER_TYPE::LEFT] = {box.x + start, top, size, height};
    // Start counts inward, so on the far sides start and size are both taken off the edge: in a
    // box 100 high, a line with start 2 and size 3 goes from 95 to 98.
    if (const auto [start, size] = places[BORDER_TYPE::BOTTOM]; size > 0)
        rects[BORDER_TYPE::BOTTOM] = {left, box.y + box.height - start - size, width, size};
    if (const auto [start, size] = places[BORDER_TYPE::RIGHT]; size > 0)
        rects[BORDER_TYPE::RIGHT] = {box.x + box.width - start - size, top, size, height};
    return rects;
}

// Keeps lines on whole pixels. Their thickness is whole already, and stays.
Rect AlignToPixels(const Rect& rect) {
    const float x = std::floor(rect.x);
    const float y = std::floor(rect.y);
    return {x, y, std::floor(rect.x + rect.width) - x, std::floor(rect.y + rect.height) - y};
}

}  // namespace

BorderLines BorderUtils::GetLines(const qro_write::Document& document,
                                  const qro_text::Border& border) {
    const auto& pool = document.GetFormatManager().GetBorderLines();
    BorderLines lines = {};
    for (size_t side = 0; side < lines.size(); ++side) {
        // A negative index means that the side has no line. The loop covers the whole array,
        // diagonals included.
        const int index = border.GetBorderIndex(static_cast<BORDER_TYPE::Enum>(side));
        lines[side] = GetVisible(index < 0 ? nullptr : pool.Get(index));
    }
    return lines;
}

// A cell has pointers to its lines already, so no document is needed to look them up. Both
// overloads fill the same slots, and the bounds functions can take either result.
BorderLines BorderUtils::GetLines(const CellLayout& cell) {
    const CellLayout::CellBorders& borders = cell.cellBorders;
    BorderLines lines = {};
    lines[BORDER_TYPE::TOP] = GetVisible(borders.top);
    lines[BORDER_TYPE::LEFT] = GetVisible(borders.left);
    lines[BORDER_TYPE::BOTTOM] = GetVisible(borders.bottom);
    lines[BORDER_TYPE::RIGHT] = GetVisible(borders.right);
    lines[BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT] = GetVisible(borders.diagonal1);
    lines[BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT] = GetVisible(borders.diagonal2);
    return lines;
}

// Rounds the edges and not the size, so that rectangles that touch still do. With x = 10.4 and a
// width of 10.4 the edges become 10 and 21, which makes the width 11.
Rect BorderUtils::RoundRect(const Rect& rect) {
    const auto round = [](float value) {
        return static_cast<float>(qro_base::MathUtil::Round(value));
    };
    const float x = round(rect.x);
    const float y = round(rect.y);
    return {x, y, round(rect.x + rect.width) - x, round(rect.y + rect.height) - y};
}

BorderUtils::SideRects BorderUtils::GetPixelBorderBounds(const BorderLines& lines,
                                                         Placement placement, const Rect& box,
                                                         bool noShadow, bool noSpacing,
                                                         bool shiftInward, float zoom) {
    // An inch has 1440 twips: at zoom 1 and 96 pixels an inch a twip is 1/15 pixel. A spacing of
    // 20 twips is then 1.33 pixels and becomes 1 below, while 30 twips are 2 pixels.
    const float pixelsPerTwip =
        zoom * qro_base::Environment::GetInstance()->GetScreenResolution() / 1440;
    LinePlaces places;
    for (const BORDER_TYPE::Enum side : OUTER_SIDES) {
        const BorderLine* line = lines[side];
        if (!line)
            continue;
        // Filled by the call with the pixels that the line gained to be thick enough.
        int grown = 0;
        const auto size = static_cast<float>(CalcZoomedPixelBorderSize(
            qro_base::SaturateToInt(line->GetWidth()), line->GetStyle(), zoom, grown));
        const float spacing =
            noSpacing ? 0 : std::trunc(static_cast<float>(line->GetSpace()) * pixelsPerTwip + 0.5f);
        float start = spacing;
        if (placement == INSIDE) {
            // A shadow and the shift each move the line inward by its own thickness. With a
            // spacing of 2 and a size of 3 the start is 2, with one of them 5 and with both 8.
            if (line->GetShadow() && !noShadow)
                start += size;
            if (shiftInward)
                start += size;
        } else {
            // A line that had to grow does so toward the box.
            start = shiftInward ? -spacing : static_cast<float>(grown) - spacing - size;
        }
        // Outside, a spacing of 2 and a size of 3 with 1 pixel grown start at 1 - 2 - 3 = -4, just
        // where the line of 2 pixels would have. The extra pixel takes up spacing instead. With
        // the shift the same line starts at -2 and reaches 1 pixel into the box.
        places[side] = {start, size};
    }
    SideRects rects = MakeRects(places, placement, box);
    // Lines inside keep the fractions of the box; just those outside are moved to whole pixels.
    if (placement == OUTSIDE)
        std::transform(rects.begin(), rects.end(), rects.begin(), AlignToPixels);
    return rects;
}

BorderUtils::SideRects BorderUtils::GetPixelBorderBounds(const qro_write::Document& document,
                                                         const qro_text::Border& border,
                                                         Placement placement, const Rect& box,
                                                         bool noShadow, bool noSpacing,
                                                         bool shiftInward, float zoom) {
    return GetPixelBorderBounds(GetLines(document, border), placement, box, noShadow, noSpacing,
                                shiftInward, zoom);
}

BorderUtils::SideRects BorderUtils::GetTwipBorderBounds(const qro_write::Document& document,
                                                        const qro_text::Border& border,
                                                        Placement placement, const Rect& box,
                                                        bool noShadow, bool noSpacing) {
    const BorderLines lines = GetLines(document, border);
    LinePlaces places;
    for (const BORDER_TYPE::Enum side : OUTER_SIDES) {
        const BorderLine* line = lines[side];
        if (!line)
            continue;
        const auto size =
            static_cast<float>(CalcTwipBorderSize(line->GetStyle(), line->GetWidth()));
        const float spacing = noSpacing ? 0 : line->GetSpace();
        // With a spacing of 20 and a size of 10, a line outside lies from -30 to -20, one inside
        // from 20 to 30, and one inside with a shadow from 30 to 40. The shadow doesn't move a
        // line outside.
        if (placement == OUTSIDE)
            places[side] = {-spacing - size, size};
        else
            places[side] = {line->GetShadow() && !noShadow ? spacing + size : spacing, size};
    }
    SideRects rects = MakeRects(places, placement, box);
    // Unlike in pixels, the rectangles are rounded for both placements.
    std::transform(rects.begin(), rects.end(), rects.begin(), RoundRect);
    return rects;
}

BorderUtils::SideRects BorderUtils::GetPixelTextBorderBounds(const qro_write::Document& document,
                                                             const BorderLine& line,
                                                             const Rect& box, float zoom,
                                                             qro_text::Border& border) {
    // The line has to be in the document's pool, since a border refers to its lines by index. The
    // caller's border is changed: all four outer sides get this line, and its diagonals stay as
    // they were.
    const int index = document.GetFormatManager().GetBorderLines().Register(line);
    for (const BORDER_TYPE::Enum side : OUTER_SIDES)
        border.SetBorderIndex(side, index);
    return GetPixelBorderBounds(document, border, OUTSIDE, box, false, false, false, zoom);
}

}  // namespace qro_write_ctrl

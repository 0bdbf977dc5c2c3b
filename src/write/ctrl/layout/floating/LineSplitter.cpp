/*
 * Finds the room that floating objects leave for text, as blocks side by side in a line or as gaps
 * one above the other. The methods work on the current list of objects, which a ListScope puts on
 * a stack and takes off again. The edge and gap searches mostly compare the plain boxes of the
 * objects, while SplitVertically and FindLongestGap use WrapArea, which adds the distances to the
 * text. SplitVertically passes usable gaps to AddVerticallySplittedLineBlock and keeps the
 * wrapping side of the object before the gap in a member between those calls.
 */
#include "write/ctrl/layout/floating/LineSplitter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/FloatingLayout.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;

namespace {

// What a floating object keeps free of text. The edges belong to it.
struct WrapArea {
    // The box already has the rendering extent in it, so only the difference to the layout extent
    // is added. The - 1 makes right and bottom the last taken positions: x 100, width 50 and a
    // right distance of 10 with equal extents give 159.
    explicit WrapArea(const FloatingLayout& layout)
        : left(layout.GetX() - layout.GetLeftSpace() -
               (layout.GetLayoutExtentLeft() - layout.GetRenderingExtentLeft())),
          top(layout.GetY() - layout.GetTopSpace() -
              (layout.GetLayoutExtentTop() - layout.GetRenderingExtentTop())),
          right(layout.GetX() + layout.GetWidth() + layout.GetRightSpace() +
                (layout.GetLayoutExtentRight() - layout.GetRenderingExtentRight()) - 1),
          bottom(layout.GetY() + layout.GetHeight() + layout.GetBottomSpace() +
                 (layout.GetLayoutExtentBottom() - layout.GetRenderingExtentBottom()) - 1) {}

    float left;
    float top;
    float right;
    float bottom;
};

// Whether a gap that starts at the place is too narrow for text, because of an object beside the
// line that ends it.
bool isTooNarrow(const LineSplitter::FloatingLayoutList& layouts, float start, float top,
                 float bottom) {
    // Checks every object at the height of the line, by its plain box. From a start of 1000, a
    // shape at 1300 leaves 300, less than its blank width of 355, so the gap is dropped.
    return std::any_of(layouts.begin(), layouts.end(), [&](const FloatingLayout* layout) {
        return top <= layout->GetY() + layout->GetHeight() && bottom >= layout->GetY() &&
               layout->GetX() > start && layout->GetX() - start < layout->GetBlankWidth();
    });
}

// An object that only touches the edge of the strip is outside it.
bool isInStrip(const FloatingLayout& layout, float left, float right) {
    return layout.GetX() < right && layout.GetX() + layout.GetWidth() > left;
}

}  // namespace

// The list is on the stack as long as the scope lives, so scopes must end in the reverse order of
// their creation and before the splitter does. A null splitter makes the scope do nothing.
LineSplitter::ListScope::ListScope(LineSplitter* splitter, std::unique_ptr<FloatingLayoutList> list)
    : splitter_(splitter) {
    if (splitter_)
        splitter_->lists_.push_back(std::move(list));
}

LineSplitter::ListScope::~ListScope() {
    if (splitter_)
        splitter_->lists_.pop_back();
}

// Goes through the whole stack, as an outer list may hold the object too. An entry left behind
// would be used again once the inner scopes have ended.
void LineSplitter::RemoveFloatingLayout(const FloatingLayout& layout) {
    for (const auto& list : lists_) {
        if (list)
            std::erase(*list, &layout);
    }
}

// Boxes that merely touch count as intersecting, unlike in isInStrip.
bool LineSplitter::IsIntersects(const qro_ctrl::AbstractLayout& layout) const {
    const FloatingLayoutList* list = TopFloatingLayoutList();
    return list && std::any_of(list->begin(), list->end(), [&](const FloatingLayout* floating) {
               return floating->GetX() <= layout.GetX() + layout.GetWidth() &&
                      floating->GetX() + floating->GetWidth() >= layout.GetX() &&
                      floating->GetY() <= layout.GetY() + layout.GetHeight() &&
                      floating->GetY() + floating->GetHeight() >= layout.GetY();
           });
}

float LineSplitter::GetLowestEdge(float left, float right, float bottom) const {
    const FloatingLayoutList* list = TopFloatingLayoutList();
    float edge = bottom;
    // An object may only be reached by way of another one above it.
    for (bool moved = list != nullptr; std::exchange(moved, false);) {
        for (const FloatingLayout* layout : *list) {
            const float end = layout->GetY() + layout->GetHeight();
            // An object anchored to the text of the body counts even when it starts below the
            // edge.
            if (end > edge && isInStrip(*layout, left, right) &&
                (layout->GetY() <= edge ||
                 (layout->IsAnchoredToText() && !layout->GetInHeaderFooter()))) {
                edge = end;
                moved = true;
            }
        }
    }
    return edge;
}

// Moves top below each object in the way until the height fits: from 100 with a height of 50, an
// object from 120 to 200 gives 200. There is no lower limit, so the caller must check whether the
// result still lies in its area.
float LineSplitter::FindGap(float left, float right, float top, float height) const {
    const FloatingLayoutList* list = TopFloatingLayoutList();
    for (bool moved = list != nullptr; std::exchange(moved, false);) {
        for (const FloatingLayout* layout : *list) {
            const float end = layout->GetY() + layout->GetHeight();
            if (isInStrip(*layout, left, right) && layout->GetY() < top + height && end > top) {
                top = end;
                moved = true;
            }
        }
    }
    return top;
}

float LineSplitter::GetHighestGap(float left, float right, float top, float bottom) const {
    constexpr float LEAST_HEIGHT = 1;
    const FloatingLayoutList* list = TopFloatingLayoutList();
    if (!list || top >= bottom)
        return bottom - top;
    float highest = 0;
    while (top < bottom) {
        // Going past the bottom does no harm to the result: end - top is then negative and loses
        // against highest. With objects from 200 to 700 in an area from 0 to 1000, the gaps are
        // 200 and 300, and 300 is returned.
        top = FindGap(left, right, top, LEAST_HEIGHT);
        float end = bottom;
        for (const FloatingLayout* layout : *list) {
            if (isInStrip(*layout, left, right) && layout->GetY() >= top)
                end = std::min(end, layout->GetY());
        }
        highest = std::max(highest, end - top);
        // Moves on by at least the least height, so the loop ends even when no gap was found.
        top = std::max(end, top + LEAST_HEIGHT);
    }
    return highest;
}

Rect LineSplitter::FindLongestGap(const Rect& strip) const {
    std::vector<std::pair<float, float>> taken;
    for (const FloatingLayout* layout : *TopFloatingLayoutList()) {
        const WrapArea area(*layout);
        if (area.left >= strip.x + strip.width || area.right <= strip.x)
            continue;
        if (layout->GetWrapType() == FloatingLayoutValue::WRAP_TOP_AND_BOTTOM)
            return {strip.x, strip.y, strip.width, 0};
        // Stored with an end that is the first free position, so that neighbouring areas join
        // without a gap.
        taken.emplace_back(area.top, area.bottom + 1);
    }
    std::ranges::sort(taken);
    const float end = strip.y + strip.height;
    // An empty area at the end of the strip closes the last gap, which would otherwise not be
    // measured.
    taken.emplace_back(end, end);

    Rect longest(strip.x, strip.y, strip.width, 0);
    float free = strip.y;
    for (const auto& [top, bottom] : taken) {
        // Areas are sorted by their top. In a strip from 0 to 1000, one from 200 to 400 gives gaps
        // of 200 and 600, and the second wins. Of equal gaps the upper one stays.
        if (const float height = std::min(top, end) - free; height > longest.height) {
            longest.y = free;
            longest.height = height;
        }
        // An area that lies within an earlier, longer one must not move the free position back up.
        free = std::max(free, bottom);
    }
    return longest;
}

// Null means that the line can stay whole; an empty list means that no text fits at this height.
// moveDown is set only where a distance is known and otherwise keeps the caller's value. A probe
// builds no blocks: it stops at the first object found at this height.
std::unique_ptr<std::vector<Rect>> LineSplitter::SplitVertically(float minWidth, float left,
                                                                 float top, float right,
                                                                 float bottom, AnchorInfo& anchor,
                                                                 bool probe, float& moveDown) {
    // Left over from the last line otherwise. This value lets a block stand before the first
    // object without competing with another.
    previousWrapText_ = FloatingLayoutValue::TEXT_RIGHT;
    const FloatingLayoutList* list = TopFloatingLayoutList();
    if (!list)
        return nullptr;

    FloatingLayoutList beside;
    for (FloatingLayout* layout : *list) {
        const WrapArea area(*layout);
        if (bottom < area.top || top > area.bottom)
            continue;
        if (probe) {
            // An area that ends at 499 moves a line at 300 down by 200, to 500, the first free
            // position.
            moveDown = area.bottom - top + 1;
            return std::make_unique<std::vector<Rect>>();
        }
        beside.push_back(layout);
    }
    if (beside.empty())
        return nullptr;
    // Objects of this paragraph have been added behind the others.
    std::stable_sort(beside.begin(), beside.end(), IsFurtherLeft);

    const float columnLeft = std::trunc(anchor.columnX - anchor.originX);
    const float height = bottom - top;
    std::vector<Rect> blocks;
    bool isAffected = false;
    float cursor = left;
    float drop = 0;
    const FloatingLayout* last = nullptr;
    for (const FloatingLayout* layout : beside) {
        const WrapArea area(*layout);
        // Must come before the next check, which skips the same object. It stands left of the line
        // but reaches into the column, so the column's indent is taken from its right edge.
        if (area.right > columnLeft && left > area.right)
            anchor.columnIndent = area.right - columnLeft;
        // What stands in the columns beside it doesn't matter to the line.
        if (area.right < left)
            continue;
        // Ending here instead of skipping depends on the sorting above.
        if (area.left > right)
            break;
        // No text stands beside it, whatever the others would allow.
        if (layout->GetWrapType() == FloatingLayoutValue::WRAP_TOP_AND_BOTTOM) {
            moveDown = area.bottom - top + 1;
            return std::make_unique<std::vector<Rect>>();
        }
        // Noted before the checks below, so an object hidden behind a wider one still counts for
        // the drop.
        last = layout;
        drop = std::max(drop, area.bottom - top);
        if (area.right < cursor)
            continue;
        // No gap lies in front of this object, so at most the cursor moves.
        if (area.left <= cursor) {
            if (cursor < area.right) {
                isAffected = true;
                cursor = area.right;
            }
            continue;
        }
        isAffected = true;
        // A gap that is refused still counts as affecting the line, and the cursor passes the
        // object all the same. In a line from 0 to 9000, an area from 3000 to 5999 gives a block
        // of 3000 and leaves a rest of 3001.
        if (!isTooNarrow(*list, cursor, top, bottom) && !layout->IsCustomBounds()) {
            AddVerticallySplittedLineBlock(blocks, Rect(cursor, top, area.left - cursor, height),
                                           layout->GetWrapText());
        }
        cursor = area.right;
        previousWrapText_ = layout->GetWrapText();
    }

    if (left < cursor && cursor < right) {
        const float rest = right - cursor;
        // The rest need only exceed the smaller of the two limits: 400 is enough for a minimum of
        // 500 and a blank width of 355.
        if ((rest > minWidth || rest > last->GetBlankWidth()) &&
            last->GetWrapText() != FloatingLayoutValue::TEXT_NONE) {
            AddVerticallySplittedLineBlock(blocks, Rect(cursor, top, rest, height),
                                           FloatingLayoutValue::TEXT_BOTH_SIDES);
        }
    }
    if (!isAffected)
        return nullptr;
    // The drop reaches past the lowest of the objects met, not just the last one.
    if (blocks.empty() && drop != 0 && last->GetWrapType() == FloatingLayoutValue::WRAP_SQUARE)
        moveDown = drop + 1;
    return std::make_unique<std::vector<Rect>>(std::move(blocks));
}

// The block lies between the object that was passed last and one that allows text on these sides.
void LineSplitter::AddVerticallySplittedLineBlock(std::vector<Rect>& blocks, const Rect& block,
                                                  FloatingLayoutValue::WrapText wrapText) {
    // The object after the block must allow text on its left, and the one before it must allow
    // text on its right.
    const bool isLargest = wrapText == FloatingLayoutValue::TEXT_LARGEST;
    if (!isLargest && wrapText != FloatingLayoutValue::TEXT_BOTH_SIDES &&
        wrapText != FloatingLayoutValue::TEXT_LEFT)
        return;
    if (previousWrapText_ == FloatingLayoutValue::TEXT_LEFT ||
        (previousWrapText_ == FloatingLayoutValue::TEXT_NONE && !isLargest))
        return;
    // Blocks compete only next to an object that wants the larger side. There, 3001 replaces an
    // earlier 3000, while an equal width leaves the earlier block in place.
    const bool competes = isLargest || previousWrapText_ == FloatingLayoutValue::TEXT_LARGEST;
    if (blocks.empty() || !competes)
        blocks.push_back(block);
    else if (block.width > blocks.back().width)
        blocks.back() = block;
}

}  // namespace qro_write_ctrl

/*
 * Shows the selection, the matches of a search, text that is being composed and the caret.
 * PushRanges picks the ranges that apply to a layout's story, and the drawing methods look up the
 * positions of the current line's items in them. Matches are filled at once, whereas selected text
 * and equations are gathered in selectedAreas_ until DrawTextSelection paints and clears them.
 * Headers and footers may be shown as copies of an original story, so positions are translated
 * between the two before they are compared.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "ctrl/layout/CompositeLayout.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/story/FindContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_graphics::Rect;
using qro_text::TextDirectionValue;

namespace {

// Translucent, so that what lies beneath still shows through.
constexpr uint32_t SELECTED = 0x5C0E77D9;
constexpr uint32_t COMPOSED = 0xFF000000;
constexpr uint32_t CARET = 0xFF006DD7;
// While what was found is shown.
constexpr uint32_t SELECTED_FOCUS = 0x6625B6F1;
constexpr uint32_t SELECTED_OTHER = 0x1951AC53;
// Opaque, unlike FOUND, so it has to be painted before the text or it would hide the word.
constexpr uint32_t FOUND_CURRENT = 0xFF25B6F1;
constexpr uint32_t FOUND = 0x6639CD0C;

constexpr float COMPOSED_WIDTH = 3;
constexpr float FOUND_GAP = 3;  // below, where underlines stand
constexpr float CARET_WIDTH = 2;

// The range around a position; null when there is none.
const Range* findRange(const WriteSelection::Ranges& ranges, int position) {
    // The first range that begins behind the position; the one before it is the only candidate, as
    // ranges are sorted and expected not to overlap. The end is exclusive: a range from 5 to 9
    // holds 8 but not 9.
    const auto behind = ranges.upper_bound(position);
    if (behind == ranges.begin())
        return nullptr;
    const Range& range = **std::prev(behind);
    return position < range.GetHigh() ? &range : nullptr;
}

// Translucent areas that meet within a pixel would show a seam.
Rect snapToPixels(const Rect& rect) {
    // Rounds the edges and not the size, so neighbours keep a common edge. An area from 10.4 to
    // 15.7 becomes 10 to 16, and one that starts at 15.7 starts at 16 too.
    const float x = std::round(rect.x);
    const float y = std::round(rect.y);
    return {x, y, std::round(rect.x + rect.width) - x, std::round(rect.y + rect.height) - y};
}

}  // namespace

// Sets the ranges for the layout's story while the returned scope lives. Null is pushed as well,
// which keeps the ranges of an outer story from being applied to an inner one.
WriteBaseRenderer::RangesScope WriteBaseRenderer::PushRanges(
    const qro_ctrl::AbstractLayout& layout) {
    const qro_text::Node* node = layout.GetNode();
    const qro_write::Story* shown =
        node ? document_.GetStory(*qro_text::NodeUtils::GetRootNode(*node)) : nullptr;
    PagedSession* session = renderContext_.session;
    const Ranges* selected = nullptr;
    const Ranges* found = nullptr;
    const qro_write::Story* story = shown;
    // Page output shows neither selection nor matches, so the pushed ranges stay null there.
    if (shown && session && renderContext_.renderMode != WriteRenderContext::PAGE_OUTPUT) {
        // Text boxes are copied along with their header.
        const int originalId =
            session->GetHeaderFooterInstanceManager()->GetOriginalHeaderFooterStoryId(
                shown->GetId());
        // Without an original, story remains the shown one, and no translation takes place later.
        if (const qro_write::Story* original =
                originalId >= 0 ? document_.GetStory(originalId) : nullptr)
            story = original;
        const WriteSelection& selection = session->GetSelection();
        if (renderContext_.displaySelection && selection.GetType() >= WriteSelection::TABLE) {
            // Ranges made in the copy itself come first; those of the original are the fallback.
            // GetSelectablePosition tells the two cases apart by the story id.
            selected = selection.GetRanges(shown->GetId());
            if (!selected)
                selected = selection.GetRanges(story->GetId());
        }
        const FindInfoItem* item = ShowsFound() ? renderContext_.findContext->GetFindInfoItem(
                                                      story->GetType(), story->GetId())
                                                : nullptr;
        found = item ? &item->GetRanges() : nullptr;
    }
    return {selectionRanges_.Push(selected), findRanges_.Push(found),
            copiedStories_.Push(story != shown ? CopiedStory{shown, story} : CopiedStory{})};
}

// When true, findContext is not null, which PushRanges and IsCurrentMatch rely on.
bool WriteBaseRenderer::ShowsFound() const {
    return renderContext_.liveView && renderContext_.findContext &&
           renderContext_.findContext->GetTotal() > 0;
}

int WriteBaseRenderer::GetSelectablePosition(const Ranges& ranges, int position) const {
    const CopiedStory story = copiedStories_.Top();
    // Ranges that belong to the copy already count in its positions. The first range speaks for
    // the whole set, so a set must not mix stories.
    if (!story.copy || ranges.empty() || (*ranges.begin())->storyId == story.copy->GetId())
        return position;
    return translateInstanceOffset(*story.copy, *story.original, position);
}

// Translates the other way round from GetSelectablePosition: here the range moves to the original
// story, in whose terms the focused match is checked. Call it just while ShowsFound holds.
bool WriteBaseRenderer::IsCurrentMatch(const Range& range) const {
    const CopiedStory story = copiedStories_.Top();
    Range match = range;
    if (story.copy && range.storyId == story.copy->GetId()) {
        match.storyId = story.original->GetId();
        match.start = translateInstanceOffset(*story.copy, *story.original, range.start);
        match.end = translateInstanceOffset(*story.copy, *story.original, range.end);
    }
    return renderContext_.findContext->CheckFocusedRange(match);
}

// Gives one stretch, in pixels along the line, for each run of items that lie in the same range.
// The areas point to the ranges, which must outlive them.
std::vector<WriteBaseRenderer::RangeArea> WriteBaseRenderer::FindAreas(const Ranges* ranges) const {
    std::vector<RangeArea> areas;
    if (!ranges || ranges->empty())
        return areas;
    for (const RenderingItem& item : text_.items) {
        const Range* range = findRange(*ranges, GetSelectablePosition(*ranges, item.pos));
        if (!range)
            continue;
        // The width may be negative: an item at 30 with a width of -10 covers 20 to 30.
        const float start = ToPixels(std::min(item.selX, item.selX + item.selWidth));
        const float end = ToPixels(std::max(item.selX, item.selX + item.selWidth));
        if (areas.empty() || areas.back().range != range) {
            areas.push_back({range, start, end});
            continue;
        }
        areas.back().start = std::min(areas.back().start, start);
        areas.back().end = std::max(areas.back().end, end);
    }
    return areas;
}

void WriteBaseRenderer::Fill(uint32_t argb, const Rect& rect) {
    fillAttribute_->SetPatternStyle(qro_renderer::Attribute::PLAIN_PATTERN);
    fillAttribute_->SetColor(argb);
    canvas_->SetAttribute(fillAttribute_.get());
    canvas_->FillRect(rect);
}

void WriteBaseRenderer::DrawFindSelection(const TextFrame& frame) {
    for (const RangeArea& area : FindAreas(findRanges_.Top())) {
        const bool isCurrent = IsCurrentMatch(*area.range);
        // For a thickness of 20, this covers -20 to -3 and leaves the last 3 pixels free.
        Fill(isCurrent ? FOUND_CURRENT : FOUND,
             {area.start, -frame.thickness, area.end - area.start, frame.thickness - FOUND_GAP});
    }
}

// Along the text the band keeps the extent of the rectangle; across it, the block sets offset and
// thickness. In vertical text, across means x.
Rect WriteBaseRenderer::GetSelectionBand(const WriteLineBlockLayout& block, const Rect& rect,
                                         DIRECTION direction) const {
    const float offset = ToPixels(block.GetSelectionBandOffset());
    const float thickness = ToPixels(block.GetSelectionBandThickness());
    return TextDirectionValue::IsVertical(direction)
               ? Rect(rect.x + offset, rect.y, thickness, rect.height)
               : Rect(rect.x, rect.y + offset, rect.width, thickness);
}

void WriteBaseRenderer::AddSelectedText(const Rect& text, const Rect& band, DIRECTION direction) {
    if (!selectionRanges_.Top())
        return;
    const bool showsFound = ShowsFound();
    const Range* focus =
        renderContext_.session ? renderContext_.session->GetSelection().GetFocusRange() : nullptr;
    for (const RangeArea& area : FindAreas(selectionRanges_.Top())) {
        // The current match has its colour behind the text, so that the word can be read.
        if (showsFound && IsCurrentMatch(*area.range))
            continue;
        uint32_t color = SELECTED;
        Rect across = band;
        if (renderContext_.inputSelection) {
            // A line along the lower edge of the text, which upright text has at its side.
            color = COMPOSED;
            const float edge =
                direction == TextDirectionValue::BT_LR ? text.x + text.width : text.x;
            // A small square whose y and height serve horizontal text and whose x and width serve
            // vertical text. The stretch along the text comes from the area below. With a lower
            // edge at 40, the line covers 38.5 to 41.5.
            across = {edge - COMPOSED_WIDTH / 2, text.y + text.height - COMPOSED_WIDTH / 2,
                      COMPOSED_WIDTH, COMPOSED_WIDTH};
        } else if (showsFound) {
            color = focus && *area.range == *focus ? SELECTED_FOCUS : SELECTED_OTHER;
            across = text;
        }
        const float length = area.end - area.start;
        Rect covered(text.x + area.start, across.y, length, across.height);
        // Here the text runs upwards, so distances count from the lower edge. For a text from y =
        // 100 to 300, an area from 30 to 50 covers 250 to 270; in other vertical text it covers
        // 130 to 150.
        if (direction == TextDirectionValue::BT_LR)
            covered = {across.x, text.y + text.height - area.end, across.width, length};
        else if (TextDirectionValue::IsVertical(direction))
            covered = {across.x, text.y + area.start, across.width, length};
        selectedAreas_.push_back({covered, color});
    }
}

// An equation is marked as a whole once its position lies in a range.
void WriteBaseRenderer::AddSelectedEquation(int position, const Rect& equation, const Rect& band,
                                            DIRECTION direction) {
    const Ranges* ranges = selectionRanges_.Top();
    if (!ranges || !findRange(*ranges, GetSelectablePosition(*ranges, position)))
        return;
    const bool isVertical = TextDirectionValue::IsVertical(direction);
    selectedAreas_.push_back({isVertical ? Rect(band.x, equation.y, band.width, equation.height)
                                         : Rect(equation.x, band.y, equation.width, band.height),
                              SELECTED});
}

void WriteBaseRenderer::DrawTextSelection() {
    for (const SelectedArea& area : selectedAreas_)
        Fill(area.color, snapToPixels(area.rect));
    // Otherwise the areas would be painted again with the next batch, and translucent colours
    // would grow darker.
    selectedAreas_.clear();
}

// Handles a cell that lies completely within one range, content included. On false nothing has
// been drawn, so the cell is still to be drawn by other means.
bool WriteBaseRenderer::DrawCellSelection(const qro_ctrl::CompositeLayout& cell, const Rect& rect) {
    const Ranges* ranges = selectionRanges_.Top();
    if (!ranges)
        return false;
    const qro_text::Node& node = *cell.GetNode();
    const int start = qro_text::NodeUtils::GetAbsStart(node);
    const Range* range = findRange(*ranges, GetSelectablePosition(*ranges, start));
    const int end = GetSelectablePosition(*ranges, start + static_cast<int>(node.GetSize()));
    // The range has to reach the end of the cell: a cell from 10 to 20 fits a range up to 20, but
    // not one up to 19.
    if (!range || end > range->GetHigh())
        return false;
    {
        // Hides the selection from the content, which would otherwise be marked once by itself and
        // again by the fill below.
        const auto noRanges = selectionRanges_.Push(nullptr);
        DrawCell(cell, rect);
    }
    Fill(SELECTED, snapToPixels(rect));
    return true;
}

void WriteBaseRenderer::DrawCaret(const Rect& caret) {
    if (CheckOutOfScreenRegion(caret) != VISIBLE)
        return;
    SetLine(CARET, CARET_WIDTH, qro_renderer::StrokeType::SOLID);
    // Goes from corner to corner, so a rectangle without width gives an upright caret and one with
    // a width a slanted one.
    canvas_->DrawLine(caret.x, caret.y, caret.x + caret.width, caret.y + caret.height);
}

}  // namespace qro_write_ctrl

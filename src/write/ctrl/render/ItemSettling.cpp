/*
 * Settles the items and runs of a line once they have been placed: stretches items, shifts what
 * follows a tab and fixes the extent and height of runs. Items keep two positions, x for drawing
 * and selX for caret and selection, and a step may move only one of them. Finish comes last: it
 * closes the open run, cuts runs at decoratedEnd_, mirrors reversed lines and only then turns item
 * positions into pixel bounds for inline shapes.
 */
#include "write/ctrl/render/ItemBuilder.h"

#include <algorithm>
#include <span>

#include "common/renderer/FontMetricsInt.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/model/AutoShape.h"
#include "text/formats/RunFormat.h"
#include "text/measure/RunFontsMetrics.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/model/formats/Tab.h"

namespace qro_write_ctrl {

using qro_text::TextDirectionValue;

void WriteBaseRenderer::ItemBuilder::WidenLastItem(float amount) {
    if (amount == 0 || items_.empty())
        return;
    items_.back().advance += amount;
    items_.back().selWidth += amount;
}

void WriteBaseRenderer::ItemBuilder::CloseRun() {
    if (runs_.empty())
        return;
    runs_.back().end = pen_.x + widened_;
    UpdateRunHeight(runs_.back());
    // Cleared only after UpdateRunHeight has read the tallest font from it, so the next run does
    // not inherit these fonts.
    usedFonts_ = {};
}

void WriteBaseRenderer::ItemBuilder::UpdateRunHeight(RunRenderingInfo& run) const {
    constexpr int EMPHASIS_DOT = 1;
    constexpr int EMPHASIS_UNDER_DOT = 4;
    constexpr float EMPHASIS_HEIGHT = 0.25f;  // of the ascent
    const RunMeasure& measure = *run.measure;
    const qro_renderer::FontMetricsInt& font = usedFonts_.GetTallest(*measure.metrics);
    const float scale =
        measure.verticalAlignment == qro_text::RunFormat::BASELINE ? 1 : RunMeasure::SCRIPT_SCALE;
    float ascent = font.ascent * scale;
    float descent = font.descent * scale;

    // A negative shift moves the baseline up: a scaled ascent of 100 gives -80 for superscript and
    // 20 for subscript.
    run.baselineShift =
        measure.verticalAlignment == qro_text::RunFormat::SUPERSCRIPT ? -0.8f * ascent
        : measure.verticalAlignment == qro_text::RunFormat::SUBSCRIPT ? 0.2f * ascent
                                                                      : 0;
    if (measure.emphasisMark != 0) {
        // With ascent 200 and descent 50 a dot above gets room 50, size 0.04 * 250 = 10 and offset
        // 200 + 15 = 215. Only then does the ascent grow to 250, so side must change last.
        const float room = EMPHASIS_HEIGHT * ascent;
        float& side = measure.emphasisMark == EMPHASIS_UNDER_DOT ? descent : ascent;
        run.emphasisSize =
            (measure.emphasisMark == EMPHASIS_DOT ? 0.04f : 0.08f) * (ascent + descent);
        run.emphasisOffset = side + 0.3f * room;
        side += room;
    }
    ascent += measure.borderWidth;
    descent += measure.borderWidth;

    const auto raised = static_cast<float>(measure.verticalPosition);
    // Raising moves height from descent to ascent: 100 and 30 raised by 40 become 140 and 0,
    // before the limits of the block cut them.
    run.baselineShift -= raised;
    run.ascent = std::min(std::max(ascent + raised, 0.0f), place_.blockAscent);
    run.descent = std::min(std::max(descent - raised, 0.0f), place_.blockDescent);
}

void WriteBaseRenderer::ItemBuilder::MoveTabContent(int tab, float amount) {
    RenderingItem& tabItem = items_[tab];
    // The amount is the whole width of the tab and not a difference, so the items behind it must
    // have been placed as if it had none.
    tabItem.advance = tabItem.selWidth = amount;
    for (RenderingItem& item : std::span(items_).subspan(tab + 1)) {
        item.x += amount;
        item.selX += amount;
    }
    const size_t last = runs_.size() - 1;
    // The end of the last run stays, since CloseRun sets it from pen_. With the tab in run 0 of
    // three, the ends of runs 0 and 1 and the starts of 1 and 2 move.
    for (size_t run = tabItem.runIndex; run < last; ++run) {
        runs_[run].end += amount;
        runs_[run + 1].start += amount;
    }
    decoratedEnd_ += amount;
}

// Glyphs shift, but selX and so the caret stops stay.
void WriteBaseRenderer::ItemBuilder::CenterItems(size_t first, float amount) {
    for (RenderingItem& item : std::span(items_).subspan(first))
        item.x += amount;
}

void WriteBaseRenderer::ItemBuilder::Finish() {
    CloseRun();
    const float length = FlowAxis(info_.direction).GetLength(layout_);
    // Text against the direction of the paragraph leaves out the spaces at the end of a line.
    if (layout_.IsReverse() != info_.rightToLeft)
        decoratedEnd_ = std::min(decoratedEnd_, length);
    for (RunRenderingInfo& run : runs_) {
        run.end = std::min(run.end, decoratedEnd_);
        // A run wholly beyond decoratedEnd_ becomes empty instead of starting behind its end.
        run.start = std::min(run.start, run.end);
    }
    if (layout_.IsCS() || layout_.IsReverse())
        SetCsRenderingItemsPosition(length);
    if (layout_.IsReverse()) {
        for (RunRenderingInfo& run : runs_) {
            // Kept because the next line overwrites it. In a length of 500 a run from 100 to 180
            // goes to 320 and 400.
            const float start = run.start;
            run.start = length - run.end;
            run.end = length - start;
        }
    }
    PlaceShapes();
}

// Turns text that runs from right to left, and shares the width of a shaped cluster out to the
// characters that the caret can stand before.
void WriteBaseRenderer::ItemBuilder::SetCsRenderingItemsPosition(float length) {
    const bool reversed = layout_.IsReverse();
    for (size_t first = 0; first < items_.size();) {
        // At least 1, so the loop moves on, and cut where the items end.
        const size_t count =
            std::min(1 + size_t{items_[first].moreGlyphs} + items_[first].coveredCharacters,
                     items_.size() - first);
        const std::span cluster = std::span(items_).subspan(first, count);
        first += count;

        const float start = cluster.front().selX;
        float width = 0;
        int stops = 0;
        for (RenderingItem& item : cluster) {
            width += item.selWidth;
            stops += item.countsForSelection;
            if (reversed)
                item.x = length - item.x - (item.takesRoom ? item.advance : 0);
            // Added after the mirroring, so the offset of a glyph keeps its sign in reversed text.
            item.x += item.glyphDx;
        }
        // Negative widths let the selection run leftwards. In a length of 500 a reversed cluster
        // with selX 100, width 60 and two stops gets them at 400 and 370, each -30 wide. The 1
        // avoids dividing by zero where no item counts.
        const float share = (reversed ? -width : width) / static_cast<float>(std::max(stops, 1));
        float selX = reversed ? length - start : start;
        for (RenderingItem& item : cluster) {
            item.selX = selX;
            item.selWidth = item.countsForSelection ? share : 0;
            selX += item.selWidth;
        }
    }
}

// Hands the shapes to the renderer, which draws them later.
void WriteBaseRenderer::ItemBuilder::PlaceShapes() const {
    const qro_graphics::Rect& text = place_.rect;
    for (const RenderingItem& item : items_) {
        if (!item.shape)
            continue;
        const qro_drawing_ctrl::ShapeLayout& layout = *item.shape;
        const qro_graphics::Insets& room = layout.GetLayoutExtent();
        const qro_graphics::Insets& drawn = layout.GetRenderingExtent();
        const auto px = [this](float twips) { return renderer_.ToPixels(twips); };
        const float width = px(room.left + layout.GetWidth() + room.right);
        const float height = px(room.top + layout.GetHeight() + room.bottom);
        const float x = px(item.x);
        // Where the room of the shape begins.
        qro_graphics::Rect bounds;
        // BT_LR lines run upwards, so x is taken off the bottom edge, and the height too, as
        // bounds begins at the top.
        switch (info_.direction) {
            case TextDirectionValue::TB_RL:
                bounds = {text.x + px(layout_.GetDescent()), text.y + x, 0, 0};
                break;
            case TextDirectionValue::TB_RL_V:
                bounds = {text.x + (place_.blockRect.width - width) / 2, text.y + x, 0, 0};
                break;
            case TextDirectionValue::BT_LR:
                bounds = {text.x + text.width - px(place_.blockDescent) - width,
                          text.y + text.height - x - height, 0, 0};
                break;
            default:
                bounds = {text.x + x, text.y + text.height - px(layout_.GetDescent()) - height, 0,
                          0};
        }
        // Until here bounds begins where the laid out room does. If the drawn extent is larger,
        // the origin moves back by the difference.
        bounds.x += px(room.left - drawn.left);
        bounds.y += px(room.top - drawn.top);
        bounds.width = px(drawn.left + layout.GetWidth() + drawn.right);
        bounds.height = px(drawn.top + layout.GetHeight() + drawn.bottom);

        using qro_drawing::ShapeValue;
        const qro_drawing::AutoShape* shape = layout.GetShape().AsAutoShape();
        const bool isImage = shape && (shape->GetShapeType() == ShapeValue::PICTURE_FRAME ||
                                       shape->GetShapeType() == ShapeValue::HOST_CONTROL);
        std::vector<InlineShapeLayout>& list =
            isImage ? renderer_.GetInlineImageLayouts() : renderer_.GetInlineShapeLayouts().shapes;
        list.push_back({bounds, &layout, place_.shapeClip});
    }
}

}  // namespace qro_write_ctrl

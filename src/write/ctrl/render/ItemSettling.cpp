#include "write/ctrl/render/ItemBuilder.h"

#include <algorithm>
#include <span>

#include "common/renderer/FontMetricsInt.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/model/AutoShape.h"
#include "text/measure/RunFontsMetrics.h"
#include "text/formats/RunFormat.h"
#include "write/ctrl/layout/FlowAxis.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/model/formats/Tab.h"

namespace qro_write_ctrl {

using qro_common::JCValue;
using qro_text::TextDirectionValue;

void WriteBaseRenderer::ItemBuilder::WidenLastItem(float amount) {
    if (amount == 0 || items_.empty())
        return;
    items_.back().advance += amount;
    items_.back().selWidth += amount;
}

void WriteBaseRenderer::ItemBuilder::Justify(RenderingItem& item) {
    if (gapsLeft_ == 0 || item.pos <= place_.gapStart)
        return;
    const bool isGap = info_.alignment == JCValue::DISTRIBUTE || item.isSpace ||
                       TextMeasure::IsIdeographic(item.code);
    if (!isGap)
        return;
    --gapsLeft_;
    item.selWidth += place_.gap;
    widened_ += place_.gap;
}

void WriteBaseRenderer::ItemBuilder::CloseRun() {
    if (runs_.empty())
        return;
    runs_.back().end = pen_.x + widened_;
    UpdateRunHeight(runs_.back());
    usedFonts_ = {};
}

void WriteBaseRenderer::ItemBuilder::UpdateRunHeight(RunRenderingInfo& run) const {
    constexpr int EMPHASIS_DOT = 1;
    constexpr int EMPHASIS_UNDER_DOT = 4;
    constexpr float EMPHASIS_HEIGHT = 0.25f;  // of the ascent
    const RunMeasure& measure = *run.measure;
    const qro_text_ctrl::RunFontsMetrics& metrics = *measure.metrics;
    const std::array fonts = {&metrics.ascii, &metrics.hAnsi, &metrics.eastAsia, &metrics.cs};
    const qro_renderer::FontMetricsInt* tallest = nullptr;
    for (size_t font = 0; font < fonts.size(); ++font) {
        if (usedFonts_[font] && (!tallest || fonts[font]->ascent + fonts[font]->descent >
                                                 tallest->ascent + tallest->descent))
            tallest = fonts[font];
    }
    if (!tallest)
        tallest = fonts.front();
    const float scale =
        measure.verticalAlignment == qro_text::RunFormat::BASELINE ? 1 : RunMeasure::SCRIPT_SCALE;
    float ascent = tallest->ascent * scale;
    float descent = tallest->descent * scale;

    run.baselineShift =
        measure.verticalAlignment == qro_text::RunFormat::SUPERSCRIPT ? -0.8f * ascent
        : measure.verticalAlignment == qro_text::RunFormat::SUBSCRIPT ? 0.2f * ascent
                                                                      : 0;
    if (measure.emphasisMark != 0) {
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
    run.baselineShift -= raised;
    run.ascent = std::min(std::max(ascent + raised, 0.0f), place_.blockAscent);
    run.descent = std::min(std::max(descent - raised, 0.0f), place_.blockDescent);
}

// The text behind a centred, right-aligned or decimal tab is complete: moves it to its stop.
void WriteBaseRenderer::ItemBuilder::AdjustTabContentPosition() {
    const float before = pen_.x;
    pen_.SettleTab();
    if (pendingTab_ < 0)
        return;
    const float shift = pen_.x - before;
    RenderingItem& tab = items_[pendingTab_];
    tab.advance = tab.selWidth = shift;
    for (RenderingItem& item : std::span(items_).subspan(pendingTab_ + 1)) {
        item.x += shift;
        item.selX += shift;
    }
    const size_t last = runs_.size() - 1;
    for (size_t run = tab.runIndex; run < last; ++run) {
        runs_[run].end += shift;
        runs_[run + 1].start += shift;
    }
    decoratedEnd_ += shift;
    pendingTab_ = -1;
}

// Where full-width characters fill the cells of a grid, the text between them stands in the middle
// of as many cells as it needs.
void WriteBaseRenderer::ItemBuilder::UpdateRenderingItemsForTextSnaps() {
    const float before = pen_.x;
    pen_.AlignToGrid();
    for (RenderingItem& item : std::span(items_).subspan(cellStart_))
        item.x += (pen_.x - before) / 2;
    cellStart_ = items_.size();
}

void WriteBaseRenderer::ItemBuilder::Finish() {
    UpdateRenderingItemsForTextSnaps();
    AdjustTabContentPosition();
    CloseRun();
    for (RunRenderingInfo& run : runs_) {
        run.end = std::min(run.end, decoratedEnd_);
        run.start = std::min(run.start, run.end);
    }
    const float length = FlowAxis(info_.direction).GetLength(layout_);
    if (layout_.IsCS() || layout_.IsReverse())
        SetCsRenderingItemsPosition(length);
    if (layout_.IsReverse()) {
        for (RunRenderingInfo& run : runs_) {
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
            item.x += item.glyphDx;
        }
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
        list.push_back({bounds, &layout});
    }
}

}  // namespace qro_write_ctrl

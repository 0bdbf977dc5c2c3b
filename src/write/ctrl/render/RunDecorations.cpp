/*
 * Draws what stands behind and across the text of one line: shadings, highlights, comment marks,
 * run borders, strikes and underlines. The background pass paints from the lowest layer up, and
 * the foreground pass draws strikes first and then underlines. Both read the runs in text_ and a
 * frame whose far edge is y = 0, and neighbouring runs that look alike are mostly drawn as one
 * stretch. The fill and line attributes are shared, so steps set what they need before drawing. A
 * stack of background colours in the render context tells how dark the surroundings of a text are.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <algorithm>
#include <optional>
#include <span>
#include <tuple>

#include "common/colors/Color.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "write/ctrl/layout/lines/RunMeasurer.h"
#include "write/ctrl/render/BordersPainter.h"
#include "write/ctrl/render/CommentRange.h"
#include "write/ctrl/render/RenderingUtils.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"

namespace qro_write_ctrl {

using qro_common::Color;
using qro_common::ColorValue;
using qro_renderer::Attribute;
using qro_renderer::StrokeType;

namespace {

constexpr uint32_t BLACK = 0xFF000000;
constexpr uint32_t WHITE = 0xFFFFFFFF;

using Runs = std::span<const RunRenderingInfo>;

// Draws neighbouring runs that look the same as one. `look` tells how a run looks, or nothing for a
// run that there is nothing to draw for.
template <typename Look, typename Draw>
void DrawStretches(Runs runs, const Look& look, const Draw& draw) {
    // At least one run leaves the span on each pass, so the loop ends. A run without a key is
    // dropped alone, while one with a key takes along the followers with an equal key. For the
    // looks A, A, none, A, draw is called with the first two together and then with the last.
    while (!runs.empty()) {
        const auto key = look(runs.front());
        size_t count = 1;
        while (key && count < runs.size() && look(runs[count]) == key)
            ++count;
        if (key)
            draw(runs.first(count));
        runs = runs.subspan(count);
    }
}

// In right-to-left text the first run can lie furthest right. For a front run from 50 to 80 and a
// back run from 10 to 50, this gives 10 and GetEnd gives 80. The span must not be empty.
float GetStart(Runs runs) {
    return std::min(runs.front().start, runs.back().start);
}

float GetEnd(Runs runs) {
    return std::max(runs.front().end, runs.back().end);
}

// In pixels, for a text of that height.
float GetStrokeWidth(StrokeType::TYPE type, float height) {
    constexpr float WIDTH = 0.04f;
    // The tests below go by the order of the stroke types: the heavy kinds have to stay together,
    // and whatever comes from WAVE on counts as wide. A type inserted there takes on that width.
    float factor = 1;
    if (type == StrokeType::DOUBLE)
        factor = 2.5f;
    else if ((type >= StrokeType::HEAVY_SOLID && type <= StrokeType::HEAVY_DASH_DOT_DOT) ||
             type >= StrokeType::WAVE)
        factor = 1.2f;
    // For text 50 pixels high, a solid line is 2 pixels wide, a double one 5 and a wave 2.4. At 20
    // pixels, a solid line would get 0.8 and is raised to 1, so that it stays visible.
    return std::max(height * WIDTH * factor, 1.0f);
}

}  // namespace

// Resolves an automatic colour to black or white, whichever stands out from the background. No
// background counts as light.
uint32_t WriteBaseRenderer::GetRunColor(const Color& color, const Color* background,
                                        const qro_common::ColorScheme* scheme) {
    constexpr double DARK = 0.77;
    if (!color.IsAutomatic())
        return RenderingUtils::GetColor(scheme, color);
    if (!background)
        return BLACK;
    const ColorValue::ARgb behind = background->GetARGB(scheme, nullptr);
    const float brightness =
        (0.299f * behind.red + 0.587f * behind.green + 0.114f * behind.blue) / 255;
    // A translucent background counts as less dark. Opaque blue has a brightness of 0.114, so its
    // darkness of about 0.89 gives white text. Red reaches about 0.70 and keeps black text, as
    // does black at half opacity with 0.5.
    const float darkness = (1 - brightness) * (behind.alpha / 255.0f);
    return darkness >= DARK ? WHITE : BLACK;
}

// The innermost colour, or null when none was pushed. The pointer leads into the stack, so don't
// keep it across AddBgColor or RemoveBgColor.
const Color* WriteBaseRenderer::GetBackgroundColor() const {
    const auto& colors = renderContext_.backgroundColorStack;
    return colors.empty() ? nullptr : &colors.back();
}

// Returns whether a colour was pushed. RemoveBgColor belongs to a true result alone; after a false
// one it would take off the colour of an enclosing shading.
bool WriteBaseRenderer::AddBgColor(const qro_write::Shade& shade) {
    const int pattern = shade.GetPattern();
    Color color = pattern == qro_write::Shade::CLEAR ? shade.GetFill() : shade.GetPatternColor();
    // A clear shading without a colour of its own lets the outer background stand. A pattern in an
    // automatic colour is taken as black.
    if (color.IsAutomatic()) {
        if (pattern == qro_write::Shade::CLEAR)
            return false;
        color = Color(ColorValue::BLACK);
    }
    // The share of the pattern becomes opacity: 25 percent of black gives an alpha of 0.25, which
    // GetRunColor still treats as light. Patterns outside 1 to 100 count as opaque.
    color.SetAlpha(pattern >= 1 && pattern <= 100 ? static_cast<float>(pattern) / 100 : 1.0f);
    renderContext_.backgroundColorStack.push_back(color);
    return true;
}

void WriteBaseRenderer::RemoveBgColor() {
    if (!renderContext_.backgroundColorStack.empty())
        renderContext_.backgroundColorStack.pop_back();
}

// On false there is nothing to paint, and the attribute keeps its former values.
bool WriteBaseRenderer::ApplyShadeFormat(const ShadeFormat& format, Attribute& fill) {
    if (!format.hasFill && !format.hasPattern)
        return false;
    fill.SetPatternStyle(RenderingUtils::GetFillPatternType(format.pattern));
    fill.SetColor(format.color);
    fill.SetAlpha(format.alpha);
    fill.SetSecondColor(format.patternColor);
    return true;
}

// One call serves several lines in a row, as in DrawCommentLine and for a double strike.
void WriteBaseRenderer::SetLine(uint32_t color, float width, StrokeType::TYPE type) {
    lineStroke_.SetType(type);
    lineStroke_.SetWidth(width);
    lineAttribute_->SetColor(color);
    canvas_->SetAttribute(lineAttribute_.get());
}

// The order matters, since later layers cover earlier ones: a highlight lies over the shading, and
// a comment's fill over both.
void WriteBaseRenderer::DrawBackgroundRenderingInfo(const TextFrame& frame) {
    const auto fill = [&](Runs runs) {
        const float x = ToPixels(GetStart(runs));
        canvas_->SetAttribute(fillAttribute_.get());
        canvas_->FillRect(x, -frame.thickness, ToPixels(GetEnd(runs)) - x, frame.thickness);
    };
    const auto fillPlainly = [&](Runs runs, uint32_t color) {
        // The shading step may have left a pattern in the shared attribute.
        fillAttribute_->SetPatternStyle(Attribute::PLAIN_PATTERN);
        fillAttribute_->SetColor(color);
        fill(runs);
    };

    using ShadeLook = std::tuple<uint32_t, uint32_t, int, int>;
    // The look holds the four values that ApplyShadeFormat hands to the attribute, so runs are
    // merged when one fill suits them all.
    DrawStretches(
        text_.runs,
        [](const RunRenderingInfo& run) {
            const ShadeFormat& shade = run.shade;
            return shade.hasFill ? std::optional<ShadeLook>({shade.color, shade.patternColor,
                                                             shade.pattern, shade.alpha})
                                 : std::nullopt;
        },
        [&](Runs runs) {
            if (ApplyShadeFormat(runs.front().shade, *fillAttribute_))
                fill(runs);
        });
    DrawStretches(
        text_.runs,
        [](const RunRenderingInfo& run) {
            return run.highlightColor != 0 ? std::optional(run.highlightColor) : std::nullopt;
        },
        [&](Runs runs) { fillPlainly(runs, runs.front().highlightColor); });
    DrawStretches(
        text_.runs,
        [](const RunRenderingInfo& run) {
            return run.comment ? std::optional(&run.comment->fillColor) : std::nullopt;
        },
        [&](Runs runs) {
            fillPlainly(runs,
                        RenderingUtils::GetColor(colorScheme_, runs.front().comment->fillColor));
        });
    for (const RunRenderingInfo& run : text_.runs) {
        // The side on which the run's text begins, which is its right end in a reversed line.
        const float x = ToPixels(frame.reversed ? run.end : run.start);
        if (run.startedComment)
            DrawCommentLine(*run.startedComment, true, x, frame);
        if (run.endedComment)
            DrawCommentLine(*run.endedComment, false, x, frame);
    }
    DrawStretches(
        text_.runs,
        [](const RunRenderingInfo& run) {
            const int border = run.measure->borderIndex;
            return border >= 0 ? std::optional(border) : std::nullopt;
        },
        [&](Runs runs) {
            // One box encloses the whole stretch, so the tallest run decides. A border width is
            // taken off above and below, as the border is painted outside this rectangle: an
            // ascent of 12, a descent of 4 and a width of 1 give a box from 11 above the baseline
            // to 3 below it.
            const auto ascent = std::ranges::max(runs, {}, &RunRenderingInfo::ascent).ascent;
            const auto descent = std::ranges::max(runs, {}, &RunRenderingInfo::descent).descent;
            const float border = runs.front().measure->borderWidth;
            const float x = ToPixels(GetStart(runs));
            DrawRunBorder(runs.front(),
                          {x, frame.baseline - ToPixels(ascent - border),
                           ToPixels(GetEnd(runs)) - x, ToPixels(ascent + descent - 2 * border)});
        });
}

// A bracket that opens to the text of the comment.
void WriteBaseRenderer::DrawCommentLine(const CommentRange& comment, bool start, float x,
                                        const TextFrame& frame) {
    constexpr float WIDTH = 1.2f;
    const float size = ToPixels(COMMENT_BRACKET_SIZE);
    // A start bracket points along the text and an end bracket against it; a reversed line turns
    // both. With a size of 4 and a thickness of 20, the upright part runs from -16 to -4, and the
    // slanted ends reach -20 and 0.
    const float end = start != frame.reversed ? x + size : x - size;
    SetLine(RenderingUtils::GetColor(colorScheme_, comment.lineColor), WIDTH, StrokeType::SOLID);
    canvas_->DrawLine(x, size - frame.thickness, end, -frame.thickness);
    canvas_->DrawLine(x, size - frame.thickness, x, -size);
    canvas_->DrawLine(x, -size, end, 0);
}

void WriteBaseRenderer::DrawRunBorder(const RunRenderingInfo& run, const qro_graphics::Rect& text) {
    // The result is used unchecked, so the run needs a valid index. The background pass leaves out
    // runs with a negative one.
    const qro_text::Border& border = *formats_.GetBorders().Get(run.measure->borderIndex);
    const BorderUtils::SideRects sides = BorderUtils::GetPixelBorderBounds(
        document_, border, BorderUtils::OUTSIDE, text, true, false, false, zoom_);
    BordersPainter::Paint(document_, *canvas_, border, colorScheme_, text, sides, zoom_);
}

void WriteBaseRenderer::DrawForegroundRenderingInfo(const TextFrame& frame) {
    for (const RunRenderingInfo& run : text_.runs) {
        if (run.strike || run.doubleStrike)
            DrawStrike(run, frame);
    }

    using UnderlineLook = std::tuple<StrokeType::TYPE, uint32_t, int>;
    // The border index is part of the look, so an underline is split where a border begins or
    // ends.
    DrawStretches(
        text_.runs,
        [](const RunRenderingInfo& run) {
            return run.underlineStroke > StrokeType::NO_LINE
                       ? std::optional<UnderlineLook>(
                             {run.underlineStroke, run.underlineColor, run.measure->borderIndex})
                       : std::nullopt;
        },
        [&](Runs runs) {
            // Text of different sizes gets a line that suits both.
            float ascent = runs.front().ascent;
            float descent = runs.front().descent;
            for (const RunRenderingInfo& run : runs.subspan(1)) {
                // A running average in which later runs weigh more: ascents of 10, 20 and 20 give
                // 15 and then 17.5. The descent is left alone too when the ascents match.
                if (run.ascent == ascent)
                    continue;
                ascent = (ascent + run.ascent) / 2;
                descent = (descent + run.descent) / 2;
            }
            const RunRenderingInfo& last = runs.back();
            const float width =
                GetStrokeWidth(last.underlineStroke, ToPixels(last.ascent + last.descent));
            // With a descent of 10 pixels and a width of 1, the middle of the line lies 6.5 pixels
            // below the baseline. Lines above the text go by the ascent instead, measured upwards.
            const float distance = 0.7f * ToPixels(frame.linesAbove ? ascent : descent) - width / 2;
            const float y = frame.baseline + (frame.linesAbove ? -distance : distance);
            const float start = ToPixels(GetStart(runs));
            const float end = ToPixels(GetEnd(runs));
            SetLine(last.underlineColor, width, last.underlineStroke);
            canvas_->DrawLine(start, y, end, y);
        });
}

void WriteBaseRenderer::DrawStrike(const RunRenderingInfo& run, const TextFrame& frame) {
    constexpr float HEIGHT = 0.24f;  // of the ascent
    const float width = GetStrokeWidth(StrokeType::SOLID, ToPixels(run.ascent + run.descent));
    const float y = frame.baseline + ToPixels(run.baselineShift - HEIGHT * run.ascent);
    const float start = ToPixels(run.start);
    const float end = ToPixels(run.end);
    SetLine(run.textColor, width, StrokeType::SOLID);
    // A run with both flags gets the single line.
    if (run.strike) {
        canvas_->DrawLine(start, y, end, y);
        return;
    }
    // Moving each line by its own width leaves a gap of one width between the two.
    canvas_->DrawLine(start, y - width, end, y - width);
    canvas_->DrawLine(start, y + width, end, y + width);
}

}  // namespace qro_write_ctrl

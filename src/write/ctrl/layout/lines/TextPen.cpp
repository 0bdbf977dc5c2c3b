/*
 * Moves a pen along a line and works out how far each character, mark, object or tab takes it,
 * with borders, the character grid and balanced spaces counted in. BeginRun has to come first,
 * since measuring needs run_ and gridPitch_. x is the pen's place, and gridBase is where grid
 * cells are counted from. An aligned tab stays pending in tab_ while text is added behind it, and
 * the next tab or mark settles it, so MeasureTab must come before AddTab.
 */
#include "write/ctrl/layout/lines/TextPen.h"

#include <algorithm>

#include "base/Saturate.h"
#include "base/characters/CharacterType.h"
#include "common/renderer/CompatSpaceWidth.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/TabNode.h"
#include "text/shaping/CharInfo.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/TextMeasure.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_text_ctrl::CharInfo;
using qro_write::TabValue;

namespace {

// Whether a tab is the last thing in its line, whatever room there is.
bool EndsLine(const qro_text::Node* tab) {
    // Looks just at the node directly behind the tab. A tab without a parent, or one that is the
    // last child, gives false.
    const qro_text::CompositeNode* const paragraph = tab ? tab->GetParent() : nullptr;
    const int next = paragraph ? paragraph->GetIndexOfChild(tab) + 1 : 0;
    if (!paragraph || next >= paragraph->GetChildCount())
        return false;
    switch (paragraph->GetChildNode(next)->GetNodeType()) {
        case qro_text::NODE_PARAGRAPH_BREAK:
        case qro_text::NODE_SECTION_BREAK:
        case qro_text::NODE_LINE_BREAK:
            return true;
        default:
            return false;
    }
}

}  // namespace

TextPen::Settings::Settings(RunMeasurer& measurer, const qro_write::DocProperties& properties)
    : measurer(measurer), defaultTabStop(static_cast<float>(properties.GetDefaultTabStop())) {
    const qro_write::CompatibilityProperties* options = properties.GetCompatibilityProperties();
    ignoresIndentStop = options && options->GetDoNotUseIndentAsNumberingTabStop();
}

TextPen::TextPen(const Settings& settings, TabInfo& tab) : settings_(settings), tab_(tab) {
    if (settings_.balance)
        settings_.balance->Reset();
}

void TextPen::BeginRun(const RunMeasure& run) {
    const int previousBorder = run_ ? run_->borderIndex : -1;
    // Runs with the same border index share one border, so nothing is added between them. When the
    // index changes, the old border closes and the new one opens: widths of 20 and 30 move the pen
    // by 50.
    if (run.borderIndex != previousBorder)
        x += (run_ ? run_->borderWidth : 0) + run.borderWidth;
    // Kept by address, so the run must outlive its use by the pen.
    run_ = &run;
    gridPitch_ = run.snapToGrid ? settings_.gridPitch : 0;
}

TextPen::Glyph TextPen::AddText(const CharInfo& c) {
    Glyph glyph;
    glyph.width = settings_.measurer.GetCharacterWidth(*run_, c);
    if (settings_.balance)
        glyph.width = MeasureBalanced(glyph, c);
    // Just the first full stop behind an aligned tab counts, as a negative position means none
    // yet.
    if (c.code == u'.' && tab_.pendingTab && tab_.decimalPosition < 0)
        tab_.decimalPosition = x;

    const bool isFullWidth = c.charType == CharacterType::TYPE_EAST_ASIAN;
    const float advance = CalcAdvance(glyph.width, isFullWidth);
    // Read after CalcAdvance, which can first move the pen to the next grid cell.
    glyph.x = x;
    glyph.advance = c.isCharacter || c.glyphMetrics[2] != 0 ? advance : 0;
    x += glyph.advance;
    if (gridPitch_ > 0 && isFullWidth)
        gridBase = x;
    return glyph;
}

float TextPen::MeasureBalanced(Glyph& glyph, const CharInfo& c) {
    constexpr char16_t FULL_WIDTH_CHARACTER = 0xAC00;
    qro_renderer::CompatSpaceWidth& balance = *settings_.balance;
    const bool isSpace = c.code == u' ';
    if (isSpace) {
        balance.referenceWidth =
            settings_.measurer.GetCharacterWidth(*run_, FULL_WIDTH_CHARACTER) / 2;
    }
    glyph.adjustment = balance.GetAdjustWidth(c.charType, isSpace);
    x += glyph.adjustment;
    const float width = balance.IsPreCompatChar(isSpace) ? balance.referenceWidth : glyph.width;
    balance.SetAdjustWidth(isSpace, width);
    // Comes after IsPreCompatChar, which would otherwise answer for this character and not for the
    // one before.
    balance.SetPreCompatChar(c.charType, isSpace);
    return width;
}

float TextPen::CalcAdvance(float width, bool isFullWidth) {
    // What a grid without a pitch of its own gives the two kinds of characters.
    constexpr float FULL_WIDTH = 200;
    constexpr float HALF_WIDTH = 100;
    // Scale comes before spacing, and the result stops at zero: a width of 100 at scale 0.5 with
    // spacing -60 gives 0, not -10.
    const float advance = std::max(width * run_->scale + run_->spacing, 0.0f);
    if (gridPitch_ <= 0)
        return advance;
    if (!settings_.fillsGrid) {
        // A pitch of 230 adds 30 to a full-width character and 15 to another; one of 180 takes
        // away 20 and 10.
        const float growth = isFullWidth ? gridPitch_ - FULL_WIDTH : gridPitch_ / 2 - HALF_WIDTH;
        return std::max(advance + growth, 0.0f);
    }
    if (!isFullWidth)
        return advance;
    AlignToGrid();
    return TextMeasure::SnapToGrid(advance, gridPitch_);
}

float TextPen::MeasureHyphen() {
    return CalcAdvance(settings_.measurer.GetCharacterWidth(*run_, TextMeasure::HYPHEN), false);
}

float TextPen::AddMark(const CharInfo& c, char16_t mark) {
    // The text behind a pending tab has to reach its stop before the mark adds to x, or the mark
    // would count as part of that text.
    AlignToGrid();
    SettleTab();
    CharInfo shown = c;
    shown.code = mark;
    const float advance = settings_.measurer.GetCharacterWidth(*run_, shown) * run_->scale;
    x += advance;
    gridBase = x;
    return advance;
}

float TextPen::AddNoteNumber(std::u16string_view number) {
    AlignToGrid();
    float width = 0;
    for (const char16_t c : number)
        width += settings_.measurer.GetCharacterWidth(*run_, c);
    x += width * run_->scale;
    return width;
}

void TextPen::AddObject(float width) {
    x += gridPitch_ > 0 ? SnapObject(width) : width;
    gridBase = x;
}

// The room of a tab or a picture on a character grid: whole cells, but one may be a half one where
// characters don't fill whole cells.
float TextPen::SnapObject(float width) const {
    // At a pitch of 200, widths of 80, 120 and 250 take 100, 200 and 400; with filled cells the
    // first takes 200 as well.
    const float smallest = settings_.fillsGrid ? gridPitch_ : gridPitch_ / 2;
    return width > smallest ? TextMeasure::SnapToGrid(width, gridPitch_) : smallest;
}

std::optional<qro_write::Tab> TextPen::FindStop(const qro_text::Node* run, float position) const {
    using qro_text::TabNode;
    const auto* node = run && run->GetNodeType() == qro_text::NODE_TAB
                           ? static_cast<const TabNode*>(run)
                           : nullptr;
    const auto makeStop = [&](TabValue::ALIGN alignment, float place) {
        return qro_write::Tab(alignment, qro_base::SaturateToInt(place),
                              static_cast<TabValue::LEAD>(node->GetLeader()));
    };
    switch (node ? node->GetTarget() : TabNode::NEXT_STOP) {
        case TabNode::LINE_START:
            return makeStop(TabValue::LEFT, 0);
        case TabNode::LINE_CENTER:
            return makeStop(TabValue::CENTER, tab_.rightLimit / 2);
        case TabNode::LINE_END:
            return makeStop(TabValue::RIGHT, tab_.rightLimit);
        default:
            break;
    }
    const qro_write::Tab* stop =
        TextMeasure::FindTabStop(settings_.tabs, position, settings_.defaultTabStop,
                                 settings_.numberLabel, settings_.ignoresIndentStop);
    return stop ? std::optional(*stop) : std::nullopt;
}

TextPen::TabStep TextPen::MeasureTab(const qro_text::Node* run) {
    AlignToGrid();
    SettleTab();
    if (qro_renderer::CompatSpaceWidth* balance = settings_.balance) {
        x += balance->GetAdjustWidth();
        balance->SetAdjustWidth(false, 0);
        balance->SetPreCompatChar(true);
    }

    const float position = tab_.origin + x;
    TabStep step;
    step.stop = FindStop(run, position);
    if (step.stop) {
        const int alignment = step.stop->GetAlignment();
        step.isAligned = alignment == TabValue::CENTER || alignment == TabValue::RIGHT ||
                         alignment == TabValue::DECIMAL;
        step.isBeyondLine = static_cast<float>(step.stop->GetPosition()) > tab_.rightLimit;
    }
    // A leader without any text behind it goes to the end of the line.
    if (step.isBeyondLine && (step.isAligned || EndsLine(run))) {
        // With a right limit of 9000, a centered stop at 9600 becomes a right stop at 9000. A left
        // stop at 9600 with text behind the tab stays beyond the line.
        step.isAligned = true;
        step.isBeyondLine = false;
        step.stop.emplace(TabValue::RIGHT, qro_base::SaturateToInt(tab_.rightLimit),
                          step.stop->GetLeader());
    }
    if (!step.isAligned) {
        // From 760, a stop at 1500 gives 740, and default stops every 720 give 680. A stop that
        // the pen has passed, as LINE_START can be, gives 0.
        step.width = step.stop && !step.isBeyondLine
                         ? std::max(static_cast<float>(step.stop->GetPosition()) - position, 0.0f)
                         : TextMeasure::DefaultTabDistance(position, settings_.defaultTabStop);
    }
    if (!step.isAligned && gridPitch_ > 0)
        step.width = SnapObject(step.width);
    return step;
}

void TextPen::AddTab(const TabStep& step) {
    if (step.isAligned) {
        tab_.pendingTab = step.stop;
        tab_.contentStart = x;
        tab_.decimalPosition = -1;
    }
    x += step.width;
    gridBase = x;
}

void TextPen::SettleTab() {
    // The text behind the tab runs from contentStart to x, and its width is known only when
    // something else follows it.
    if (tab_.pendingTab && x >= tab_.contentStart)
        LayoutUtils::AdjustTabContentPosition(tab_, x);
}

void TextPen::AlignToGrid() {
    // With a pitch of 240, a pen 250 past gridBase moves to 480. A second call leaves it there, as
    // a cell's edge starts no further cell.
    if (FillsCells())
        x = TextMeasure::SnapPosition(x, gridBase, gridPitch_);
}

}  // namespace qro_write_ctrl

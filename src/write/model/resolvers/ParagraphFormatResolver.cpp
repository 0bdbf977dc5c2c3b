/*
 * Computes the paragraph properties that take more than the uppermost value: indents and spacing
 * given in several units, alignment that depends on the direction, and borders, frames, numbering
 * and tabs combined from several formats. The queries walk the stack from the top down, so the
 * first format that decides wins. Indents come in a pair: GetLeftIndent may include a hanging
 * indent that GetFirstLineIndent takes off again. The methods that register a merged result change
 * the pool they are given.
 */
#include "write/model/resolvers/ParagraphFormatResolver.h"

#include <algorithm>

#include "base/Saturate.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/Tabs.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingDef.h"
#include "write/model/styles/NumberingRef.h"

namespace qro_write_filter {

namespace {

constexpr int TWIPS_PER_LINE = 240;

// The unit is a hundredth of a character: 150 at a width of 210 twips makes 315.
int ToTwips(int hundredthsOfCharacter, float characterWidth) {
    return qro_base::SaturateToInt(hundredthsOfCharacter / 100.0f * characterWidth);
}

} // namespace

// For two properties that exclude each other. The uppermost format that sets either one decides:
// if it sets only the other, the answer is 0, even where a lower format sets this property to 360.
// A format that sets both counts for the one asked for.
int ParagraphFormatResolver::ResolveOneOf(int property, int other,
                                          int16_t (Format::*getter)() const) const {
    for (const Format* format : FromTop()) {
        if (!format)
            continue;
        if (format->IsMarked(property))
            return (format->*getter)();
        if (format->IsMarked(other))
            return 0;
    }
    return 0;
}

int ParagraphFormatResolver::GetLeftIndent(bool rightToLeft) const {
    const auto left = static_cast<int16_t>(ToTwips(GetLeftChars(), documentCharacterWidth));
    if (left != 0) {
        // An indent in characters excludes the hanging part, so that is added here. With 200 at a
        // document width of 210 and a hanging 100 at a paragraph width of 240, the left indent is
        // 420 + 240 = 660. GetFirstLineIndent then answers -240, which puts the first line at 420.
        int hanging = ToTwips(GetHangingChars(), paragraphCharacterWidth);
        if (hanging == 0)
            hanging = GetHanging();
        return static_cast<int16_t>(left + hanging);
    }
    // An indent of 0 doesn't count as set and falls through to the physical sides, which swap in
    // right-to-left text.
    if (const int twips = GetLeft(); twips != 0)
        return static_cast<int16_t>(twips);
    return static_cast<int16_t>(rightToLeft ? GetPhysicalRight() : GetPhysicalLeft());
}

int ParagraphFormatResolver::GetRightIndent(bool rightToLeft) const {
    // Only a positive indent in characters takes precedence; zero and negative ones leave the
    // choice to the twips.
    const int right = ToTwips(GetRightChars(), documentCharacterWidth);
    if (right > 0)
        return right;
    // Unlike the left indent, one of 0 holds.
    if (Exists(Format::RIGHT))
        return GetRight();
    return rightToLeft ? GetPhysicalLeft() : GetPhysicalRight();
}

int ParagraphFormatResolver::GetFirstLineIndent() const {
    int firstLine = ToTwips(GetFirstLineChars(), paragraphCharacterWidth);
    if (firstLine == 0)
        firstLine = GetFirstLine();
    // A hanging indent in characters belongs to a left indent in characters.
    int hanging = GetLeftChars() == 0 ? 0 : ToTwips(GetHangingChars(), paragraphCharacterWidth);
    if (hanging == 0)
        hanging = GetHanging();
    // Negative when the first line starts before the others.
    return static_cast<int16_t>(firstLine - hanging);
}

// The uppermost format with any alignment decides. Within it the logical one goes first and is
// returned without mirroring; a physical LEFT or RIGHT is swapped for right-to-left text, and
// other values stay.
qro_common::JCValue::TYPE ParagraphFormatResolver::GetAlign(bool rightToLeft) const {
    using qro_common::JCValue;
    for (const Format* format : FromTop()) {
        if (!format)
            continue;
        if (format->HasLogicalAlign())
            return ToAlign(format->GetLogicalAlign());
        if (!format->HasPhysicalAlign())
            continue;
        const JCValue::TYPE align = ToAlign(format->GetPhysicalAlign());
        if (rightToLeft && align == JCValue::LEFT)
            return JCValue::RIGHT;
        if (rightToLeft && align == JCValue::RIGHT)
            return JCValue::LEFT;
        return align;
    }
    return JCValue::LEFT;
}

// Automatic spacing overrides any number, and twips other than 0 override lines. For the lines,
// the integer division comes first: 250 gives 2 lines or 480 twips, and 50 gives 0.
int ParagraphFormatResolver::GetSpacingValue(bool automatic, int twips,
                                             int hundredthsOfLine) const {
    if (automatic) {
        // Older documents add the spaces of two neighbours, where web pages show the greater one.
        constexpr int SPACING_OF_WEB_PAGES = 280;
        constexpr int ADDED_SPACING = 100;
        const qro_write::CompatibilityProperties* options = settings_.GetCompatibilityProperties();
        return options && options->GetDoNotUseHTMLParagraphAutoSpacing() ? ADDED_SPACING
                                                                         : SPACING_OF_WEB_PAGES;
    }
    if (twips != 0)
        return twips;
    // Only whole lines count.
    return static_cast<uint16_t>(hundredthsOfLine / 100 * TWIPS_PER_LINE);
}

int ParagraphFormatResolver::GetSpacingBeforeValue() const {
    return GetSpacingValue(IsSpacingBeforeAuto(), GetSpacingBefore(), GetSpacingBeforeLines());
}

int ParagraphFormatResolver::GetSpacingAfterValue() const {
    return GetSpacingValue(IsSpacingAfterAuto(), GetSpacingAfter(), GetSpacingAfterLines());
}

int ParagraphFormatResolver::ResolveBorder(
    qro_common::Storage<qro_text::Border>& borders) const {
    const std::optional<qro_text::Border> border = MergeBorders();
    return border ? borders.Register(*border) : -1;
}

// Returns -1 without touching the pool when no format has a frame.
int ParagraphFormatResolver::ResolveFrameIndex(
    qro_common::Storage<qro_write::Frame>& frames) const {
    std::optional<qro_write::Frame> merged;
    for (const Format* format : FromTop()) {
        if (!format || !format->HasFrameIndex())
            continue;
        if (!merged)
            merged.emplace();
        merged->Apply(*frames.Get(format->GetFrameIndex()));
    }
    return merged ? frames.Register(*merged) : -1;
}

// Combines a level from an upper format with the list of a lower one. If the direct format gives
// only level 2 and the style names list 5 at level 0, the result is a reference to list 5 at level
// 2.
int ParagraphFormatResolver::GetNumberingRefIndex(
    qro_common::Storage<qro_write::NumberingRef>& references) const {
    std::optional<int> upperLevel; // of the uppermost format that gives only a level
    for (const Format* format : FromTop()) {
        if (!format || !format->HasNumberingRefIndex())
            continue;
        const int index = format->GetNumberingRefIndex();
        const qro_write::NumberingRef& reference = *references.Get(index);
        // Removal ends the search, so numbering in lower formats no longer shows.
        if (reference.GetRemoved())
            return -1;
        if (reference.GetInstanceIndex() < 0) {
            // Keeps the first level found, which is that of the uppermost format.
            upperLevel = upperLevel.value_or(reference.GetLevel());
            continue;
        }
        int level = upperLevel.value_or(-1);
        // With no usable level from above, the reference's own counts, and a negative one becomes
        // 0.
        if (level < 0)
            level = std::max(reference.GetLevel(), 0);
        if (!qro_write::NumberingDef::IsLevel(level))
            return -1;
        // The existing reference is reused when it already has the right level.
        if (level == reference.GetLevel())
            return index;
        return references.Register({reference.GetInstanceIndex(), level});
    }
    return -1;
}

void ParagraphFormatResolver::ResolveTabs(TabsInfo& info, bool skipBarTabs) const {
    using qro_write::TabValue;
    qro_write::Tabs& tabs = info.GetTabs();
    for (const Format* format : FromTop()) {
        if (format && format->HasTabsIndex())
            formatManager_.GetTabs().Get(format->GetTabsIndex())->FillTabs(tabs, skipBarTabs);
    }
    // Text behind a label in the margin begins at the indent as well.
    if (const int left = GetLeft(); left > 0 || GetHanging() > 0) {
        // A stop that is set there counts as any other.
        if (std::none_of(tabs.begin(), tabs.end(), [left](const qro_write::Tab& tab) {
                return tab.GetPosition() == left && tab.GetAlignment() == TabValue::LEFT;
            }))
            info.SetIndentPosition(left);
        // The indent works as a left-aligned stop without a leader. With a hanging indent alone,
        // that stop is at 0.
        tabs.AddTab({TabValue::LEFT, left, TabValue::NONE});
    }
    // Each call removes one stop.
    for (int count = -1; count != tabs.GetTabCount();) {
        // Starting at -1 makes the loop run at least once, and it ends with the first call that
        // removes nothing. Clearing stops stay in the list until the formats are all in, so those
        // from upper formats are still there when lower ones add theirs.
        count = tabs.GetTabCount();
        tabs.RemoveClearTabs();
    }
}

} // namespace qro_write_filter

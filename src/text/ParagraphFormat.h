/*
 * Holds a paragraph's directly set properties as one value record that can be interned. Numbers
 * and flags have a bit in the mask of Existent64, so a set zero or false differs from an unset
 * property; pool indices have no bit and count as set from 0 up. Setting a masked property writes
 * the value and marks its bit, clearing restores the initial value and unmarks it. Comparison
 * reads the mask and the values together, so the two must change in step.
 */
#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "text/CnfStyle.h"
#include "text/FormatProperty.h"

namespace qro_text {

// The direct formatting of a paragraph. What its mask leaves clear comes from the styles.
class ParagraphFormat final : public qro_base::Clonable, public qro_common::Existent64 {
public:
    // The mask bits.
    enum PROPERTY : int {
        // These numbers are positions in the mask, not in flags_: KINSOKU is mask bit 19, while
        // its value is bit 1 of flags_. Two properties with the same number would be marked and
        // cleared together.
        LOGICAL_ALIGN = 0,
        PHYSICAL_ALIGN = 1,
        TEXT_ALIGN = 2,
        LEFT = 3,
        PHYSICAL_LEFT = 4,
        LEFT_CHARS = 5,
        START = 6,
        START_CHARS = 7,
        RIGHT = 8,
        PHYSICAL_RIGHT = 9,
        RIGHT_CHARS = 10,
        END = 11,
        END_CHARS = 12,
        FIRST_LINE = 13,
        FIRST_LINE_CHARS = 14,
        HANGING = 15,
        HANGING_CHARS = 16,
        TEXT_FLOW = 17,
        ADJUST_RIGHT_INDENT = 18,
        KINSOKU = 19,
        OVERFLOW_PUNCT = 20,
        TOP_LINE_PUNCT = 21,
        BIDI = 22,
        CONTEXTUAL_SPACING = 23,
        WIDOW_CONTROL = 24,
        AUTO_SPACE_DE = 25,
        AUTO_SPACE_DN = 26,
        KEEP_LINES = 27,
        KEEP_NEXT = 28,
        PAGE_BREAK_BEFORE = 29,
        SUPRESS_AUTO_HYPENS = 30,
        SUPRESS_LINE_NUMBERS = 31,
        // The first bit that a 32-bit mask couldn't hold, hence Existent64 as the base.
        SUPRESS_OVERLAP = 32,
        WORD_WRAP = 33,
        SNAP_TO_GRID = 34,
        MIRROR_INDENT = 35,
        SPACING_BEFORE = 36,
        SPACING_BEFORE_AUTO = 37,
        SPACING_BEFORE_LINES = 38,
        SPACING_AFTER = 39,
        SPACING_AFTER_AUTO = 40,
        SPACING_AFTER_LINES = 41,
        SPACING_LINE = 42,
        SPACING_RULE = 43,
        OUTLINE_LEVEL = 44,
        CNF_STYLE = 45,
    };

    // Decides how the line spacing is read: 360 means 360 / 240 = 1.5 lines under RULE_AUTO, but
    // 360 twips, a quarter of an inch, under the other two.
    enum SPACING_RULE_TYPE : int { RULE_AUTO = 0, RULE_AT_LEAST = 1, RULE_EXACT = 2 };
    // The outline level of a new or cleared record. HasOutlineLevel tells a level explicitly set
    // to 9 from this default.
    static constexpr uint8_t BODY_TEXT_LEVEL = 9;

    ParagraphFormat() = default;
    ParagraphFormat(const ParagraphFormat&) = default;
    ParagraphFormat& operator=(const ParagraphFormat&) = default;

    // The caller owns the copy. Pool indices are copied as plain numbers, so the copy names the
    // same pool entries as the original.
    ParagraphFormat* Clone() const override { return new ParagraphFormat(*this); }
    // Assigning a whole new record also empties the inherited mask, which restoring the fields
    // alone would leave behind.
    void Reset() { *this = ParagraphFormat(); }

    // The interning order: the mask first, then every value, set or not.
    bool operator==(const ParagraphFormat& other) const;
    // Uses the same key as ==, so two records are equal exactly when neither is less. A record
    // must not change while an ordered container holds it.
    bool operator<(const ParagraphFormat& other) const;

    const CnfStyle& GetCnfStyle() const { return cnfStyle_; }
    // Marks the property even when no condition is on, so an empty style counts as set.
    void SetCnfStyle(const CnfStyle& cnfStyle) {
        cnfStyle_ = cnfStyle;
        Mark(CNF_STYLE);
    }
    bool HasCnfStyle() const { return IsMarked(CNF_STYLE); }
    void ClearCnfStyle() {
        // Without this, a cleared record would still differ from one that never had the style.
        cnfStyle_ = CnfStyle();
        Unmark(CNF_STYLE);
    }

    // Reads the value alone: false both for a flag never set and for one set to false.
    // HasSpacingBeforeAuto tells these apart.
    bool IsSpacingBeforeAuto() const { return GetSpacingBeforeAuto(); }
    bool IsSpacingAfterAuto() const { return GetSpacingAfterAuto(); }

    // clang-format off
    QRO_FORMAT_INDEX(StyleIndex, styleIndex_)
    QRO_FORMAT_INDEX(RunIndex, runIndex_)
    QRO_FORMAT_INDEX(ShadeIndex, shadeIndex_)
    QRO_FORMAT_INDEX(BorderIndex, borderIndex_)
    QRO_FORMAT_INDEX(TabsIndex, tabsIndex_)
    QRO_FORMAT_INDEX(NumberingRefIndex, numberingRefIndex_)
    QRO_FORMAT_INDEX(FrameIndex, frameIndex_)

    QRO_FORMAT_VALUE(uint8_t, LogicalAlign, logicalAlign_, LOGICAL_ALIGN, 0)
    QRO_FORMAT_VALUE(uint8_t, PhysicalAlign, physicalAlign_, PHYSICAL_ALIGN, 0)
    QRO_FORMAT_VALUE(uint8_t, TextAlign, textAlign_, TEXT_ALIGN, 4)

    // Twips, or hundredths of a character.
    QRO_FORMAT_VALUE(int32_t, Left, left_, LEFT, 0)
    QRO_FORMAT_VALUE(int32_t, PhysicalLeft, physicalLeft_, PHYSICAL_LEFT, 0)
    QRO_FORMAT_VALUE(int16_t, LeftChars, leftChars_, LEFT_CHARS, 0)
    QRO_FORMAT_VALUE(int16_t, Start, start_, START, 0)
    QRO_FORMAT_VALUE(int16_t, StartChars, startChars_, START_CHARS, 0)
    QRO_FORMAT_VALUE(int32_t, Right, right_, RIGHT, 0)
    QRO_FORMAT_VALUE(int32_t, PhysicalRight, physicalRight_, PHYSICAL_RIGHT, 0)
    QRO_FORMAT_VALUE(int16_t, RightChars, rightChars_, RIGHT_CHARS, 0)
    QRO_FORMAT_VALUE(int16_t, End, end_, END, 0)
    QRO_FORMAT_VALUE(int16_t, EndChars, endChars_, END_CHARS, 0)
    QRO_FORMAT_VALUE(int16_t, FirstLine, firstLine_, FIRST_LINE, 0)
    QRO_FORMAT_VALUE(int16_t, FirstLineChars, firstLineChars_, FIRST_LINE_CHARS, 0)
    QRO_FORMAT_VALUE(int16_t, Hanging, hanging_, HANGING, 0)
    QRO_FORMAT_VALUE(int16_t, HangingChars, hangingChars_, HANGING_CHARS, 0)
    QRO_FORMAT_VALUE(uint8_t, TextFlow, textFlow_, TEXT_FLOW, 0)

    // Twips, or hundredths of a line.
    QRO_FORMAT_VALUE(uint16_t, SpacingBefore, spacingBefore_, SPACING_BEFORE, 0)
    QRO_FORMAT_VALUE(uint16_t, SpacingBeforeLines, spacingBeforeLines_, SPACING_BEFORE_LINES, 0)
    QRO_FORMAT_VALUE(uint16_t, SpacingAfter, spacingAfter_, SPACING_AFTER, 0)
    QRO_FORMAT_VALUE(uint16_t, SpacingAfterLines, spacingAfterLines_, SPACING_AFTER_LINES, 0)
    // Twips; 240ths of a line under the automatic rule.
    QRO_FORMAT_VALUE(uint16_t, SpacingLine, spacingLine_, SPACING_LINE, 0)
    QRO_FORMAT_VALUE(uint8_t, SpacingRule, spacingRule_, SPACING_RULE, RULE_AUTO)
    QRO_FORMAT_VALUE(uint8_t, OutlineLevel, outlineLevel_, OUTLINE_LEVEL, BODY_TEXT_LEVEL)

    QRO_FORMAT_FLAG(AdjustRightIndent, 0, ADJUST_RIGHT_INDENT)
    QRO_FORMAT_FLAG(Kinsoku, 1, KINSOKU)
    QRO_FORMAT_FLAG(OverflowPunct, 2, OVERFLOW_PUNCT)
    QRO_FORMAT_FLAG(TopLinePunct, 3, TOP_LINE_PUNCT)
    QRO_FORMAT_FLAG(Bidi, 4, BIDI)
    QRO_FORMAT_FLAG(ContextualSpacing, 5, CONTEXTUAL_SPACING)
    QRO_FORMAT_FLAG(SpacingBeforeAuto, 6, SPACING_BEFORE_AUTO)
    QRO_FORMAT_FLAG(SpacingAfterAuto, 7, SPACING_AFTER_AUTO)
    QRO_FORMAT_FLAG(WidowControl, 8, WIDOW_CONTROL)
    QRO_FORMAT_FLAG(AutoSpaceDE, 9, AUTO_SPACE_DE)
    QRO_FORMAT_FLAG(AutoSpaceDN, 10, AUTO_SPACE_DN)
    QRO_FORMAT_FLAG(KeepLines, 11, KEEP_LINES)
    QRO_FORMAT_FLAG(KeepNext, 12, KEEP_NEXT)
    QRO_FORMAT_FLAG(PageBreakBefore, 13, PAGE_BREAK_BEFORE)
    QRO_FORMAT_FLAG(SupressAutoHypens, 14, SUPRESS_AUTO_HYPENS)
    QRO_FORMAT_FLAG(SupressLineNumbers, 15, SUPRESS_LINE_NUMBERS)
    QRO_FORMAT_FLAG(SupressOverlap, 16, SUPRESS_OVERLAP)
    QRO_FORMAT_FLAG(WordWrap, 17, WORD_WRAP)
    QRO_FORMAT_FLAG(SnapToGrid, 18, SNAP_TO_GRID)
    QRO_FORMAT_FLAG(MirrorIndent, 19, MIRROR_INDENT)
    // clang-format on

private:
    // The first three flags of each of the first three bytes.
    static constexpr uint32_t INITIAL_FLAGS = 0x070707;

    // The return type is deduced, so calls must come after the definition; the comparisons
    // therefore stand below it in the source file.
    auto Key() const;

    CnfStyle cnfStyle_;
    // Bits 0 to 2, 8 to 10 and 16 to 18 start on. GetKinsoku, bit 1, is thus true in a new record
    // although HasKinsoku is false.
    uint32_t flags_ = INITIAL_FLAGS;
};

} // namespace qro_text

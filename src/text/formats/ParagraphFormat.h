/*
 * Keeps a paragraph's own settings in three forms: indexes, which have no number in PROPERTY;
 * values with a mask bit each; and on/off settings, which have a mask bit each and also a bit in
 * the shared word flags_. The macros at the end of the public part declare all of them, so a new
 * value needs an unused PROPERTY number and a macro line, and a new on/off setting an unused bit
 * of flags_ too. Copying, resetting and comparing rest on defaulted memberwise operations, so they
 * take in a new field without being edited.
 */
#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "text/formats/CnfStyle.h"

namespace qro_text {

// The direct formatting of a paragraph. What its mask leaves clear comes from the styles.
class ParagraphFormat final : public qro_base::Clonable, public qro_common::Existent64 {
public:
    // The mask bits.
    enum PROPERTY : int {
        // These numbers are places in the mask, not in flags_: WIDOW_CONTROL is mask bit 24 but
        // flag bit 8. Two settings must not share a number, or marking one would mark the other.
        LOGICAL_ALIGN = 0,
        PHYSICAL_ALIGN = 1,
        // Starts as 4, which is ParagraphValue::ALIGN_AUTO.
        TEXT_ALIGN = 2,
        LEFT = 3,
        PHYSICAL_LEFT = 4,
        // The settings ending in _CHARS count hundredths of a character, so 150 is one and a half
        // characters.
        LEFT_CHARS = 5,
        // START, END, FIRST_LINE and HANGING are 16-bit values and end at 32767 twips, while LEFT
        // and RIGHT have 32 bits. A larger number must be limited before it is set.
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
        // From here on the numbers need a mask wider than 32 bits, which is why the base is
        // Existent64.
        SUPRESS_OVERLAP = 32,
        WORD_WRAP = 33,
        SNAP_TO_GRID = 34,
        MIRROR_INDENT = 35,
        SPACING_BEFORE = 36,
        SPACING_BEFORE_AUTO = 37,
        // Hundredths of a line: 50 is half a line.
        SPACING_BEFORE_LINES = 38,
        SPACING_AFTER = 39,
        SPACING_AFTER_AUTO = 40,
        SPACING_AFTER_LINES = 41,
        // Its unit depends on SPACING_RULE: 360 is one and a half lines under RULE_AUTO, but 18
        // points under the other two rules. Read the two together.
        SPACING_LINE = 42,
        SPACING_RULE = 43,
        OUTLINE_LEVEL = 44,
        // The highest number in use; a 64-bit mask has room up to 63.
        CNF_STYLE = 45,
    };

    enum SPACING_RULE_TYPE : int { RULE_AUTO = 0, RULE_AT_LEAST = 1, RULE_EXACT = 2 };
    // The level of text that is no heading. Outline levels count from 0, so 0 to 8 are the nine
    // heading levels and 9 comes after them.
    static constexpr uint8_t BODY_TEXT_LEVEL = 9;

    ParagraphFormat() = default;
    ParagraphFormat(const ParagraphFormat&) = default;
    ParagraphFormat& operator=(const ParagraphFormat&) = default;

    // The caller owns the copy, which has the same mask, indexes and values.
    ParagraphFormat* Clone() const override { return new ParagraphFormat(*this); }
    // Assigning a fresh object also brings flags_ back to INITIAL_FLAGS; clearing the word to 0
    // would turn off settings that start on.
    void Reset() { *this = ParagraphFormat(); }

    // The mask counts, and every value, set or not.
    auto operator<=>(const ParagraphFormat&) const = default;

    // Asks for the value and not for the mask bit, so false doesn't tell whether the paragraph
    // turns the setting off or leaves it to the styles.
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

    QRO_FORMAT_PROPERTY(LOGICAL_ALIGN, uint8_t, LogicalAlign, logicalAlign_, 0)
    QRO_FORMAT_PROPERTY(PHYSICAL_ALIGN, uint8_t, PhysicalAlign, physicalAlign_, 0)
    QRO_FORMAT_PROPERTY(TEXT_ALIGN, uint8_t, TextAlign, textAlign_, 4)

    // Twips, or hundredths of a character.
    QRO_FORMAT_PROPERTY(LEFT, int32_t, Left, left_, 0)
    QRO_FORMAT_PROPERTY(PHYSICAL_LEFT, int32_t, PhysicalLeft, physicalLeft_, 0)
    QRO_FORMAT_PROPERTY(LEFT_CHARS, int16_t, LeftChars, leftChars_, 0)
    QRO_FORMAT_PROPERTY(START, int16_t, Start, start_, 0)
    QRO_FORMAT_PROPERTY(START_CHARS, int16_t, StartChars, startChars_, 0)
    QRO_FORMAT_PROPERTY(RIGHT, int32_t, Right, right_, 0)
    QRO_FORMAT_PROPERTY(PHYSICAL_RIGHT, int32_t, PhysicalRight, physicalRight_, 0)
    QRO_FORMAT_PROPERTY(RIGHT_CHARS, int16_t, RightChars, rightChars_, 0)
    QRO_FORMAT_PROPERTY(END, int16_t, End, end_, 0)
    QRO_FORMAT_PROPERTY(END_CHARS, int16_t, EndChars, endChars_, 0)
    QRO_FORMAT_PROPERTY(FIRST_LINE, int16_t, FirstLine, firstLine_, 0)
    QRO_FORMAT_PROPERTY(FIRST_LINE_CHARS, int16_t, FirstLineChars, firstLineChars_, 0)
    QRO_FORMAT_PROPERTY(HANGING, int16_t, Hanging, hanging_, 0)
    QRO_FORMAT_PROPERTY(HANGING_CHARS, int16_t, HangingChars, hangingChars_, 0)
    QRO_FORMAT_PROPERTY(TEXT_FLOW, uint8_t, TextFlow, textFlow_, 0)

    // Twips, or hundredths of a line.
    QRO_FORMAT_PROPERTY(SPACING_BEFORE, uint16_t, SpacingBefore, spacingBefore_, 0)
    QRO_FORMAT_PROPERTY(SPACING_BEFORE_LINES, uint16_t, SpacingBeforeLines, spacingBeforeLines_, 0)
    QRO_FORMAT_PROPERTY(SPACING_AFTER, uint16_t, SpacingAfter, spacingAfter_, 0)
    QRO_FORMAT_PROPERTY(SPACING_AFTER_LINES, uint16_t, SpacingAfterLines, spacingAfterLines_, 0)
    // Twips; 240ths of a line under the automatic rule.
    QRO_FORMAT_PROPERTY(SPACING_LINE, uint16_t, SpacingLine, spacingLine_, 0)
    QRO_FORMAT_PROPERTY(SPACING_RULE, uint8_t, SpacingRule, spacingRule_, RULE_AUTO)
    QRO_FORMAT_PROPERTY(OUTLINE_LEVEL, uint8_t, OutlineLevel, outlineLevel_, BODY_TEXT_LEVEL)

    // The regions of the table style that the paragraph is in.
    QRO_FORMAT_PROPERTY(CNF_STYLE, CnfStyle, CnfStyle, cnfStyle_, CnfStyle())

    QRO_FORMAT_FLAG(ADJUST_RIGHT_INDENT, AdjustRightIndent, 0)
    QRO_FORMAT_FLAG(KINSOKU, Kinsoku, 1)
    QRO_FORMAT_FLAG(OVERFLOW_PUNCT, OverflowPunct, 2)
    QRO_FORMAT_FLAG(TOP_LINE_PUNCT, TopLinePunct, 3)
    QRO_FORMAT_FLAG(BIDI, Bidi, 4)
    QRO_FORMAT_FLAG(CONTEXTUAL_SPACING, ContextualSpacing, 5)
    QRO_FORMAT_FLAG(SPACING_BEFORE_AUTO, SpacingBeforeAuto, 6)
    QRO_FORMAT_FLAG(SPACING_AFTER_AUTO, SpacingAfterAuto, 7)
    QRO_FORMAT_FLAG(WIDOW_CONTROL, WidowControl, 8)
    QRO_FORMAT_FLAG(AUTO_SPACE_DE, AutoSpaceDE, 9)
    QRO_FORMAT_FLAG(AUTO_SPACE_DN, AutoSpaceDN, 10)
    QRO_FORMAT_FLAG(KEEP_LINES, KeepLines, 11)
    QRO_FORMAT_FLAG(KEEP_NEXT, KeepNext, 12)
    QRO_FORMAT_FLAG(PAGE_BREAK_BEFORE, PageBreakBefore, 13)
    QRO_FORMAT_FLAG(SUPRESS_AUTO_HYPENS, SupressAutoHypens, 14)
    QRO_FORMAT_FLAG(SUPRESS_LINE_NUMBERS, SupressLineNumbers, 15)
    QRO_FORMAT_FLAG(SUPRESS_OVERLAP, SupressOverlap, 16)
    QRO_FORMAT_FLAG(WORD_WRAP, WordWrap, 17)
    QRO_FORMAT_FLAG(SNAP_TO_GRID, SnapToGrid, 18)
    QRO_FORMAT_FLAG(MIRROR_INDENT, MirrorIndent, 19)
    // clang-format on

private:
    // The first three flags of each of the first three bytes.
    static constexpr uint32_t INITIAL_FLAGS = 0x070707;

    // Starts with bits 0 to 2, 8 to 10 and 16 to 18 set. Bit 8, for one, is WidowControl, so its
    // stored value is on before anything has set it.
    uint32_t flags_ = INITIAL_FLAGS;
};

}  // namespace qro_text

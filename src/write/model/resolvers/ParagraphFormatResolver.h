#pragma once

#include "common/JCValue.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/ParagraphValue.h"
#include "text/formats/TextDirectionValue.h"
#include "write/model/Forward.h"
#include "write/model/resolvers/FormatResolver.h"

namespace qro_write_filter {

class TabsInfo;

// The effective paragraph properties. `rightToLeft` is the paragraph's own IsBidi().
class ParagraphFormatResolver final : public FormatResolver<qro_text::ParagraphFormat> {
public:
    explicit ParagraphFormatResolver(const qro_write::Document& document)
        : FormatResolver(document), settings_(document.GetDocProperties()) {}

    // The twips of a character, for indents in character units: that of the document for the left
    // and the right indent, that of the paragraph for the first line and the hanging indent. With 0
    // the indents in twips hold.
    float documentCharacterWidth = 0;
    float paragraphCharacterWidth = 0;

    // clang-format off
    QRO_RESOLVED(qro_common::JCValue::TYPE, LogicalAlign, LOGICAL_ALIGN, 0)
    QRO_RESOLVED(qro_common::JCValue::TYPE, PhysicalAlign, PHYSICAL_ALIGN, 0)
    QRO_RESOLVED(qro_text::ParagraphValue::TextAlign, TextAlign, TEXT_ALIGN,
                 qro_text::ParagraphValue::ALIGN_AUTO)
    // Twips, or hundredths of a character.
    QRO_RESOLVED(int, Left, LEFT, 0)
    QRO_RESOLVED(int, PhysicalLeft, PHYSICAL_LEFT, 0)
    QRO_RESOLVED(int, LeftChars, LEFT_CHARS, 0)
    QRO_RESOLVED(int, Start, START, 0)
    QRO_RESOLVED(int, StartChars, START_CHARS, 0)
    QRO_RESOLVED(int, Right, RIGHT, 0)
    QRO_RESOLVED(int, PhysicalRight, PHYSICAL_RIGHT, 0)
    QRO_RESOLVED(int, RightChars, RIGHT_CHARS, 0)
    QRO_RESOLVED(int, End, END, 0)
    QRO_RESOLVED(int, EndChars, END_CHARS, 0)
    // A first line indent puts an end to a hanging one below it, and the other way round.
    int GetFirstLine() const {
        return ResolveOneOf(Format::FIRST_LINE, Format::HANGING, &Format::GetFirstLine);
    }
    int GetFirstLineChars() const {
        return ResolveOneOf(Format::FIRST_LINE_CHARS, Format::HANGING_CHARS,
                            &Format::GetFirstLineChars);
    }
    int GetHanging() const {
        return ResolveOneOf(Format::HANGING, Format::FIRST_LINE, &Format::GetHanging);
    }
    int GetHangingChars() const {
        return ResolveOneOf(Format::HANGING_CHARS, Format::FIRST_LINE_CHARS,
                            &Format::GetHangingChars);
    }
    qro_text::TextDirectionValue::DIRECTION GetTextFlow(
        qro_text::TextDirectionValue::DIRECTION unset = qro_text::TextDirectionValue::LR_TB) const {
        return static_cast<qro_text::TextDirectionValue::DIRECTION>(
            Resolve(Format::TEXT_FLOW, &Format::GetTextFlow, static_cast<uint8_t>(unset)));
    }

    QRO_RESOLVED_FLAG(AdjustRightIndent, ADJUST_RIGHT_INDENT, true)
    QRO_RESOLVED_FLAG(Kinsoku, KINSOKU, true)
    QRO_RESOLVED_FLAG(OverflowPunct, OVERFLOW_PUNCT, true)
    QRO_RESOLVED_FLAG(TopLinePunct, TOP_LINE_PUNCT, false)
    QRO_RESOLVED_FLAG(Bidi, BIDI, false)
    QRO_RESOLVED_FLAG(ContextualSpacing, CONTEXTUAL_SPACING, false)
    QRO_RESOLVED_FLAG(WidowControl, WIDOW_CONTROL, true)
    QRO_RESOLVED_FLAG(AutoSpaceDE, AUTO_SPACE_DE, true)
    QRO_RESOLVED_FLAG(AutoSpaceDN, AUTO_SPACE_DN, true)
    QRO_RESOLVED_FLAG(KeepLines, KEEP_LINES, false)
    QRO_RESOLVED_FLAG(KeepNext, KEEP_NEXT, false)
    QRO_RESOLVED_FLAG(PageBreakBefore, PAGE_BREAK_BEFORE, false)
    QRO_RESOLVED_FLAG(SupressAutoHypens, SUPRESS_AUTO_HYPENS, false)
    QRO_RESOLVED_FLAG(SupressLineNumbers, SUPRESS_LINE_NUMBERS, false)
    QRO_RESOLVED_FLAG(SupressOverlap, SUPRESS_OVERLAP, true)
    QRO_RESOLVED_FLAG(WordWrap, WORD_WRAP, false)
    QRO_RESOLVED_FLAG(SnapToGrid, SNAP_TO_GRID, true)
    QRO_RESOLVED_FLAG(MirrorIndent, MIRROR_INDENT, false)

    // Twips, or hundredths of a line.
    QRO_RESOLVED(int, SpacingBefore, SPACING_BEFORE, 0)
    QRO_RESOLVED_FLAG(SpacingBeforeAuto, SPACING_BEFORE_AUTO, false)
    QRO_RESOLVED(int, SpacingBeforeLines, SPACING_BEFORE_LINES, 0)
    QRO_RESOLVED(int, SpacingAfter, SPACING_AFTER, 0)
    QRO_RESOLVED_FLAG(SpacingAfterAuto, SPACING_AFTER_AUTO, false)
    QRO_RESOLVED(int, SpacingAfterLines, SPACING_AFTER_LINES, 0)
    QRO_RESOLVED(int, SpacingLine, SPACING_LINE, 240)
    QRO_RESOLVED(int, SpacingRule, SPACING_RULE, Format::RULE_AUTO)
    QRO_RESOLVED(int, OutlineLevel, OUTLINE_LEVEL, Format::BODY_TEXT_LEVEL)
    QRO_RESOLVED_PART(qro_text::CnfStyle, CnfStyle, CNF_STYLE)

    // Pool indices, -1 for none.
    QRO_RESOLVED_INDEX(StyleIndex)
    QRO_RESOLVED_INDEX(RunIndex)
    QRO_RESOLVED_INDEX(ShadeIndex)
    QRO_RESOLVED_INDEX(BorderIndex)
    QRO_RESOLVED_INDEX(TabsIndex)
    // clang-format on

    // The indents as laid out, in twips. The first line indent counts from the left one and is
    // negative when it hangs.
    int GetLeftIndent(bool rightToLeft) const;
    int GetRightIndent(bool rightToLeft) const;
    int GetFirstLineIndent() const;
    int GetHangingIndent() const { return 0; }

    qro_common::JCValue::TYPE GetAlign(bool rightToLeft) const;

    // The spacing as laid out, in twips.
    int GetSpacingBeforeValue() const;
    int GetSpacingAfterValue() const;

    // These merge what the formats of the stack say, put the result into the pool and answer its
    // index, -1 when no format says anything.
    int ResolveBorder(qro_common::Storage<qro_text::Border>& borders) const;
    int ResolveFrameIndex(qro_common::Storage<qro_write::Frame>& frames) const;
    // The reference has a list and a level from 0 to 8. -1 for a paragraph without a number.
    int GetNumberingRefIndex(qro_common::Storage<qro_write::NumberingRef>& references) const;

    // Adds the tab stops of all formats, upper ones first, and the left indent as a stop.
    void ResolveTabs(TabsInfo& info, bool skipBarTabs) const;

private:
    static qro_common::JCValue::TYPE ToAlign(int code) {
        return static_cast<qro_common::JCValue::TYPE>(code);
    }

    // The value in the uppermost format that sets one of two properties which exclude each other; 0
    // when that is the other one.
    int ResolveOneOf(int property, int other, int16_t (Format::*getter)() const) const;
    int GetSpacingValue(bool automatic, int twips, int hundredthsOfLine) const;

    const qro_write::DocProperties& settings_;
};

} // namespace qro_write_filter

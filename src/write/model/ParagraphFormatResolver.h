#pragma once

#include "common/JCValue.h"
#include "text/ParagraphFormat.h"
#include "text/ParagraphValue.h"
#include "text/TextDirectionValue.h"
#include "write/model/Forward.h"
#include "write/model/FormatResolver.h"

namespace qro_write_filter {

class TabsInfo;

// The effective paragraph properties. `rightToLeft` is the paragraph's own IsBidi().
class ParagraphFormatResolver final : public FormatResolver<qro_text::ParagraphFormat> {
    using Format = qro_text::ParagraphFormat;

public:
    explicit ParagraphFormatResolver(const qro_write::Document& document)
        : FormatResolver(document) {}

    // The twips of a character, for indents in character units: that of the document for the left
    // and the right indent, that of the paragraph for the first line and the hanging indent. With 0
    // the indents in twips hold.
    float documentCharacterWidth = 0;
    float paragraphCharacterWidth = 0;

    // clang-format off
    qro_common::JCValue::TYPE GetLogicalAlign() const { return ToAlign(Resolve(Format::LOGICAL_ALIGN, &Format::GetLogicalAlign, 0)); }
    qro_common::JCValue::TYPE GetPhysicalAlign() const { return ToAlign(Resolve(Format::PHYSICAL_ALIGN, &Format::GetPhysicalAlign, 0)); }
    qro_text::ParagraphValue::TextAlign GetTextAlign() const {
        return static_cast<qro_text::ParagraphValue::TextAlign>(
            Resolve(Format::TEXT_ALIGN, &Format::GetTextAlign, qro_text::ParagraphValue::ALIGN_AUTO));
    }
    // Twips, or hundredths of a character.
    int GetLeft() const { return Resolve(Format::LEFT, &Format::GetLeft, 0); }
    int GetPhysicalLeft() const { return Resolve(Format::PHYSICAL_LEFT, &Format::GetPhysicalLeft, 0); }
    int GetLeftChars() const { return Resolve(Format::LEFT_CHARS, &Format::GetLeftChars, 0); }
    int GetStart() const { return Resolve(Format::START, &Format::GetStart, 0); }
    int GetStartChars() const { return Resolve(Format::START_CHARS, &Format::GetStartChars, 0); }
    int GetRight() const { return Resolve(Format::RIGHT, &Format::GetRight, 0); }
    int GetPhysicalRight() const { return Resolve(Format::PHYSICAL_RIGHT, &Format::GetPhysicalRight, 0); }
    int GetRightChars() const { return Resolve(Format::RIGHT_CHARS, &Format::GetRightChars, 0); }
    int GetEnd() const { return Resolve(Format::END, &Format::GetEnd, 0); }
    int GetEndChars() const { return Resolve(Format::END_CHARS, &Format::GetEndChars, 0); }
    // A first line indent puts an end to a hanging one below it, and the other way round.
    int GetFirstLine() const { return ResolveOneOf(Format::FIRST_LINE, Format::HANGING, &Format::GetFirstLine); }
    int GetFirstLineChars() const { return ResolveOneOf(Format::FIRST_LINE_CHARS, Format::HANGING_CHARS, &Format::GetFirstLineChars); }
    int GetHanging() const { return ResolveOneOf(Format::HANGING, Format::FIRST_LINE, &Format::GetHanging); }
    int GetHangingChars() const { return ResolveOneOf(Format::HANGING_CHARS, Format::FIRST_LINE_CHARS, &Format::GetHangingChars); }
    qro_text::TextDirectionValue::DIRECTION GetTextFlow(
        qro_text::TextDirectionValue::DIRECTION unset = qro_text::TextDirectionValue::LR_TB) const {
        const Format* format = FindFormat(Format::TEXT_FLOW);
        return format ? static_cast<qro_text::TextDirectionValue::DIRECTION>(format->GetTextFlow()) : unset;
    }

    bool IsAdjustRightIndent() const { return Resolve(Format::ADJUST_RIGHT_INDENT, &Format::GetAdjustRightIndent, true); }
    bool IsKinsoku() const { return Resolve(Format::KINSOKU, &Format::GetKinsoku, true); }
    bool IsOverflowPunct() const { return Resolve(Format::OVERFLOW_PUNCT, &Format::GetOverflowPunct, true); }
    bool IsTopLinePunct() const { return Resolve(Format::TOP_LINE_PUNCT, &Format::GetTopLinePunct, false); }
    bool IsBidi() const { return Resolve(Format::BIDI, &Format::GetBidi, false); }
    bool IsContextualSpacing() const { return Resolve(Format::CONTEXTUAL_SPACING, &Format::GetContextualSpacing, false); }
    bool IsWidowControl() const { return Resolve(Format::WIDOW_CONTROL, &Format::GetWidowControl, true); }
    bool IsAutoSpaceDE() const { return Resolve(Format::AUTO_SPACE_DE, &Format::GetAutoSpaceDE, true); }
    bool IsAutoSpaceDN() const { return Resolve(Format::AUTO_SPACE_DN, &Format::GetAutoSpaceDN, true); }
    bool IsKeepLines() const { return Resolve(Format::KEEP_LINES, &Format::GetKeepLines, false); }
    bool IsKeepNext() const { return Resolve(Format::KEEP_NEXT, &Format::GetKeepNext, false); }
    bool IsPageBreakBefore() const { return Resolve(Format::PAGE_BREAK_BEFORE, &Format::GetPageBreakBefore, false); }
    bool IsSupressAutoHypens() const { return Resolve(Format::SUPRESS_AUTO_HYPENS, &Format::GetSupressAutoHypens, false); }
    bool IsSupressLineNumbers() const { return Resolve(Format::SUPRESS_LINE_NUMBERS, &Format::GetSupressLineNumbers, false); }
    bool IsSupressOverlap() const { return Resolve(Format::SUPRESS_OVERLAP, &Format::GetSupressOverlap, true); }
    bool IsWordWrap() const { return Resolve(Format::WORD_WRAP, &Format::GetWordWrap, false); }
    bool IsSnapToGrid() const { return Resolve(Format::SNAP_TO_GRID, &Format::GetSnapToGrid, true); }
    bool IsMirrorIndent() const { return Resolve(Format::MIRROR_INDENT, &Format::GetMirrorIndent, false); }

    // Twips, or hundredths of a line.
    int GetSpacingBefore() const { return Resolve(Format::SPACING_BEFORE, &Format::GetSpacingBefore, 0); }
    bool IsSpacingBeforeAuto() const { return Resolve(Format::SPACING_BEFORE_AUTO, &Format::GetSpacingBeforeAuto, false); }
    int GetSpacingBeforeLines() const { return Resolve(Format::SPACING_BEFORE_LINES, &Format::GetSpacingBeforeLines, 0); }
    int GetSpacingAfter() const { return Resolve(Format::SPACING_AFTER, &Format::GetSpacingAfter, 0); }
    bool IsSpacingAfterAuto() const { return Resolve(Format::SPACING_AFTER_AUTO, &Format::GetSpacingAfterAuto, false); }
    int GetSpacingAfterLines() const { return Resolve(Format::SPACING_AFTER_LINES, &Format::GetSpacingAfterLines, 0); }
    int GetSpacingLine() const { return Resolve(Format::SPACING_LINE, &Format::GetSpacingLine, 240); }
    int GetSpacingRule() const { return Resolve(Format::SPACING_RULE, &Format::GetSpacingRule, Format::RULE_AUTO); }
    int GetOutlineLevel() const { return Resolve(Format::OUTLINE_LEVEL, &Format::GetOutlineLevel, Format::BODY_TEXT_LEVEL); }
    // Null when no format sets it.
    const qro_text::CnfStyle* GetCnfStyle() const {
        const Format* format = FindFormat(Format::CNF_STYLE);
        return format ? &format->GetCnfStyle() : nullptr;
    }

    // Pool indices, -1 for none.
    int GetStyleIndex() const { return ResolveIndex(&Format::GetStyleIndex); }
    int GetRunIndex() const { return ResolveIndex(&Format::GetRunIndex); }
    int GetShadeIndex() const { return ResolveIndex(&Format::GetShadeIndex); }
    int GetBorderIndex() const { return ResolveIndex(&Format::GetBorderIndex); }
    int GetTabsIndex() const { return ResolveIndex(&Format::GetTabsIndex); }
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
};

} // namespace qro_write_filter

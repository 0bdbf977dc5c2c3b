#include "write/ctrl/editing/formats/ParagraphFormatMerge.h"

#include "text/formats/ParagraphFormat.h"
#include "write/model/Document.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;
using qro_write_filter::ParagraphFormatResolver;

namespace {

void mergeAlignment(const ParagraphFormatResolver& paragraph, const ParagraphFormat& change,
                    bool rightToLeft, ParagraphFormat& result) {
    if (change.HasLogicalAlign() && change.GetLogicalAlign() != paragraph.GetAlign(rightToLeft)) {
        result.ClearPhysicalAlign();
        result.SetLogicalAlign(change.GetLogicalAlign());
    }
    if (change.HasPhysicalAlign() && change.GetPhysicalAlign() != paragraph.GetPhysicalAlign())
        result.SetPhysicalAlign(change.GetPhysicalAlign());
    if (change.HasBidi() && change.GetBidi() != paragraph.IsBidi())
        result.SetBidi(change.GetBidi());
}

// An indent in characters hides one in twips, so a new one in twips puts an end to it.
void mergeSideIndents(const ParagraphFormatResolver& paragraph, const ParagraphFormat& change,
                      bool rightToLeft, ParagraphFormat& result) {
    const auto merge = [&](bool hasTwips, bool hasCharacters, int twips, int characters,
                           int oldTwips, int oldCharacters, auto setTwips, auto setCharacters) {
        if (hasTwips && twips != oldTwips)
            setTwips(twips);
        const int wanted = hasCharacters ? characters : 0;
        if ((hasTwips || hasCharacters) && wanted != oldCharacters)
            setCharacters(wanted);
    };
    const int start = rightToLeft ? paragraph.GetPhysicalRight() : paragraph.GetPhysicalLeft();
    const int end = rightToLeft ? paragraph.GetPhysicalLeft() : paragraph.GetPhysicalRight();
    const int left = paragraph.GetLeft() != 0 ? paragraph.GetLeft() : start;
    const int right = paragraph.Exists(ParagraphFormat::RIGHT) ? paragraph.GetRight() : end;
    merge(
        change.HasLeft(), change.HasLeftChars(), change.GetLeft(), change.GetLeftChars(), left,
        paragraph.GetLeftChars(), [&](int value) { SetLeftIndent(result, value, rightToLeft); },
        [&](int value) { result.SetLeftChars(static_cast<int16_t>(value)); });
    merge(
        change.HasRight(), change.HasRightChars(), change.GetRight(), change.GetRightChars(), right,
        paragraph.GetRightChars(), [&](int value) { result.SetRight(value); },
        [&](int value) { result.SetRightChars(static_cast<int16_t>(value)); });
}

// A paragraph has either a first line indent or a hanging one.
void mergeFirstLine(const ParagraphFormatResolver& paragraph, const ParagraphFormat& change,
                    ParagraphFormat& result) {
    const bool hasTwips = change.HasFirstLine() || change.HasHanging();
    const bool hasCharacters = change.HasFirstLineChars() || change.HasHangingChars();
    const int twips = change.GetFirstLine() - change.GetHanging();
    const int characters = change.GetFirstLineChars() - change.GetHangingChars();
    const int oldCharacters = paragraph.GetFirstLineChars() - paragraph.GetHangingChars();
    if (hasTwips && twips != paragraph.GetFirstLine() - paragraph.GetHanging()) {
        result.ClearFirstLine();
        result.ClearHanging();
        if (twips < 0)
            result.SetHanging(static_cast<int16_t>(-twips));
        else
            result.SetFirstLine(static_cast<int16_t>(twips));
    }
    if ((hasTwips || hasCharacters) && characters != oldCharacters) {
        result.ClearFirstLineChars();
        result.ClearHangingChars();
        if (characters < 0)
            result.SetHangingChars(static_cast<int16_t>(-characters));
        else
            result.SetFirstLineChars(static_cast<int16_t>(characters));
    }
}

void mergeSpacing(const ParagraphFormatResolver& paragraph, const ParagraphFormat& change,
                  ParagraphFormat& result) {
#define QRO_MERGE(Name, Effective)                                         \
    if (change.Has##Name() && change.Get##Name() != paragraph.Effective()) \
    result.Set##Name(change.Get##Name())

    QRO_MERGE(SpacingBefore, GetSpacingBefore);
    QRO_MERGE(SpacingBeforeLines, GetSpacingBeforeLines);
    QRO_MERGE(SpacingBeforeAuto, IsSpacingBeforeAuto);
    QRO_MERGE(SpacingAfter, GetSpacingAfter);
    QRO_MERGE(SpacingAfterLines, GetSpacingAfterLines);
    QRO_MERGE(SpacingAfterAuto, IsSpacingAfterAuto);
    QRO_MERGE(SpacingLine, GetSpacingLine);
    QRO_MERGE(SpacingRule, GetSpacingRule);
    QRO_MERGE(OutlineLevel, GetOutlineLevel);
#undef QRO_MERGE
}

}  // namespace

int GetLeftIndent(const ParagraphFormat& format, bool rightToLeft) {
    if (format.GetLeft() != 0)
        return format.GetLeft();
    return rightToLeft ? format.GetPhysicalRight() : format.GetPhysicalLeft();
}

void SetLeftIndent(ParagraphFormat& format, int left, bool rightToLeft) {
    format.SetLeft(left);
    if (left != 0)
        return;
    if (rightToLeft)
        format.SetPhysicalRight(0);
    else
        format.SetPhysicalLeft(0);
}

ParagraphFormat MergeParagraphFormat(const qro_write::Document& document,
                                     const ParagraphFormatResolver& paragraph,
                                     const ParagraphFormat& direct, const ParagraphFormat& change) {
    ParagraphFormat result = direct;
    // Old documents align and indent text by the edges of the page, which change places with it.
    const bool rightToLeft = change.HasBidi() ? change.GetBidi() : paragraph.IsBidi();
    mergeAlignment(paragraph, change, rightToLeft, result);
    mergeSideIndents(paragraph, change, rightToLeft, result);
    mergeFirstLine(paragraph, change, result);
    mergeSpacing(paragraph, change, result);
    auto& frames = document.GetFormatManager().GetFrames();
    if (change.HasFrameIndex() && change.GetFrameIndex() != paragraph.ResolveFrameIndex(frames))
        result.SetFrameIndex(change.GetFrameIndex());
    if (change.HasStyleIndex() && change.GetStyleIndex() != direct.GetStyleIndex()) {
        const qro_write::Style* style = document.GetStyleManager().GetStyle(change.GetStyleIndex());
        if (style && style->HasParagraphFormatIndex()) {
            result.Reset();
            result.SetRunIndex(direct.GetRunIndex());
            // It belongs to the letters, as long as the style doesn't name another one.
            const ParagraphFormat& look = *document.GetFormatManager().GetParagraphFormats().Get(
                style->GetParagraphFormatIndex());
            if (direct.HasBidi() && !look.HasBidi())
                result.SetBidi(direct.GetBidi());
        }
        result.SetStyleIndex(change.GetStyleIndex());
    }
    return result;
}

}  // namespace qro_write_ctrl

/*
 * Stores one flag for each layout quirk that a document can ask for, read and written through the
 * accessors that the field macro makes. Each flag starts out false, so a default object asks for
 * none, and a flag that was never set looks the same as one set to false. MakeUnsaid gives a
 * second starting point, with two flags already on. DocProperties holds such an object optionally
 * and reads one flag itself, the one for page breaks; a missing object, a default one and one from
 * MakeUnsaid all give the same answer there.
 */
#pragma once

#include "common/FormatProperty.h"

namespace qro_write {

// The switches that make a document look as older word processors would show it. Each has the name
// of its element in the settings part.
class CompatibilityProperties {
public:
    // What makes a document look as it does without any options, for files that always have some.
    static CompatibilityProperties MakeUnsaid() {
        // Begins with each switch off, so the two lines below are the whole difference from a
        // default object. Code that reads a format which always states its options can start from
        // this object and then overwrite what the file says. That order matters: assigning the
        // result over an object that was already filled would lose the values read so far.
        CompatibilityProperties unsaid;
        // The name is a negative, so true turns a behavior off. In Word, the space between two
        // paragraphs is then the sum of the space after the first and the space before the second,
        // where HTML rules take the larger one. With 12 points after and 6 before, that is 18
        // points with the switch on and 12 with it off. The default of false would therefore ask
        // for the HTML rules.
        unsaid.SetDoNotUseHTMLParagraphAutoSpacing(true);
        // In Word, this lets the line pitch of the document grid count for lines in table cells as
        // well, so tables on a grid can grow taller with it. It is a switch apart from
        // DoNotSnapToGridInCell, which keeps its default of false here.
        unsaid.SetAdjustLineHeightInTable(true);
        // Returned by value: each caller gets an object of its own, and changes to it do not show
        // up in the result of a later call.
        return unsaid;
    }

    // clang-format off
    QRO_FORMAT_FIELD(bool, UseSingleBorderforContiguousCells, useSingleBorderforContiguousCells_,
                     false)
    QRO_FORMAT_FIELD(bool, WpJustification, wpJustification_, false)
    QRO_FORMAT_FIELD(bool, NoTabHangInd, noTabHangInd_, false)
    QRO_FORMAT_FIELD(bool, NoLeading, noLeading_, false)
    QRO_FORMAT_FIELD(bool, SpaceForUL, spaceForUL_, false)
    QRO_FORMAT_FIELD(bool, NoColumnBalance, noColumnBalance_, false)
    QRO_FORMAT_FIELD(bool, BalanceSingleByteDoubleByteWidth, balanceSingleByteDoubleByteWidth_,
                     false)
    QRO_FORMAT_FIELD(bool, NoExtraLineSpacing, noExtraLineSpacing_, false)
    QRO_FORMAT_FIELD(bool, DoNotLeaveBackslashAlone, doNotLeaveBackslashAlone_, false)
    QRO_FORMAT_FIELD(bool, UlTrailSpace, ulTrailSpace_, false)
    QRO_FORMAT_FIELD(bool, DoNotExpandShiftReturn, doNotExpandShiftReturn_, false)
    QRO_FORMAT_FIELD(bool, SpacingInWholePoints, spacingInWholePoints_, false)
    QRO_FORMAT_FIELD(bool, LineWrapLikeWord6, lineWrapLikeWord6_, false)
    QRO_FORMAT_FIELD(bool, PrintBodyTextBeforeHeader, printBodyTextBeforeHeader_, false)
    QRO_FORMAT_FIELD(bool, PrintColBlack, printColBlack_, false)
    QRO_FORMAT_FIELD(bool, WpSpaceWidth, wpSpaceWidth_, false)
    QRO_FORMAT_FIELD(bool, ShowBreaksInFrames, showBreaksInFrames_, false)
    QRO_FORMAT_FIELD(bool, SubFontBySize, subFontBySize_, false)
    QRO_FORMAT_FIELD(bool, SuppressBottomSpacing, suppressBottomSpacing_, false)
    QRO_FORMAT_FIELD(bool, SuppressTopSpacing, suppressTopSpacing_, false)
    QRO_FORMAT_FIELD(bool, SuppressSpacingAtTopOfPage, suppressSpacingAtTopOfPage_, false)
    QRO_FORMAT_FIELD(bool, SuppressTopSpacingWP, suppressTopSpacingWP_, false)
    QRO_FORMAT_FIELD(bool, SuppressSpBfAfterPgBrk, suppressSpBfAfterPgBrk_, false)
    QRO_FORMAT_FIELD(bool, SwapBordersFacingPages, swapBordersFacingPages_, false)
    QRO_FORMAT_FIELD(bool, ConvMailMergeEsc, convMailMergeEsc_, false)
    QRO_FORMAT_FIELD(bool, TruncateFontHeightsLikeWP6, truncateFontHeightsLikeWP6_, false)
    QRO_FORMAT_FIELD(bool, MwSmallCaps, mwSmallCaps_, false)
    QRO_FORMAT_FIELD(bool, UsePrinterMetrics, usePrinterMetrics_, false)
    QRO_FORMAT_FIELD(bool, DoNotSuppressParagraphBorders, doNotSuppressParagraphBorders_, false)
    QRO_FORMAT_FIELD(bool, WrapTrailSpaces, wrapTrailSpaces_, false)
    QRO_FORMAT_FIELD(bool, FootnoteLayoutLikeWW8, footnoteLayoutLikeWW8_, false)
    QRO_FORMAT_FIELD(bool, ShapeLayoutLikeWW8, shapeLayoutLikeWW8_, false)
    QRO_FORMAT_FIELD(bool, AlignTablesRowByRow, alignTablesRowByRow_, false)
    QRO_FORMAT_FIELD(bool, ForgetLastTabAlignment, forgetLastTabAlignment_, false)
    QRO_FORMAT_FIELD(bool, AdjustLineHeightInTable, adjustLineHeightInTable_, false)
    QRO_FORMAT_FIELD(bool, AutoSpaceLikeWord95, autoSpaceLikeWord95_, false)
    QRO_FORMAT_FIELD(bool, NoSpaceRaiseLower, noSpaceRaiseLower_, false)
    QRO_FORMAT_FIELD(bool, DoNotUseHTMLParagraphAutoSpacing, doNotUseHTMLParagraphAutoSpacing_,
                     false)
    QRO_FORMAT_FIELD(bool, LayoutRawTableWidth, layoutRawTableWidth_, false)
    QRO_FORMAT_FIELD(bool, LayoutTableRowsApart, layoutTableRowsApart_, false)
    QRO_FORMAT_FIELD(bool, UseWord97LineBreakRules, useWord97LineBreakRules_, false)
    QRO_FORMAT_FIELD(bool, DoNotBreakWrappedTables, doNotBreakWrappedTables_, false)
    QRO_FORMAT_FIELD(bool, DoNotSnapToGridInCell, doNotSnapToGridInCell_, false)
    QRO_FORMAT_FIELD(bool, SelectFldWithFirstOrLastChar, selectFldWithFirstOrLastChar_, false)
    QRO_FORMAT_FIELD(bool, ApplyBreakingRules, applyBreakingRules_, false)
    QRO_FORMAT_FIELD(bool, DoNotWrapTextWithPunct, doNotWrapTextWithPunct_, false)
    QRO_FORMAT_FIELD(bool, DoNotUseEastAsianBreakRules, doNotUseEastAsianBreakRules_, false)
    QRO_FORMAT_FIELD(bool, UseWord2002TableStyleRules, useWord2002TableStyleRules_, false)
    QRO_FORMAT_FIELD(bool, GrowAutofit, growAutofit_, false)
    QRO_FORMAT_FIELD(bool, UseFELayout, useFELayout_, false)
    QRO_FORMAT_FIELD(bool, UseNormalStyleForList, useNormalStyleForList_, false)
    QRO_FORMAT_FIELD(bool, DoNotUseIndentAsNumberingTabStop, doNotUseIndentAsNumberingTabStop_,
                     false)
    QRO_FORMAT_FIELD(bool, UseAltKinsokuLineBreakRules, useAltKinsokuLineBreakRules_, false)
    QRO_FORMAT_FIELD(bool, AllowSpaceOfSameStyleInTable, allowSpaceOfSameStyleInTable_, false)
    QRO_FORMAT_FIELD(bool, DoNotSuppressIndentation, doNotSuppressIndentation_, false)
    QRO_FORMAT_FIELD(bool, DoNotAutofitConstrainedTables, doNotAutofitConstrainedTables_, false)
    QRO_FORMAT_FIELD(bool, AutofitToFirstFixedWidthCell, autofitToFirstFixedWidthCell_, false)
    QRO_FORMAT_FIELD(bool, UnderlineTabInNumList, underlineTabInNumList_, false)
    QRO_FORMAT_FIELD(bool, DisplayHangulFixedWidth, displayHangulFixedWidth_, false)
    QRO_FORMAT_FIELD(bool, SplitPgBreakAndParaMark, splitPgBreakAndParaMark_, false)
    QRO_FORMAT_FIELD(bool, DoNotVertAlignCellWithSp, doNotVertAlignCellWithSp_, false)
    QRO_FORMAT_FIELD(bool, DoNotBreakConstrainedForcedTable, doNotBreakConstrainedForcedTable_,
                     false)
    QRO_FORMAT_FIELD(bool, DoNotVertAlignInTxbx, doNotVertAlignInTxbx_, false)
    QRO_FORMAT_FIELD(bool, UseAnsiKerningPairs, useAnsiKerningPairs_, false)
    QRO_FORMAT_FIELD(bool, CachedColBalance, cachedColBalance_, false)
    // clang-format on
};

} // namespace qro_write

#pragma once

#include <string_view>

#include "write/model/settings/CompatibilityProperties.h"

namespace qro_write_filter {

// An element of the settings part that switches a compatibility option on.
struct CompatibilityOption {
    std::string_view name;
    bool (qro_write::CompatibilityProperties::*get)() const;
};

// In the order in which the part has them.
// clang-format off
#define QRO_OPTION(name, Name) {"w:" #name, &qro_write::CompatibilityProperties::Get##Name},
inline constexpr CompatibilityOption COMPATIBILITY_OPTIONS[] = {
    QRO_OPTION(useSingleBorderforContiguousCells, UseSingleBorderforContiguousCells)
    QRO_OPTION(wpJustification, WpJustification)
    QRO_OPTION(noTabHangInd, NoTabHangInd)
    QRO_OPTION(noLeading, NoLeading)
    QRO_OPTION(spaceForUL, SpaceForUL)
    QRO_OPTION(noColumnBalance, NoColumnBalance)
    QRO_OPTION(balanceSingleByteDoubleByteWidth, BalanceSingleByteDoubleByteWidth)
    QRO_OPTION(noExtraLineSpacing, NoExtraLineSpacing)
    QRO_OPTION(doNotLeaveBackslashAlone, DoNotLeaveBackslashAlone)
    QRO_OPTION(ulTrailSpace, UlTrailSpace)
    QRO_OPTION(doNotExpandShiftReturn, DoNotExpandShiftReturn)
    QRO_OPTION(spacingInWholePoints, SpacingInWholePoints)
    QRO_OPTION(lineWrapLikeWord6, LineWrapLikeWord6)
    QRO_OPTION(printBodyTextBeforeHeader, PrintBodyTextBeforeHeader)
    QRO_OPTION(printColBlack, PrintColBlack)
    QRO_OPTION(wpSpaceWidth, WpSpaceWidth)
    QRO_OPTION(showBreaksInFrames, ShowBreaksInFrames)
    QRO_OPTION(subFontBySize, SubFontBySize)
    QRO_OPTION(suppressBottomSpacing, SuppressBottomSpacing)
    QRO_OPTION(suppressTopSpacing, SuppressTopSpacing)
    QRO_OPTION(suppressSpacingAtTopOfPage, SuppressSpacingAtTopOfPage)
    QRO_OPTION(suppressTopSpacingWP, SuppressTopSpacingWP)
    QRO_OPTION(suppressSpBfAfterPgBrk, SuppressSpBfAfterPgBrk)
    QRO_OPTION(swapBordersFacingPages, SwapBordersFacingPages)
    QRO_OPTION(convMailMergeEsc, ConvMailMergeEsc)
    QRO_OPTION(truncateFontHeightsLikeWP6, TruncateFontHeightsLikeWP6)
    QRO_OPTION(mwSmallCaps, MwSmallCaps)
    QRO_OPTION(usePrinterMetrics, UsePrinterMetrics)
    QRO_OPTION(doNotSuppressParagraphBorders, DoNotSuppressParagraphBorders)
    QRO_OPTION(wrapTrailSpaces, WrapTrailSpaces)
    QRO_OPTION(footnoteLayoutLikeWW8, FootnoteLayoutLikeWW8)
    QRO_OPTION(shapeLayoutLikeWW8, ShapeLayoutLikeWW8)
    QRO_OPTION(alignTablesRowByRow, AlignTablesRowByRow)
    QRO_OPTION(forgetLastTabAlignment, ForgetLastTabAlignment)
    QRO_OPTION(adjustLineHeightInTable, AdjustLineHeightInTable)
    QRO_OPTION(autoSpaceLikeWord95, AutoSpaceLikeWord95)
    QRO_OPTION(noSpaceRaiseLower, NoSpaceRaiseLower)
    QRO_OPTION(doNotUseHTMLParagraphAutoSpacing, DoNotUseHTMLParagraphAutoSpacing)
    QRO_OPTION(layoutRawTableWidth, LayoutRawTableWidth)
    QRO_OPTION(layoutTableRowsApart, LayoutTableRowsApart)
    QRO_OPTION(useWord97LineBreakRules, UseWord97LineBreakRules)
    QRO_OPTION(doNotBreakWrappedTables, DoNotBreakWrappedTables)
    QRO_OPTION(doNotSnapToGridInCell, DoNotSnapToGridInCell)
    QRO_OPTION(selectFldWithFirstOrLastChar, SelectFldWithFirstOrLastChar)
    QRO_OPTION(applyBreakingRules, ApplyBreakingRules)
    QRO_OPTION(doNotWrapTextWithPunct, DoNotWrapTextWithPunct)
    QRO_OPTION(doNotUseEastAsianBreakRules, DoNotUseEastAsianBreakRules)
    QRO_OPTION(useWord2002TableStyleRules, UseWord2002TableStyleRules)
    QRO_OPTION(growAutofit, GrowAutofit)
    QRO_OPTION(useFELayout, UseFELayout)
    QRO_OPTION(useNormalStyleForList, UseNormalStyleForList)
    QRO_OPTION(doNotUseIndentAsNumberingTabStop, DoNotUseIndentAsNumberingTabStop)
    QRO_OPTION(useAltKinsokuLineBreakRules, UseAltKinsokuLineBreakRules)
    QRO_OPTION(allowSpaceOfSameStyleInTable, AllowSpaceOfSameStyleInTable)
    QRO_OPTION(doNotSuppressIndentation, DoNotSuppressIndentation)
    QRO_OPTION(doNotAutofitConstrainedTables, DoNotAutofitConstrainedTables)
    QRO_OPTION(autofitToFirstFixedWidthCell, AutofitToFirstFixedWidthCell)
    QRO_OPTION(underlineTabInNumList, UnderlineTabInNumList)
    QRO_OPTION(displayHangulFixedWidth, DisplayHangulFixedWidth)
    QRO_OPTION(splitPgBreakAndParaMark, SplitPgBreakAndParaMark)
    QRO_OPTION(doNotVertAlignCellWithSp, DoNotVertAlignCellWithSp)
    QRO_OPTION(doNotBreakConstrainedForcedTable, DoNotBreakConstrainedForcedTable)
    QRO_OPTION(doNotVertAlignInTxbx, DoNotVertAlignInTxbx)
    QRO_OPTION(useAnsiKerningPairs, UseAnsiKerningPairs)
    QRO_OPTION(cachedColBalance, CachedColBalance)
};
#undef QRO_OPTION
// clang-format on

}  // namespace qro_write_filter

/*
 * Builds a table that pairs the qualified name of a settings element with the getter that tells
 * whether its option is on. One macro list drives it: the list is expanded with a small helper
 * macro that turns a row into a table entry, so name and getter can't drift apart. Code that walks
 * the table in order meets the elements in the order of the list. The helper is undefined
 * afterwards, while the list macro stays defined, so an includer can expand the same rows with a
 * macro of its own.
 */
#pragma once

#include <string_view>

#include "write/model/settings/CompatibilityProperties.h"

// The elements of the settings part that switch a compatibility option on, with the names of their
// accessors in CompatibilityProperties, in the order in which the part has them.
// clang-format off
#define QRO_COMPATIBILITY_OPTIONS(OPTION)                                        \
    OPTION(useSingleBorderforContiguousCells, UseSingleBorderforContiguousCells) \
    OPTION(wpJustification, WpJustification)                                     \
    OPTION(noTabHangInd, NoTabHangInd)                                           \
    OPTION(noLeading, NoLeading)                                                 \
    OPTION(spaceForUL, SpaceForUL)                                               \
    OPTION(noColumnBalance, NoColumnBalance)                                     \
    OPTION(balanceSingleByteDoubleByteWidth, BalanceSingleByteDoubleByteWidth)   \
    OPTION(noExtraLineSpacing, NoExtraLineSpacing)                               \
    OPTION(doNotLeaveBackslashAlone, DoNotLeaveBackslashAlone)                   \
    OPTION(ulTrailSpace, UlTrailSpace)                                           \
    OPTION(doNotExpandShiftReturn, DoNotExpandShiftReturn)                       \
    OPTION(spacingInWholePoints, SpacingInWholePoints)                           \
    OPTION(lineWrapLikeWord6, LineWrapLikeWord6)                                 \
    OPTION(printBodyTextBeforeHeader, PrintBodyTextBeforeHeader)                 \
    OPTION(printColBlack, PrintColBlack)                                         \
    OPTION(wpSpaceWidth, WpSpaceWidth)                                           \
    OPTION(showBreaksInFrames, ShowBreaksInFrames)                               \
    OPTION(subFontBySize, SubFontBySize)                                         \
    OPTION(suppressBottomSpacing, SuppressBottomSpacing)                         \
    OPTION(suppressTopSpacing, SuppressTopSpacing)                               \
    OPTION(suppressSpacingAtTopOfPage, SuppressSpacingAtTopOfPage)               \
    OPTION(suppressTopSpacingWP, SuppressTopSpacingWP)                           \
    OPTION(suppressSpBfAfterPgBrk, SuppressSpBfAfterPgBrk)                       \
    OPTION(swapBordersFacingPages, SwapBordersFacingPages)                       \
    OPTION(convMailMergeEsc, ConvMailMergeEsc)                                   \
    OPTION(truncateFontHeightsLikeWP6, TruncateFontHeightsLikeWP6)               \
    OPTION(mwSmallCaps, MwSmallCaps)                                             \
    OPTION(usePrinterMetrics, UsePrinterMetrics)                                 \
    OPTION(doNotSuppressParagraphBorders, DoNotSuppressParagraphBorders)         \
    OPTION(wrapTrailSpaces, WrapTrailSpaces)                                     \
    OPTION(footnoteLayoutLikeWW8, FootnoteLayoutLikeWW8)                         \
    OPTION(shapeLayoutLikeWW8, ShapeLayoutLikeWW8)                               \
    OPTION(alignTablesRowByRow, AlignTablesRowByRow)                             \
    OPTION(forgetLastTabAlignment, ForgetLastTabAlignment)                       \
    OPTION(adjustLineHeightInTable, AdjustLineHeightInTable)                     \
    OPTION(autoSpaceLikeWord95, AutoSpaceLikeWord95)                             \
    OPTION(noSpaceRaiseLower, NoSpaceRaiseLower)                                 \
    OPTION(doNotUseHTMLParagraphAutoSpacing, DoNotUseHTMLParagraphAutoSpacing)   \
    OPTION(layoutRawTableWidth, LayoutRawTableWidth)                             \
    OPTION(layoutTableRowsApart, LayoutTableRowsApart)                           \
    OPTION(useWord97LineBreakRules, UseWord97LineBreakRules)                     \
    OPTION(doNotBreakWrappedTables, DoNotBreakWrappedTables)                     \
    OPTION(doNotSnapToGridInCell, DoNotSnapToGridInCell)                         \
    OPTION(selectFldWithFirstOrLastChar, SelectFldWithFirstOrLastChar)           \
    OPTION(applyBreakingRules, ApplyBreakingRules)                               \
    OPTION(doNotWrapTextWithPunct, DoNotWrapTextWithPunct)                       \
    OPTION(doNotUseEastAsianBreakRules, DoNotUseEastAsianBreakRules)             \
    OPTION(useWord2002TableStyleRules, UseWord2002TableStyleRules)               \
    OPTION(growAutofit, GrowAutofit)                                             \
    OPTION(useFELayout, UseFELayout)                                             \
    OPTION(useNormalStyleForList, UseNormalStyleForList)                         \
    OPTION(doNotUseIndentAsNumberingTabStop, DoNotUseIndentAsNumberingTabStop)   \
    OPTION(useAltKinsokuLineBreakRules, UseAltKinsokuLineBreakRules)             \
    OPTION(allowSpaceOfSameStyleInTable, AllowSpaceOfSameStyleInTable)           \
    OPTION(doNotSuppressIndentation, DoNotSuppressIndentation)                   \
    OPTION(doNotAutofitConstrainedTables, DoNotAutofitConstrainedTables)         \
    OPTION(autofitToFirstFixedWidthCell, AutofitToFirstFixedWidthCell)           \
    OPTION(underlineTabInNumList, UnderlineTabInNumList)                         \
    OPTION(displayHangulFixedWidth, DisplayHangulFixedWidth)                     \
    OPTION(splitPgBreakAndParaMark, SplitPgBreakAndParaMark)                     \
    OPTION(doNotVertAlignCellWithSp, DoNotVertAlignCellWithSp)                   \
    OPTION(doNotBreakConstrainedForcedTable, DoNotBreakConstrainedForcedTable)   \
    OPTION(doNotVertAlignInTxbx, DoNotVertAlignInTxbx)                           \
    OPTION(useAnsiKerningPairs, UseAnsiKerningPairs)                             \
    OPTION(cachedColBalance, CachedColBalance)
// clang-format on

namespace qro_write_filter {

// One row of the table below. It holds no option value itself: the value comes from calling the
// getter on a concrete CompatibilityProperties object, so one constant table serves any number of
// documents.
struct CompatibilityOption {
    // Views a string literal, which lives as long as the program, so the view can be kept or
    // passed on freely. It includes the "w:" prefix, so XML that uses this name as it stands has
    // to bind that prefix to the WordprocessingML namespace. The characters are char, not the
    // char16_t of the other name tables.
    std::string_view name;
    // A pointer to a const member function, called as (properties.*option.get)(). The getter must
    // take no arguments and return bool; one with another return type doesn't convert, and the
    // table then fails to compile.
    bool (qro_write::CompatibilityProperties::*get)() const;
};

// Turns a row into an initializer. The row (noLeading, NoLeading) gives {"w:noLeading",
// &qro_write::CompatibilityProperties::GetNoLeading}. A row needs both spellings because the
// preprocessor can paste tokens but can't change the case of a letter. A misspelt second name
// stops the build, as no such getter exists; a misspelt first name compiles and ends up in the
// table as it is.
#define QRO_OPTION(name, Name) {"w:" #name, &qro_write::CompatibilityProperties::Get##Name},
// The length follows from the list, so a new option needs just a new row there, at the place that
// its element has in the settings part. The comma at the end of the last entry is allowed in a
// braced list. Being inline, the array is a single object shared by the source files that include
// it.
inline constexpr CompatibilityOption COMPATIBILITY_OPTIONS[] = {
    QRO_COMPATIBILITY_OPTIONS(QRO_OPTION)};
#undef QRO_OPTION

}  // namespace qro_write_filter

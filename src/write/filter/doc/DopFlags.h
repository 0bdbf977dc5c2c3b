/*
 * Converts between single bits in the words of records and boolean settings, with one row of a
 * table describing each bit for both directions. ReadFlags goes through a table and calls the
 * setters; WriteFlags goes through the same table, calls the getters and adds the bits to the
 * record. The template parameters tie a table to one record, one width of word and one settings
 * class, so a record with words of two widths has two tables, and a caller has to go through both.
 * Bits without a row are neither read nor changed.
 */
#pragma once

#include <cstddef>
#include <cstdint>

#include "write/filter/doc/records/Dop.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/settings/DocProperties.h"

// The switches of a document, each one bit of its properties: a table for each record, which the
// reader and the writer share.
namespace qro_write_filter::dop_flags {

using qro_write::CompatibilityProperties;
using qro_write::DocProperties;

// One bit of a record and the setting that belongs to it. Member pointers are constants, so whole
// tables can be constexpr, and rows that leave out the last value aren't inverted.
template <typename Record, typename Word, typename Settings>
struct DopFlag {
    // Word has to be exactly the type of the member, as a pointer to a uint16_t member doesn't
    // convert to one for uint32_t.
    Word Record::*word;
    // Counted from 0 for the lowest bit. It must be less than the width of Word, or the cast in
    // WriteFlags would cut the bit off.
    int bit;
    bool (Settings::*get)() const;
    void (Settings::*set)(bool);
    // Whether the setting is on where the bit is off.
    bool inverted = false;
};

// Calls the setter of each row, for false as well as true, so earlier values of these settings are
// lost. A record full of zeros turns the inverted settings on. The table is taken by reference to
// have its length deduced, so a bare pointer won't do.
template <typename Record, typename Word, typename Settings, size_t count>
void ReadFlags(const DopFlag<Record, Word, Settings> (&flags)[count], const Record& record,
               Settings& settings) {
    // With flags3 at 0x8040 and the table BASE, bit 15 turns TrackRevisions on, bit 6 turns the
    // inverted SpellingDirty off, and the missing bit 11 turns the inverted DoNotHyphenateCaps on.
    for (const auto& flag : flags)
        (settings.*flag.set)((record.*flag.word >> flag.bit & 1) != flag.inverted);
}

// The bits of the record are off before.
template <typename Record, typename Word, typename Settings, size_t count>
void WriteFlags(const DopFlag<Record, Word, Settings> (&flags)[count], const Settings& settings,
                Record& record) {
    // Bits are added with OR and not cleared, so several tables can fill one word in any order,
    // and other values already in the word survive. Assigning the whole word afterwards would lose
    // the flags.
    for (const auto& flag : flags) {
        // Tells whether the bit is on, not the setting. It is the same comparison as in ReadFlags,
        // which undoes itself when applied twice, so a setting comes back as it was:
        // DoNotHyphenateCaps at false gives bit 11, 0x0800, which reads as false again.
        const bool isOn = (settings.*flag.get)() != flag.inverted;
        // The shift works on Word rather than bool, so that bit 31 of a 32-bit word is shifted as
        // an unsigned number.
        record.*flag.word |= static_cast<Word>(Word{isOn} << flag.bit);
    }
}

// Both macros need a Get and a Set with the same ending in the class. They are undefined after the
// tables, so that they don't leak into files that include this one.
#define QRO_SETTING(Name) &DocProperties::Get##Name, &DocProperties::Set##Name
#define QRO_OPTION(Name) &CompatibilityProperties::Get##Name, &CompatibilityProperties::Set##Name

// The rows are spread over several words of the record, which have one width and so fit into one
// table. Bits of these words that have no row belong to other code, which has to keep the flags
// when it fills them in.
inline constexpr DopFlag<DopBase, uint16_t, DocProperties> BASE[] = {
    {&DopBase::flags1, 0, QRO_SETTING(EvenAndOddHeaders)},
    {&DopBase::flags3, 6, QRO_SETTING(SpellingDirty), true},
    {&DopBase::flags3, 8, QRO_SETTING(HideSpellingErrors)},
    {&DopBase::flags3, 9, QRO_SETTING(HideGrammaticalErrors)},
    {&DopBase::flags3, 11, QRO_SETTING(DoNotHyphenateCaps), true},
    {&DopBase::flags3, 12, QRO_SETTING(AutoHyphenation)},
    {&DopBase::flags3, 14, QRO_SETTING(LinkStyles)},
    {&DopBase::flags3, 15, QRO_SETTING(TrackRevisions)},
    {&DopBase::flags4, 5, QRO_SETTING(MirrorMargins)},
    {&DopBase::flags4, 11, QRO_SETTING(RevisionViewMarkup)},
    {&DopBase::flags4, 15, QRO_SETTING(EmbedTrueTypeFonts)},
    {&DopBase::epc, 10, QRO_SETTING(PrintFormsData)},
    {&DopBase::epc, 11, QRO_SETTING(SaveFormsData)},
    {&DopBase::epc, 12, QRO_SETTING(DoNotShadeFormData), true},
    {&DopBase::view, 15, QRO_SETTING(GutterAtTop)},
};

inline constexpr DopFlag<DopTypography, uint16_t, DocProperties> TYPOGRAPHY[] = {
    {&DopTypography::flags, 0, QRO_SETTING(PunctuationKerning)},
    {&DopTypography::flags, 5, QRO_SETTING(PrintTwoOnOne)},
};

// The flag is the top bit of its byte, 0x80. The lower seven bits aren't part of it: reading
// ignores them and writing leaves them as they are, so a number taken from this byte has to be
// masked first.
inline constexpr DopFlag<Dogrid, uint8_t, DocProperties> GRID[] = {
    {&Dogrid::dxGridDisplay, 7, QRO_SETTING(UseMarginsForGridOrigin)},
};

// GrammarDirty is inverted like SpellingDirty in BASE: the bit is on when the setting is off, so a
// record of zeros reads as dirty for both.
inline constexpr DopFlag<Dop97, uint16_t, DocProperties> WORD_97[] = {
    {&Dop97::flags, 5, QRO_SETTING(GrammarDirty), true},
    {&Dop97::flags, 7, QRO_SETTING(SubsetFonts)},
    {&Dop97::flags, 11, QRO_SETTING(AlignBordersAndEdges)},
};

// The inverted rows are settings named for what is not done, while their bits stand for doing it.
// With 0x30200 in the word, bits 9, 16 and 17 are on and all three of these settings are off.
inline constexpr DopFlag<Dop2000, uint32_t, DocProperties> WORD_2000[] = {
    {&Dop2000::flags, 1, QRO_SETTING(ShowEnvelope)},
    {&Dop2000::flags, 9, QRO_SETTING(DoNotRelyOnCSS), true},
    {&Dop2000::flags, 10, QRO_SETTING(RelyOnVML)},
    {&Dop2000::flags, 11, QRO_SETTING(AllowPNG)},
    {&Dop2000::flags, 16, QRO_SETTING(DoNotOrganizeInFolder), true},
    {&Dop2000::flags, 17, QRO_SETTING(DoNotUseLongFileNames), true},
};

// Apart from WORD_2000 because flags2 has 16 bits and flags has 32. Going through one of the two
// tables handles half of the record's flags word by word, not the rest.
inline constexpr DopFlag<Dop2000, uint16_t, DocProperties> WORD_2000_VIEW[] = {
    {&Dop2000::flags2, 0, QRO_SETTING(DoNotDisplayPageBoundaries)},
    {&Dop2000::flags2, 7, QRO_SETTING(RemovePersonalInformation)},
    {&Dop2000::flags2, 12, QRO_SETTING(ValidateAgainstSchema)},
    {&Dop2000::flags2, 13, QRO_SETTING(SaveInvalidXml)},
    {&Dop2000::flags2, 15, QRO_SETTING(AlwaysMergeEmptyNamespace)},
};

inline constexpr DopFlag<Dop2002, uint16_t, DocProperties> WORD_2002[] = {
    {&Dop2002::flags, 0, QRO_SETTING(NoSystemFonts)},
    {&Dop2002::flags, 6, QRO_SETTING(BookFoldPrinting)},
    {&Dop2002::flags, 7, QRO_SETTING(BookFoldRevPrinting)},
};

// The 32-bit word of the record; the 16-bit one follows in WORD_2003_VIEW.
inline constexpr DopFlag<Dop2003, uint32_t, DocProperties> WORD_2003[] = {
    {&Dop2003::flags, 2, QRO_SETTING(AutoFormatOverride)},
    {&Dop2003::flags, 4, QRO_SETTING(UseXSLTWhenSaving)},
    {&Dop2003::flags, 7, QRO_SETTING(IgnoreMixedContent)},
    {&Dop2003::flags, 8, QRO_SETTING(AlwaysShowPlaceholderText)},
};

inline constexpr DopFlag<Dop2003, uint16_t, DocProperties> WORD_2003_VIEW[] = {
    {&Dop2003::flags2, 7, QRO_SETTING(DisplayBackgroundShape)},
};

// Bit 9 has no row, so it is lost between reading and writing unless other code carries it. The
// last four rows are inverted: with all these options off, the word is 0xF000 rather than 0, and a
// word of 0 turns those four on.
inline constexpr DopFlag<Copts60, uint16_t, CompatibilityProperties> COPTS60[] = {
    {&Copts60::flags, 0, QRO_OPTION(NoTabHangInd)},
    {&Copts60::flags, 1, QRO_OPTION(NoSpaceRaiseLower)},
    {&Copts60::flags, 2, QRO_OPTION(SuppressSpBfAfterPgBrk)},
    {&Copts60::flags, 3, QRO_OPTION(WrapTrailSpaces)},
    {&Copts60::flags, 4, QRO_OPTION(PrintColBlack)},
    {&Copts60::flags, 5, QRO_OPTION(NoColumnBalance)},
    {&Copts60::flags, 6, QRO_OPTION(ConvMailMergeEsc)},
    {&Copts60::flags, 7, QRO_OPTION(SuppressTopSpacing)},
    {&Copts60::flags, 8, QRO_OPTION(UseSingleBorderforContiguousCells)},
    {&Copts60::flags, 10, QRO_OPTION(ShowBreaksInFrames)},
    {&Copts60::flags, 11, QRO_OPTION(SwapBordersFacingPages)},
    {&Copts60::flags, 12, QRO_OPTION(DoNotLeaveBackslashAlone), true},
    {&Copts60::flags, 13, QRO_OPTION(DoNotExpandShiftReturn), true},
    {&Copts60::flags, 14, QRO_OPTION(UlTrailSpace), true},
    {&Copts60::flags, 15, QRO_OPTION(BalanceSingleByteDoubleByteWidth), true},
};

// All 16 bits have a row. Bits 4 and 11 are inverted, so the word is 0x0810 when all these options
// are off.
inline constexpr DopFlag<Copts80, uint16_t, CompatibilityProperties> COPTS80[] = {
    {&Copts80::flags, 0, QRO_OPTION(SuppressSpacingAtTopOfPage)},
    {&Copts80::flags, 1, QRO_OPTION(SpacingInWholePoints)},
    {&Copts80::flags, 2, QRO_OPTION(PrintBodyTextBeforeHeader)},
    {&Copts80::flags, 3, QRO_OPTION(NoLeading)},
    {&Copts80::flags, 4, QRO_OPTION(SpaceForUL), true},
    {&Copts80::flags, 5, QRO_OPTION(MwSmallCaps)},
    {&Copts80::flags, 6, QRO_OPTION(SuppressTopSpacingWP)},
    {&Copts80::flags, 7, QRO_OPTION(TruncateFontHeightsLikeWP6)},
    {&Copts80::flags, 8, QRO_OPTION(SubFontBySize)},
    {&Copts80::flags, 9, QRO_OPTION(LineWrapLikeWord6)},
    {&Copts80::flags, 10, QRO_OPTION(DoNotSuppressParagraphBorders)},
    {&Copts80::flags, 11, QRO_OPTION(NoExtraLineSpacing), true},
    {&Copts80::flags, 12, QRO_OPTION(SuppressBottomSpacing)},
    {&Copts80::flags, 13, QRO_OPTION(WpSpaceWidth)},
    {&Copts80::flags, 14, QRO_OPTION(WpJustification)},
    {&Copts80::flags, 15, QRO_OPTION(UsePrinterMetrics)},
};

// Shares its word with COPTS_2007, which has bits 18, 19 and 21 to 31; together they cover all 32.
// Bit 20 belongs here although its neighbours don't. The tables are apart so that a caller can
// treat the newer options differently, and as WriteFlags adds bits, either may be written first.
// Bit 3 is the one inverted row, so the word is 8 when all options of this table are off.
inline constexpr DopFlag<Copts, uint32_t, CompatibilityProperties> COPTS[] = {
    {&Copts::flags, 0, QRO_OPTION(ShapeLayoutLikeWW8)},
    {&Copts::flags, 1, QRO_OPTION(FootnoteLayoutLikeWW8)},
    {&Copts::flags, 2, QRO_OPTION(DoNotUseHTMLParagraphAutoSpacing)},
    {&Copts::flags, 3, QRO_OPTION(AdjustLineHeightInTable), true},
    {&Copts::flags, 4, QRO_OPTION(ForgetLastTabAlignment)},
    {&Copts::flags, 5, QRO_OPTION(AutoSpaceLikeWord95)},
    {&Copts::flags, 6, QRO_OPTION(AlignTablesRowByRow)},
    {&Copts::flags, 7, QRO_OPTION(LayoutRawTableWidth)},
    {&Copts::flags, 8, QRO_OPTION(LayoutTableRowsApart)},
    {&Copts::flags, 9, QRO_OPTION(UseWord97LineBreakRules)},
    {&Copts::flags, 10, QRO_OPTION(DoNotBreakWrappedTables)},
    {&Copts::flags, 11, QRO_OPTION(DoNotSnapToGridInCell)},
    {&Copts::flags, 12, QRO_OPTION(SelectFldWithFirstOrLastChar)},
    {&Copts::flags, 13, QRO_OPTION(ApplyBreakingRules)},
    {&Copts::flags, 14, QRO_OPTION(DoNotWrapTextWithPunct)},
    {&Copts::flags, 15, QRO_OPTION(DoNotUseEastAsianBreakRules)},
    {&Copts::flags, 16, QRO_OPTION(UseWord2002TableStyleRules)},
    {&Copts::flags, 17, QRO_OPTION(GrowAutofit)},
    {&Copts::flags, 20, QRO_OPTION(UseFELayout)},
};

// They are new in Word 2007, and all older versions worked as if they were on.
inline constexpr DopFlag<Copts, uint32_t, CompatibilityProperties> COPTS_2007[] = {
    {&Copts::flags, 18, QRO_OPTION(UseNormalStyleForList)},
    {&Copts::flags, 19, QRO_OPTION(DoNotUseIndentAsNumberingTabStop)},
    {&Copts::flags, 21, QRO_OPTION(AllowSpaceOfSameStyleInTable)},
    {&Copts::flags, 22, QRO_OPTION(DoNotSuppressIndentation)},
    {&Copts::flags, 23, QRO_OPTION(DoNotAutofitConstrainedTables)},
    {&Copts::flags, 24, QRO_OPTION(AutofitToFirstFixedWidthCell)},
    {&Copts::flags, 25, QRO_OPTION(UnderlineTabInNumList)},
    {&Copts::flags, 26, QRO_OPTION(DisplayHangulFixedWidth)},
    {&Copts::flags, 27, QRO_OPTION(SplitPgBreakAndParaMark)},
    {&Copts::flags, 28, QRO_OPTION(DoNotVertAlignCellWithSp)},
    {&Copts::flags, 29, QRO_OPTION(DoNotBreakConstrainedForcedTable)},
    {&Copts::flags, 30, QRO_OPTION(DoNotVertAlignInTxbx)},
    {&Copts::flags, 31, QRO_OPTION(UseAnsiKerningPairs)},
};

#undef QRO_SETTING
#undef QRO_OPTION

}  // namespace qro_write_filter::dop_flags

/*
 * Applies the control words that describe a document as a whole: its code page, default font and
 * languages, page size, settings and compatibility options. ApplyDocumentWord looks a word up in
 * the constant table WORDS and calls the handler found there, which changes the decoder, the
 * defaults and state of the context, its section or the properties of the document. Most handlers
 * are templates, so that a row names the setter and, where needed, the value. SetDocumentDefaults
 * gives the settings that hold when no word speaks, and has to run before the first word, since
 * many words merely take back what it has set.
 */
#include "write/filter/rtf/DocumentWords.h"

#include <algorithm>
#include <iterator>

#include "common/RunLanguage.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/WordTable.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_filter {

namespace {

using qro_common::RunLanguage;
using qro_text::RunFonts;
using qro_write::CompatibilityProperties;
using qro_write::DocProperties;
using qro_write::SectionProperties;

using Handler = void (*)(const ControlWord&, RTFContext&);

// Gives a word a handler that does nothing, so that ApplyDocumentWord still answers true for it.
// ANSI leaves the decoder with the code page it has.
void Ignore(const ControlWord&, RTFContext&) {}

// The character set of the text.

template <int CODE_PAGE>
void SetCodePage(const ControlWord&, RTFContext& context) {
    // The number comes from the row, as 437 does for PC; one that the word carries isn't read.
    context.GetDecoder().SetDocumentCodePage(CODE_PAGE);
}

// What text is like that says nothing. The words stand before all text, so that the state in force
// has to know them, too.

template <typename Change>
void ChangeDefaults(RTFContext& context, Change&& change) {
    auto& defaults = context.GetDefaults().characters;
    auto& characters = context.GetState().characters;
    // Has to be asked before the defaults change, as it tells whether the state in force is still
    // nothing but the defaults.
    const bool isPlain = characters.IsSharedWith(defaults);
    // The change may run a second time below, on the state in force, so it has to do the same at
    // each call and must not use anything up.
    change(defaults.Change());
    // A state that was the defaults takes them over whole and goes on sharing them. One that
    // already differs gets just this change and keeps the rest of its own values.
    if (isPlain)
        characters = defaults;
    else
        change(characters.Change());
}

// Fills the fonts of all kinds of writing, the complex one included. With DEFF 0 and then ADEFF 3,
// the entry CS is 3 and the others are 0; in the reverse order DEFF sets CS to 0 as well.
void SetFont(const ControlWord& word, RTFContext& context) {
    ChangeDefaults(context, [&](CharacterState& state) {
        state.fonts.fill(word.value);
        state.lastFont = word.value;
    });
}

// Replaces the one entry and leaves lastFont as DEFF has set it.
void SetComplexFont(const ControlWord& word, RTFContext& context) {
    ChangeDefaults(context, [&](CharacterState& state) { state.fonts[RunFonts::CS] = word.value; });
}

// Each of the three words has its own entry, so their order doesn't matter. The cast keeps the
// lower 16 bits: 1031 stays 1031, while -1 would become 65535.
template <RunLanguage::SCRIPT SCRIPT>
void SetLanguage(const ControlWord& word, RTFContext& context) {
    ChangeDefaults(context, [&](CharacterState& state) {
        state.languages[SCRIPT] = static_cast<uint16_t>(word.value);
    });
}

// The page, of this section and of those that begin with \sectd.
template <auto SETTER>
void SetPage(const ControlWord& word, RTFContext& context) {
    (context.GetSection().properties.*SETTER)(word.GetTwips());
    (context.GetSectionDefaults().properties.*SETTER)(word.GetTwips());
}

// Unlike SetPage, this reaches the section at hand and leaves the defaults for later sections as
// they are.
void SetPaperCode(const ControlWord& word, RTFContext& context) {
    context.GetSection().properties.SetPaperCode(word.value);
}

// Settings.

DocProperties& GetSettings(RTFContext& context) {
    return context.GetDocument().GetDocProperties();
}

// For words whose mere presence says it all. The value stands in the row, and a number behind the
// word isn't read.
template <auto SETTER, auto VALUE>
void Set(const ControlWord&, RTFContext& context) {
    (GetSettings(context).*SETTER)(VALUE);
}

// Unlike Set, this asks the word itself, which can therefore turn the setting on as well as off.
template <auto SETTER>
void Switch(const ControlWord& word, RTFContext& context) {
    (GetSettings(context).*SETTER)(word.IsOn());
}

// For a setting that is stored as the opposite of its word: when NOJKERNPUNCT is on,
// SetPunctuationKerning gets false.
template <auto SETTER>
void SwitchOff(const ControlWord& word, RTFContext& context) {
    (GetSettings(context).*SETTER)(!word.IsOn());
}

// The number goes on as it stands in the file, with no conversion and no test of its range. What
// needs a limit belongs to SetCode.
template <auto SETTER>
void SetNumber(const ControlWord& word, RTFContext& context) {
    (GetSettings(context).*SETTER)(word.value);
}

// LAST_CODE is the highest value allowed and has to fit into a byte itself.
template <auto SETTER, int LAST_CODE>
void SetCode(const ControlWord& word, RTFContext& context) {
    // Tested before the cast, which would turn 256 into 0 and so into a valid code. A number out
    // of range leaves the setting as it was.
    if (word.value >= 0 && word.value <= LAST_CODE)
        (GetSettings(context).*SETTER)(static_cast<uint8_t>(word.value));
}

void SetZoom(const ControlWord& word, RTFContext& context) {
    GetSettings(context).SetZoomPercent(static_cast<float>(word.value));
}

// The options are stored as one block, so a single one can't be set in place: the block is copied,
// changed and stored again.
template <auto SETTER, bool VALUE>
void SetCompatibility(const ControlWord&, RTFContext& context) {
    DocProperties& settings = GetSettings(context);
    CompatibilityProperties properties;
    // Null when no options have been stored yet; the change then starts from a fresh block.
    // Without this copy each word would wipe out what the words before it have set.
    if (const auto* old = settings.GetCompatibilityProperties())
        properties = *old;
    (properties.*SETTER)(VALUE);
    settings.SetCompatibilityProperties(properties);
}

using Compatibility = CompatibilityProperties;

// Any number goes to the decoder, but just the five in the list switch the balancing of widths on:
// 932 does both, 1252 the first alone. DNTBLNSBDB sets the same option to false, so whichever of
// the two words comes later decides.
void SetGivenCodePage(const ControlWord& word, RTFContext& context) {
    constexpr int EAST_ASIAN_CODE_PAGES[] = {932, 936, 949, 950, 1361};
    context.GetDecoder().SetDocumentCodePage(word.value);
    // Elsewhere nobody has switched this off, and texts that are aligned by spaces would fall
    // apart.
    if (std::ranges::find(EAST_ASIAN_CODE_PAGES, word.value) != std::end(EAST_ASIAN_CODE_PAGES))
        SetCompatibility<&Compatibility::SetBalanceSingleByteDoubleByteWidth, true>(word, context);
}

// Joins each word to its handler; a new word needs a row here and, if no template fits, a handler
// above. Look at SetDocumentDefaults before choosing the value of a row. Many rows pass false
// because the option starts as true there: SPLYTWNINE, for instance, takes back
// SetShapeLayoutLikeWW8. Names with a negation need care, too: FORMSHADE asks for shading and so
// sets SetDoNotShadeFormData to false.
constexpr WordTable<Handler> WORDS({
    {RTFWord::ANSI, Ignore},
    {RTFWord::MAC, SetCodePage<10000>},
    {RTFWord::PC, SetCodePage<437>},
    {RTFWord::PCA, SetCodePage<850>},
    {RTFWord::ANSICPG, SetGivenCodePage},
    {RTFWord::DEFF, SetFont},
    {RTFWord::ADEFF, SetComplexFont},
    {RTFWord::DEFLANG, SetLanguage<RunLanguage::LATIN>},
    {RTFWord::DEFLANGFE, SetLanguage<RunLanguage::EAST_ASIAN>},
    {RTFWord::ADEFLANG, SetLanguage<RunLanguage::COMPLEX_SCRIPT>},

    {RTFWord::PAPERW, SetPage<&SectionProperties::SetPageWidth>},
    {RTFWord::PAPERH, SetPage<&SectionProperties::SetPageHeight>},
    {RTFWord::MARGL, SetPage<&SectionProperties::SetLeftMargin>},
    {RTFWord::MARGR, SetPage<&SectionProperties::SetRightMargin>},
    {RTFWord::MARGT, SetPage<&SectionProperties::SetTopMargin>},
    {RTFWord::MARGB, SetPage<&SectionProperties::SetBottomMargin>},
    {RTFWord::GUTTER, SetPage<&SectionProperties::SetGutter>},
    {RTFWord::PSZ, SetPaperCode},

    {RTFWord::DEFTAB, SetNumber<&DocProperties::SetDefaultTabStop>},
    {RTFWord::HYPHAUTO, Switch<&DocProperties::SetAutoHyphenation>},
    {RTFWord::HYPHCAPS, SwitchOff<&DocProperties::SetDoNotHyphenateCaps>},
    {RTFWord::HYPHHOTZ, SetNumber<&DocProperties::SetHyphenationZone>},
    {RTFWord::NOJKERNPUNCT, SwitchOff<&DocProperties::SetPunctuationKerning>},
    {RTFWord::JCOMPRESS,
     Set<&DocProperties::SetCharacterSpacingControl, DocProperties::COMPRESS_PUNCTUATION>},
    {RTFWord::JEXPAND,
     Set<&DocProperties::SetCharacterSpacingControl, DocProperties::DO_NOT_COMPRESS>},
    {RTFWord::JSKSU, Set<&DocProperties::SetStrictFirstAndLastChars, true>},

    {RTFWord::DGHSPACE, SetNumber<&DocProperties::SetDrawingGridHorizontalSpacing>},
    {RTFWord::DGVSPACE, SetNumber<&DocProperties::SetDrawingGridVerticalSpacing>},
    {RTFWord::DGHORIGIN, SetNumber<&DocProperties::SetDrawingGridHorizontalOrigin>},
    {RTFWord::DGVORIGIN, SetNumber<&DocProperties::SetDrawingGridVerticalOrigin>},
    {RTFWord::DGHSHOW, SetNumber<&DocProperties::SetDisplayHorizontalDrawingGridEvery>},
    {RTFWord::DGVSHOW, SetNumber<&DocProperties::SetDisplayVerticalDrawingGridEvery>},
    {RTFWord::DGMARGIN, Set<&DocProperties::SetUseMarginsForGridOrigin, false>},

    {RTFWord::VIEWKIND, SetCode<&DocProperties::SetView, DocProperties::VIEW_WEB>},
    {RTFWord::VIEWSCALE, SetZoom},
    {RTFWord::VIEWZK, SetCode<&DocProperties::SetZoomType, DocProperties::ZOOM_TEXT_FIT>},
    {RTFWord::VIEWNOBOUND, Set<&DocProperties::SetDoNotDisplayPageBoundaries, true>},

    {RTFWord::BOOKFOLD, Set<&DocProperties::SetBookFoldPrinting, true>},
    {RTFWord::BOOKFOLDREV, Set<&DocProperties::SetBookFoldRevPrinting, true>},
    {RTFWord::PGBRDRHEAD, Set<&DocProperties::SetBordersDoNotSurroundHeader, false>},
    {RTFWord::PGBRDRFOOT, Set<&DocProperties::SetBordersDoNotSurroundFooter, false>},
    {RTFWord::PGBRDRSNAP, Set<&DocProperties::SetAlignBordersAndEdges, true>},
    {RTFWord::FORMSHADE, Set<&DocProperties::SetDoNotShadeFormData, false>},
    {RTFWord::FACINGP, Set<&DocProperties::SetEvenAndOddHeaders, true>},
    {RTFWord::GUTTERPRL, Set<&DocProperties::SetGutterAtTop, true>},
    {RTFWord::LINKSTYLES, Set<&DocProperties::SetLinkStyles, true>},
    {RTFWord::MARGMIRROR, Set<&DocProperties::SetMirrorMargins, true>},
    {RTFWord::PRINTDATA, Set<&DocProperties::SetPrintFormsData, true>},
    {RTFWord::FRACWIDTH, Set<&DocProperties::SetPrintFractionalCharacterWidth, true>},
    {RTFWord::PSOVER, Set<&DocProperties::SetPrintPostScriptOverText, true>},
    {RTFWord::TWOONONE, Set<&DocProperties::SetPrintTwoOnOne, true>},
    {RTFWord::REMPERSONALINFO, Set<&DocProperties::SetRemovePersonalInformation, true>},

    {RTFWord::OTBLRUL,
     SetCompatibility<&Compatibility::SetUseSingleBorderforContiguousCells, true>},
    {RTFWord::WPJST, SetCompatibility<&Compatibility::SetWpJustification, true>},
    {RTFWord::NOTABIND, SetCompatibility<&Compatibility::SetNoTabHangInd, true>},
    {RTFWord::NOLEAD, SetCompatibility<&Compatibility::SetNoLeading, true>},
    {RTFWord::NOSPACEFORUL, SetCompatibility<&Compatibility::SetSpaceForUL, false>},
    {RTFWord::NOCOLBAL, SetCompatibility<&Compatibility::SetNoColumnBalance, true>},
    {RTFWord::DNTBLNSBDB,
     SetCompatibility<&Compatibility::SetBalanceSingleByteDoubleByteWidth, false>},
    {RTFWord::LYTEXCTTP, SetCompatibility<&Compatibility::SetNoExtraLineSpacing, true>},
    {RTFWord::NOXLATTOYEN, SetCompatibility<&Compatibility::SetDoNotLeaveBackslashAlone, false>},
    {RTFWord::NOULTRLSPC, SetCompatibility<&Compatibility::SetUlTrailSpace, false>},
    {RTFWord::EXPSHRTN, SetCompatibility<&Compatibility::SetDoNotExpandShiftReturn, false>},
    {RTFWord::TRUNCEX, SetCompatibility<&Compatibility::SetSpacingInWholePoints, true>},
    {RTFWord::OLDLINEWRAP, SetCompatibility<&Compatibility::SetLineWrapLikeWord6, true>},
    {RTFWord::BDBFHDR, SetCompatibility<&Compatibility::SetPrintBodyTextBeforeHeader, true>},
    {RTFWord::PRCOLBL, SetCompatibility<&Compatibility::SetPrintColBlack, true>},
    {RTFWord::WPSP, SetCompatibility<&Compatibility::SetWpSpaceWidth, true>},
    {RTFWord::BRKFRM, SetCompatibility<&Compatibility::SetShowBreaksInFrames, true>},
    {RTFWord::SUBFONTBYSIZE, SetCompatibility<&Compatibility::SetSubFontBySize, true>},
    {RTFWord::SPRSBSP, SetCompatibility<&Compatibility::SetSuppressBottomSpacing, true>},
    {RTFWord::SPRSTSP, SetCompatibility<&Compatibility::SetSuppressTopSpacing, true>},
    {RTFWord::SPRSTSM, SetCompatibility<&Compatibility::SetSuppressSpacingAtTopOfPage, true>},
    {RTFWord::SPRSLNSP, SetCompatibility<&Compatibility::SetSuppressTopSpacingWP, true>},
    {RTFWord::SPRSSPBF, SetCompatibility<&Compatibility::SetSuppressSpBfAfterPgBrk, true>},
    {RTFWord::SWPBDR, SetCompatibility<&Compatibility::SetSwapBordersFacingPages, true>},
    {RTFWord::CVMME, SetCompatibility<&Compatibility::SetConvMailMergeEsc, true>},
    {RTFWord::TRUNCATEFONTHEIGHT,
     SetCompatibility<&Compatibility::SetTruncateFontHeightsLikeWP6, true>},
    {RTFWord::MSMCAP, SetCompatibility<&Compatibility::SetMwSmallCaps, true>},
    {RTFWord::LYTPRTMET, SetCompatibility<&Compatibility::SetUsePrinterMetrics, true>},
    {RTFWord::BDRRLSWSIX, SetCompatibility<&Compatibility::SetDoNotSuppressParagraphBorders, true>},
    {RTFWord::WRAPTRSP, SetCompatibility<&Compatibility::SetWrapTrailSpaces, true>},
    {RTFWord::FTNLYTWNINE, SetCompatibility<&Compatibility::SetFootnoteLayoutLikeWW8, false>},
    {RTFWord::SPLYTWNINE, SetCompatibility<&Compatibility::SetShapeLayoutLikeWW8, false>},
    {RTFWord::ALNTBLIND, SetCompatibility<&Compatibility::SetAlignTablesRowByRow, false>},
    {RTFWord::USELTBALN, SetCompatibility<&Compatibility::SetForgetLastTabAlignment, false>},
    {RTFWord::NOLNHTADJTBL, SetCompatibility<&Compatibility::SetAdjustLineHeightInTable, false>},
    {RTFWord::OLDAS, SetCompatibility<&Compatibility::SetAutoSpaceLikeWord95, true>},
    {RTFWord::NOEXTRASPRL, SetCompatibility<&Compatibility::SetNoSpaceRaiseLower, true>},
    {RTFWord::HTMAUTSP,
     SetCompatibility<&Compatibility::SetDoNotUseHTMLParagraphAutoSpacing, false>},
    {RTFWord::LYTCALCTBLWD, SetCompatibility<&Compatibility::SetLayoutRawTableWidth, false>},
    {RTFWord::LYTTBLRTGR, SetCompatibility<&Compatibility::SetLayoutTableRowsApart, false>},
    {RTFWord::LNBRKRULE, SetCompatibility<&Compatibility::SetUseWord97LineBreakRules, false>},
    {RTFWord::NOBRKWRPTBL, SetCompatibility<&Compatibility::SetDoNotBreakWrappedTables, false>},
    {RTFWord::SNAPTOGRIDINCELL, SetCompatibility<&Compatibility::SetDoNotSnapToGridInCell, false>},
    {RTFWord::ALLOWFIELDENDSEL,
     SetCompatibility<&Compatibility::SetSelectFldWithFirstOrLastChar, true>},
    {RTFWord::APPLYBRKRULES, SetCompatibility<&Compatibility::SetApplyBreakingRules, true>},
    {RTFWord::WRPPUNCT, SetCompatibility<&Compatibility::SetDoNotWrapTextWithPunct, false>},
    {RTFWord::ASIANBRKRULE,
     SetCompatibility<&Compatibility::SetDoNotUseEastAsianBreakRules, false>},
    {RTFWord::NEWTBLSTYRULS,
     SetCompatibility<&Compatibility::SetUseWord2002TableStyleRules, false>},
    {RTFWord::NOGROWAUTOFIT, SetCompatibility<&Compatibility::SetGrowAutofit, false>},
    {RTFWord::SPLTPGPAR, SetCompatibility<&Compatibility::SetSplitPgBreakAndParaMark, true>},
});

}  // namespace

// Sets its values without asking what is there, so it would undo the words applied before it.
// Called first, it leaves each of them free to change its own setting.
void SetDocumentDefaults(RTFContext& context) {
    constexpr int DEFAULT_TAB = 720;

    DocProperties& settings = GetSettings(context);
    // Stands until DEFTAB gives another number.
    settings.SetDefaultTabStop(DEFAULT_TAB);
    // DGMARGIN is the word that takes this back.
    settings.SetUseMarginsForGridOrigin(true);
    settings.SetDoNotShadeFormData(true);
    // No row of WORDS changes this one, so it holds for every document that passes through here.
    settings.SetValidateAgainstSchema(true);
    settings.SetPunctuationKerning(true);
    settings.SetZoomPercent(100);
    // JEXPAND replaces this, while JCOMPRESS says the same as the default.
    settings.SetCharacterSpacingControl(DocProperties::COMPRESS_PUNCTUATION);

    // Begins with a fresh block and not with the stored one, so options that aren't named below go
    // back to their initial values. Among them is the balancing of widths, which SetGivenCodePage
    // may switch on afterwards.
    Compatibility compatibility;
    // From here on most options are the older behaviour that a word can switch off: NOSPACEFORUL
    // answers this line, NOXLATTOYEN the next and NOULTRLSPC the one after it. Removing a line
    // would leave its word without effect if the option is off in a fresh block.
    compatibility.SetSpaceForUL(true);
    compatibility.SetDoNotLeaveBackslashAlone(true);
    compatibility.SetUlTrailSpace(true);
    compatibility.SetDoNotExpandShiftReturn(true);
    compatibility.SetFootnoteLayoutLikeWW8(true);
    compatibility.SetShapeLayoutLikeWW8(true);
    compatibility.SetAlignTablesRowByRow(true);
    compatibility.SetForgetLastTabAlignment(true);
    compatibility.SetAdjustLineHeightInTable(true);
    compatibility.SetDoNotUseHTMLParagraphAutoSpacing(true);
    compatibility.SetLayoutRawTableWidth(true);
    compatibility.SetLayoutTableRowsApart(true);
    compatibility.SetUseWord97LineBreakRules(true);
    compatibility.SetDoNotBreakWrappedTables(true);
    compatibility.SetDoNotSnapToGridInCell(true);
    compatibility.SetDoNotWrapTextWithPunct(true);
    compatibility.SetDoNotUseEastAsianBreakRules(true);
    compatibility.SetUseWord2002TableStyleRules(true);
    compatibility.SetGrowAutofit(true);
    // Has no word in WORDS, so it stays on.
    compatibility.SetUseFELayout(true);
    // SPLTPGPAR sets the same value, so that word changes nothing after these defaults.
    compatibility.SetSplitPgBreakAndParaMark(true);
    // The block takes effect here, as a whole; SetCompatibility later copies it to change one
    // option at a time.
    settings.SetCompatibilityProperties(compatibility);
}

// False means that the word isn't one of the document's and nothing has been changed, so the
// caller can offer it elsewhere. True says that the word is known, not that it had an effect: a
// code out of range is dropped without notice.
bool ApplyDocumentWord(const ControlWord& word, RTFContext& context) {
    const auto handler = WORDS.Find(word.word);
    if (!handler)
        return false;
    handler(word, context);
    return true;
}

}  // namespace qro_write_filter

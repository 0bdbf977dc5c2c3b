/*
 * Carries out the words that describe a section and turns the result into section properties for
 * the model. ApplySectionWord looks a word up in a constant table of handlers, which write into
 * the state of the current section, into the defaults of the document, or both. ResetSection takes
 * properties back from the defaults, and MakeSectionProperties packs up the state when a section
 * ends. Borders and note formats are gathered in the state as plain values and get their index in
 * the document only then. SetNoteDefaults does the same for the note formats of the whole
 * document.
 */
#include "write/filter/rtf/story/SectionWords.h"

#include <algorithm>
#include <utility>

#include "base/Saturate.h"
#include "text/formats/TextDirectionValue.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/WordTable.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_filter {

namespace {

using qro_text::BORDER_TYPE;
using qro_text::TextDirectionValue;
using qro_write::Cols;
using qro_write::NoteFormat;
using qro_write::SectionProperties;

using Handler = void (*)(const ControlWord&, RTFContext&);

// Page and text.

template <auto SETTER, auto VALUE>
void Set(const ControlWord&, RTFContext& context) {
    (context.GetSection().properties.*SETTER)(VALUE);
}

// The setter is a template argument rather than a parameter, so that an instance has the plain
// signature of a Handler and fits into WORDS.
template <auto SETTER>
void SetLength(const ControlWord& word, RTFContext& context) {
    (context.GetSection().properties.*SETTER)(word.GetTwips());
}

// Whether numbering restarts is kept apart from the number itself, so \pgnrestart and \pgnstarts
// may come in either order. \pgncont takes back an earlier \pgnrestart.
template <bool RESTARTS>
void RestartPages(const ControlWord&, RTFContext& context) {
    context.GetSection().restartsPages = RESTARTS;
}

void SetFirstPage(const ControlWord& word, RTFContext& context) {
    // The number alone restarts nothing: SetPageNumberStart looks at it only if restartsPages is
    // set for the section.
    context.GetSection().firstPage = word.value;
}

void SetFirstPageOfDocument(const ControlWord& word, RTFContext& context) {
    // This goes into the defaults and not into the section, where ResetSection would wipe it out.
    // Unlike \pgnstarts, the word needs no second one to take effect, so it sets the flag as well.
    context.GetSectionDefaults().firstPage = word.value;
    context.GetSectionDefaults().restartsPages = true;
}

void SetLineNumberDistance(const ControlWord& word, RTFContext& context) {
    // A distance of 0 leaves the property as it was.
    if (word.value != 0)
        context.GetSection().properties.SetLineNumberDistance(word.GetTwips());
}

// Given in 4096ths of a point beside the size of the text.
void SetCharacterPitch(const ControlWord& word, RTFContext& context) {
    // The sum is in points and is turned into twips at the end: a value of 0 gives 10 * 20 = 200,
    // 4096 gives 11 * 20 = 220, and -2048 gives 9.5 * 20 = 190.
    constexpr float TEXT_SIZE = 10;
    constexpr float TWIPS = 20;
    context.GetSection().properties.SetGridCharacterPitch(qro_base::SaturateCast<uint16_t>(
        (static_cast<float>(word.value) / 4096 + TEXT_SIZE) * TWIPS));
}

void SetTextDirection(const ControlWord& word, RTFContext& context) {
    // The value of the word is the index. The first entry only fills the place of 0, which the
    // test below keeps out along with negative values and those from 6 on, so the direction stays
    // as it was.
    constexpr int DIRECTIONS[] = {-1,
                                  TextDirectionValue::TB_RL,
                                  TextDirectionValue::LR_TB,
                                  TextDirectionValue::BT_LR,
                                  TextDirectionValue::LR_TB_V,
                                  TextDirectionValue::TB_RL_V};
    if (word.value > 0 && word.value < static_cast<int>(std::size(DIRECTIONS)))
        context.GetSection().properties.SetTextDirection(DIRECTIONS[word.value]);
}

// Columns. \colno says which one \colw and \colsr are about; they come in order.

void SetSeparator(const ControlWord&, RTFContext& context) {
    context.GetSection().properties.GetCols().SetSeparator(true);
}

void SetColumnCount(const ControlWord& word, RTFContext& context) {
    // A count of 0 or less becomes one column.
    context.GetSection().properties.GetCols().SetCount(std::clamp(word.value, 1, MAX_COLUMN_COUNT));
}

void SetColumnSpace(const ControlWord& word, RTFContext& context) {
    context.GetSection().properties.GetCols().SetSpace(word.GetTwips());
}

void AddColumn(const ControlWord& word, RTFContext& context) {
    constexpr int MAXIMUM_COUNT = 100;
    Cols& cols = context.GetSection().properties.GetCols();
    // With \colno1 and \colno2 in order, the first finds no columns, adds one and selects place 0,
    // and the second adds another and selects place 1. A number that isn't above the count adds
    // nothing and leaves the selection alone, and the maximum keeps a long run of these words from
    // growing the list without end.
    if (word.value > cols.GetColCount() && cols.GetColCount() < MAXIMUM_COUNT) {
        // Both values are placeholders until \colw and \colsr replace them.
        cols.AddCol({-1, -1});
        context.GetSection().column = word.value - 1;
    }
}

// Shared by \colw and \colsr. It builds a new set of columns from the old one, with the selected
// column changed, and puts it in place of the old one at the end; until then, old still refers to
// the columns in the section.
template <auto SETTER>
void ChangeColumn(const ControlWord& word, RTFContext& context) {
    SectionState& section = context.GetSection();
    const Cols& old = section.properties.GetCols();
    // A width says that the columns differ, whatever column it is about.
    const bool isEqual = old.GetEqualWidth() && SETTER != &qro_write::Col::SetWidth;
    // The list starts out empty here, so the loop has to copy the other columns as well as the
    // selected one.
    Cols cols(old.GetSeparator(), isEqual, old.GetSpace(), old.GetCount());
    for (int place = 0; place < old.GetColCount(); ++place) {
        qro_write::Col col = *old.GetCol(place);
        // Before the first \colno the selected column is -1, which matches no place, so no column
        // changes. A width still turns equal widths off.
        if (place == section.column)
            (col.*SETTER)(word.GetTwips());
        cols.AddCol(col);
    }
    section.properties.SetCols(cols);
}

// Page borders.

template <BORDER_TYPE::Enum SIDE>
void SelectBorder(const ControlWord&, RTFContext& context) {
    context.GetSection().borders.Select(SIDE);
    // The words for line, width and colour are the same for borders of different things. This
    // notes that those that follow are about the page, which ApplySectionWord checks before it
    // takes them.
    context.GetState().borderOwner = TextState::PAGE;
}

// The value is a sum of flags. For example, 9 is 8 + 1: measured from the text, on the first page
// only. 34 is 32 + 2: behind the text, on the pages after the first. A flag that is missing
// doesn't set its property back.
void SetBorderOptions(const ControlWord& word, RTFContext& context) {
    constexpr int FIRST_PAGE = 1;
    constexpr int OTHER_PAGES = 2;
    constexpr int FROM_TEXT = 8;
    constexpr int BEHIND_TEXT = 32;
    SectionProperties& properties = context.GetSection().properties;
    if (word.value & FROM_TEXT)
        properties.SetPageBorderOffsetFrom(SectionProperties::FROM_TEXT);
    if (word.value & BEHIND_TEXT)
        properties.SetPageBorderDepth(SectionProperties::BEHIND_TEXT);
    // With neither or both of these flags there is nothing to restrict, so the display stays as it
    // is.
    const int pages = word.value & (FIRST_PAGE | OTHER_PAGES);
    if (pages == FIRST_PAGE)
        properties.SetPageBorderDisplay(SectionProperties::FIRST_PAGE);
    else if (pages == OTHER_PAGES)
        properties.SetPageBorderDisplay(SectionProperties::ALL_BUT_FIRST_PAGE);
}

// Notes: of the section, or of all sections.

using Notes = NoteFormat SectionState::*;

// NOTES picks the footnotes or the endnotes of the section, SETTER the property and VALUE what it
// becomes. The defaults stay untouched, so the word doesn't reach the settings that
// SetNoteDefaults makes.
template <Notes NOTES, auto SETTER, int VALUE>
void SetNotes(const ControlWord&, RTFContext& context) {
    ((context.GetSection().*NOTES).*SETTER)(VALUE);
}

// Both places are needed: MakeSectionProperties reads the note formats of the current section, and
// SetNoteDefaults those of the defaults.
template <Notes NOTES, auto SETTER, int VALUE>
void SetAllNotes(const ControlWord&, RTFContext& context) {
    ((context.GetSection().*NOTES).*SETTER)(VALUE);
    ((context.GetSectionDefaults().*NOTES).*SETTER)(VALUE);
}

template <Notes NOTES>
void SetNoteStart(const ControlWord& word, RTFContext& context) {
    (context.GetSection().*NOTES).SetStart(word.value);
}

// Short names for the table below. They must be constant expressions, since they serve as template
// arguments there.
constexpr Notes FOOT = &SectionState::footnotes;
constexpr Notes END = &SectionState::endnotes;
constexpr auto NUMBERS = &NoteFormat::SetNumberFormat;
constexpr auto PLACE = &NoteFormat::SetPosition;
constexpr auto RESTART = &NoteFormat::SetRestart;

// A word that only stores a fixed value needs no function of its own, just an entry with the
// setter and the value. Words for the notes of the whole document go through SetAllNotes, and
// their counterparts with an s in front through SetNotes. Note that \endnotes and \enddoc place
// footnotes, while \aendnotes and \aenddoc do this for endnotes.
constexpr WordTable<Handler> WORDS({
    {RTFWord::SBKPAGE, Set<&SectionProperties::SetSectionType, SectionProperties::NEXT_PAGE>},
    {RTFWord::SBKCOL, Set<&SectionProperties::SetSectionType, SectionProperties::NEXT_COLUMN>},
    {RTFWord::SBKNONE, Set<&SectionProperties::SetSectionType, SectionProperties::CONTINUOUS>},
    {RTFWord::SBKEVEN, Set<&SectionProperties::SetSectionType, SectionProperties::EVEN_PAGE>},
    {RTFWord::SBKODD, Set<&SectionProperties::SetSectionType, SectionProperties::ODD_PAGE>},
    {RTFWord::PGNDEC, Set<&SectionProperties::SetPageNumberFormat, 0>},
    {RTFWord::PGNUCRM, Set<&SectionProperties::SetPageNumberFormat, 1>},
    {RTFWord::PGNLCRM, Set<&SectionProperties::SetPageNumberFormat, 2>},
    {RTFWord::PGNUCLTR, Set<&SectionProperties::SetPageNumberFormat, 3>},
    {RTFWord::PGNLCLTR, Set<&SectionProperties::SetPageNumberFormat, 4>},
    {RTFWord::PGNCONT, RestartPages<false>},
    {RTFWord::PGNRESTART, RestartPages<true>},
    {RTFWord::PGNSTARTS, SetFirstPage},
    {RTFWord::PGNSTART, SetFirstPageOfDocument},
    {RTFWord::LINEPPAGE,
     Set<&SectionProperties::SetLineNumberRestart, SectionProperties::RESTART_EACH_PAGE>},
    {RTFWord::LINERESTART,
     Set<&SectionProperties::SetLineNumberRestart, SectionProperties::RESTART_EACH_SECTION>},
    {RTFWord::LINECONT,
     Set<&SectionProperties::SetLineNumberRestart, SectionProperties::RESTART_NEVER>},
    {RTFWord::LINEX, SetLineNumberDistance},
    {RTFWord::LNDSCPSXN, Set<&SectionProperties::SetPortrait, false>},
    {RTFWord::TITLEPG, Set<&SectionProperties::SetTitlePage, true>},
    {RTFWord::RTLGUTTER, Set<&SectionProperties::SetRightToLeftGutter, true>},
    {RTFWord::ENDNHERE, Set<&SectionProperties::SetNoEndnote, false>},
    {RTFWord::VERTALT, Set<&SectionProperties::SetVerticalAlignment, SectionProperties::ALIGN_TOP>},
    {RTFWord::VERTALC,
     Set<&SectionProperties::SetVerticalAlignment, SectionProperties::ALIGN_CENTER>},
    {RTFWord::VERTALB,
     Set<&SectionProperties::SetVerticalAlignment, SectionProperties::ALIGN_BOTTOM>},
    {RTFWord::VERTAL,
     Set<&SectionProperties::SetVerticalAlignment, SectionProperties::ALIGN_BOTTOM>},
    {RTFWord::VERTALJ,
     Set<&SectionProperties::SetVerticalAlignment, SectionProperties::ALIGN_BOTH>},
    {RTFWord::SECTDEFAULTCL, Set<&SectionProperties::SetGridType, SectionProperties::GRID_DEFAULT>},
    {RTFWord::SECTSPECIFYCL,
     Set<&SectionProperties::SetGridType, SectionProperties::GRID_LINES_AND_CHARACTERS>},
    {RTFWord::SECTSPECIFYL, Set<&SectionProperties::SetGridType, SectionProperties::GRID_LINES>},
    {RTFWord::SECTSPECIFYGENN,
     Set<&SectionProperties::SetGridType, SectionProperties::GRID_SNAP_TO_CHARACTERS>},
    {RTFWord::SECTLINEGRID, SetLength<&SectionProperties::SetGridLinePitch>},
    {RTFWord::SECTEXPAND, SetCharacterPitch},
    {RTFWord::STEXTFLOW, SetTextDirection},

    {RTFWord::PGWSXN, SetLength<&SectionProperties::SetPageWidth>},
    {RTFWord::PGHSXN, SetLength<&SectionProperties::SetPageHeight>},
    {RTFWord::MARGLSXN, SetLength<&SectionProperties::SetLeftMargin>},
    {RTFWord::MARGRSXN, SetLength<&SectionProperties::SetRightMargin>},
    {RTFWord::MARGTSXN, SetLength<&SectionProperties::SetTopMargin>},
    {RTFWord::MARGBSXN, SetLength<&SectionProperties::SetBottomMargin>},
    {RTFWord::GUTTERSXN, SetLength<&SectionProperties::SetGutter>},
    {RTFWord::HEADERY, SetLength<&SectionProperties::SetHeaderDistance>},
    {RTFWord::FOOTERY, SetLength<&SectionProperties::SetFooterDistance>},

    {RTFWord::LINEBETCOL, SetSeparator},
    {RTFWord::COLS, SetColumnCount},
    {RTFWord::COLSX, SetColumnSpace},
    {RTFWord::COLNO, AddColumn},
    {RTFWord::COLW, ChangeColumn<&qro_write::Col::SetWidth>},
    {RTFWord::COLSR, ChangeColumn<&qro_write::Col::SetSpaceAfter>},

    {RTFWord::PGBRDRT, SelectBorder<BORDER_TYPE::TOP>},
    {RTFWord::PGBRDRB, SelectBorder<BORDER_TYPE::BOTTOM>},
    {RTFWord::PGBRDRL, SelectBorder<BORDER_TYPE::LEFT>},
    {RTFWord::PGBRDRR, SelectBorder<BORDER_TYPE::RIGHT>},
    {RTFWord::PGBRDROPT, SetBorderOptions},

    {RTFWord::FTNNAR, SetAllNotes<FOOT, NUMBERS, 0>},
    {RTFWord::FTNNAUC, SetAllNotes<FOOT, NUMBERS, 3>},
    {RTFWord::FTNNALC, SetAllNotes<FOOT, NUMBERS, 4>},
    {RTFWord::FTNNCHI, SetAllNotes<FOOT, NUMBERS, 9>},
    {RTFWord::FTNNCNUM, SetAllNotes<FOOT, NUMBERS, 18>},
    {RTFWord::FTNNCHOSUNG, SetAllNotes<FOOT, NUMBERS, 25>},
    {RTFWord::SFTNNAR, SetNotes<FOOT, NUMBERS, 0>},
    {RTFWord::SFTNNRUC, SetNotes<FOOT, NUMBERS, 1>},
    {RTFWord::SFTNNRLC, SetNotes<FOOT, NUMBERS, 2>},
    {RTFWord::SFTNNAUC, SetNotes<FOOT, NUMBERS, 3>},
    {RTFWord::SFTNNALC, SetNotes<FOOT, NUMBERS, 4>},
    {RTFWord::SFTNNCHI, SetNotes<FOOT, NUMBERS, 9>},
    {RTFWord::SFTNNDBAR, SetNotes<FOOT, NUMBERS, 14>},
    {RTFWord::SFTNNCNUM, SetNotes<FOOT, NUMBERS, 18>},
    {RTFWord::SFTNNGANADA, SetNotes<FOOT, NUMBERS, 24>},
    {RTFWord::SFTNNCHOSUNG, SetNotes<FOOT, NUMBERS, 25>},
    {RTFWord::SFTNNGBNUM, SetNotes<FOOT, NUMBERS, 26>},
    {RTFWord::SFTNNGBNUMD, SetNotes<FOOT, NUMBERS, 27>},
    {RTFWord::SFTNNGBNUML, SetNotes<FOOT, NUMBERS, 28>},
    {RTFWord::SFTNNGBNUMK, SetNotes<FOOT, NUMBERS, 29>},
    {RTFWord::SFTNNZODIAC, SetNotes<FOOT, NUMBERS, 30>},
    {RTFWord::SFTNNZODIACD, SetNotes<FOOT, NUMBERS, 31>},
    {RTFWord::SFTNNZODIACL, SetNotes<FOOT, NUMBERS, 32>},
    {RTFWord::AFTNNAR, SetAllNotes<END, NUMBERS, 0>},
    {RTFWord::AFTNNRUC, SetAllNotes<END, NUMBERS, 1>},
    {RTFWord::AFTNNRLC, SetAllNotes<END, NUMBERS, 2>},
    {RTFWord::AFTNNAUC, SetAllNotes<END, NUMBERS, 3>},
    {RTFWord::AFTNNALC, SetAllNotes<END, NUMBERS, 4>},
    {RTFWord::AFTNNCHI, SetAllNotes<END, NUMBERS, 9>},
    {RTFWord::AFTNNDBAR, SetAllNotes<END, NUMBERS, 14>},
    {RTFWord::AFTNNCNUM, SetAllNotes<END, NUMBERS, 18>},
    {RTFWord::AFTNNGANADA, SetAllNotes<END, NUMBERS, 24>},
    {RTFWord::AFTNNCHOSUNG, SetAllNotes<END, NUMBERS, 25>},
    {RTFWord::AFTNNGBNUMD, SetAllNotes<END, NUMBERS, 27>},
    {RTFWord::AFTNNGBNUML, SetAllNotes<END, NUMBERS, 28>},
    {RTFWord::AFTNNGBNUMK, SetAllNotes<END, NUMBERS, 29>},
    {RTFWord::AFTNNZODIAC, SetAllNotes<END, NUMBERS, 30>},
    {RTFWord::AFTNNZODIACD, SetAllNotes<END, NUMBERS, 31>},
    {RTFWord::AFTNNZODIACL, SetAllNotes<END, NUMBERS, 32>},
    {RTFWord::SAFTNNAR, SetNotes<END, NUMBERS, 0>},
    {RTFWord::SAFTNNRUC, SetNotes<END, NUMBERS, 1>},
    {RTFWord::SAFTNNRLC, SetNotes<END, NUMBERS, 2>},
    {RTFWord::SAFTNNAUC, SetNotes<END, NUMBERS, 3>},
    {RTFWord::SAFTNNALC, SetNotes<END, NUMBERS, 4>},
    {RTFWord::SAFTNNCHI, SetNotes<END, NUMBERS, 9>},
    {RTFWord::SAFTNNDBAR, SetNotes<END, NUMBERS, 14>},
    {RTFWord::SAFTNNCNUM, SetNotes<END, NUMBERS, 18>},
    {RTFWord::SAFTNNGANADA, SetNotes<END, NUMBERS, 24>},
    {RTFWord::SAFTNNCHOSUNG, SetNotes<END, NUMBERS, 25>},
    {RTFWord::SAFTNNGBNUM, SetNotes<END, NUMBERS, 26>},
    {RTFWord::SAFTNNGBNUMD, SetNotes<END, NUMBERS, 27>},
    {RTFWord::SAFTNNGBNUML, SetNotes<END, NUMBERS, 28>},
    {RTFWord::SAFTNNGBNUMK, SetNotes<END, NUMBERS, 29>},
    {RTFWord::SAFTNNZODIAC, SetNotes<END, NUMBERS, 30>},
    {RTFWord::SAFTNNZODIACD, SetNotes<END, NUMBERS, 31>},
    {RTFWord::SAFTNNZODIACL, SetNotes<END, NUMBERS, 32>},

    {RTFWord::FTNBJ, SetAllNotes<FOOT, PLACE, NoteFormat::PAGE_BOTTOM>},
    {RTFWord::FTNTJ, SetAllNotes<FOOT, PLACE, NoteFormat::BENEATH_TEXT>},
    {RTFWord::ENDNOTES, SetAllNotes<FOOT, PLACE, NoteFormat::SECTION_END>},
    {RTFWord::ENDDOC, SetAllNotes<FOOT, PLACE, NoteFormat::DOCUMENT_END>},
    {RTFWord::SFTNBJ, SetNotes<FOOT, PLACE, NoteFormat::PAGE_BOTTOM>},
    {RTFWord::SFTNTJ, SetNotes<FOOT, PLACE, NoteFormat::BENEATH_TEXT>},
    {RTFWord::AFTNBJ, SetAllNotes<END, PLACE, NoteFormat::PAGE_BOTTOM>},
    {RTFWord::AFTNTJ, SetAllNotes<END, PLACE, NoteFormat::BENEATH_TEXT>},
    {RTFWord::AENDNOTES, SetAllNotes<END, PLACE, NoteFormat::SECTION_END>},
    {RTFWord::AENDDOC, SetAllNotes<END, PLACE, NoteFormat::DOCUMENT_END>},
    {RTFWord::FTNRSTCONT, SetAllNotes<FOOT, RESTART, NoteFormat::CONTINUOUS>},
    {RTFWord::FTNRESTART, SetAllNotes<FOOT, RESTART, NoteFormat::EACH_SECTION>},
    {RTFWord::FTNRSTPG, SetAllNotes<FOOT, RESTART, NoteFormat::EACH_PAGE>},
    {RTFWord::SFTNRSTCONT, SetNotes<FOOT, RESTART, NoteFormat::CONTINUOUS>},
    {RTFWord::SFTNRESTART, SetNotes<FOOT, RESTART, NoteFormat::EACH_SECTION>},
    {RTFWord::SFTNRSTPG, SetNotes<FOOT, RESTART, NoteFormat::EACH_PAGE>},
    {RTFWord::AFTNRSTCONT, SetAllNotes<END, RESTART, NoteFormat::CONTINUOUS>},
    {RTFWord::AFTNRESTART, SetAllNotes<END, RESTART, NoteFormat::EACH_SECTION>},
    {RTFWord::SAFTNRESTART, SetNotes<END, RESTART, NoteFormat::EACH_SECTION>},
    {RTFWord::SFTNSTART, SetNoteStart<FOOT>},
    {RTFWord::SAFTNSTART, SetNoteStart<END>},
});

// Works out the number of the first page of a section, or leaves the properties alone if numbering
// just goes on. After a \pgnstart of 5, the first section to end starts at 5; a second one without
// \pgnrestart gets no start of its own.
void SetPageNumberStart(SectionProperties& properties, RTFContext& context) {
    const SectionState& section = context.GetSection();
    // Not const, because the flag in it is used up below. That happens even if the section has a
    // number of its own, so the number of the document can't turn up in a later section instead.
    SectionState& document = context.GetSectionDefaults();
    // What the document says is for its first section only.
    const bool isFirst = std::exchange(document.restartsPages, false);
    if (!section.restartsPages && !isFirst)
        return;
    // The section wins over the document: with \pgnstart5 as well as \pgnrestart and \pgnstarts3,
    // the first section starts at 3.
    const int number = section.restartsPages ? section.firstPage : document.firstPage;
    // A negative number becomes 0.
    properties.SetPageNumberStart(std::max(number, 0));
    properties.SetPageNumberStartGiven(true);
}

}  // namespace

// Returns whether the word was one for the section. If not, nothing has changed, and the word is
// free for another use.
bool ApplySectionWord(const ControlWord& word, RTFContext& context) {
    if (const auto handler = WORDS.Find(word.word)) {
        handler(word, context);
        return true;
    }
    // Border words count only while a side of the page border is the last thing selected; with
    // another owner, the same word belongs to a paragraph, a cell or whatever else was chosen.
    if (context.GetState().borderOwner != TextState::PAGE || !BorderSet::Describes(word.word))
        return false;
    context.GetSection().borders.Apply(word, context.GetColors());
    return true;
}

void ResetSection(RTFContext& context) {
    // This also brings in the headers and footers that HeaderDestination has put into the
    // defaults.
    context.GetSection().properties = context.GetSectionDefaults().properties;
    // No column is selected until the next \colno, whatever the section before had.
    context.GetSection().column = -1;
    // The number for a \pgnrestart that comes without \pgnstarts.
    context.GetSection().firstPage = 1;
    context.GetSection().restartsPages = false;
}

// To be called once for a section, when it ends, as RTFStory::EndSection does. A second call for
// the first section would no longer find the page number of the document.
std::unique_ptr<SectionProperties> MakeSectionProperties(RTFContext& context) {
    const SectionState& section = context.GetSection();
    const auto& notes = context.GetDocument().GetNoteManager();
    // A copy, so that the state keeps its values for a next section that doesn't reset them. The
    // indexes set below go into the copy alone.
    auto properties = std::make_unique<SectionProperties>(section.properties);
    properties->SetFootnoteFormat(notes.GetNoteFormats().Register(section.footnotes));
    properties->SetEndnoteFormat(notes.GetNoteFormats().Register(section.endnotes));
    properties->SetPageBorder(context.GetFormats().GetBorder(section.borders));
    SetPageNumberStart(*properties, context);
    return properties;
}

// Note formats in the defaults come from SetAllNotes. Words read after this call don't reach the
// settings, so it belongs behind the last of them.
void SetNoteDefaults(RTFContext& context) {
    const SectionState& defaults = context.GetSectionDefaults();
    const auto& notes = context.GetDocument().GetNoteManager();
    qro_write::DocProperties& settings = context.GetDocument().GetDocProperties();
    settings.SetFootnoteFormat(notes.GetNoteFormats().Register(defaults.footnotes));
    settings.SetEndnoteFormat(notes.GetNoteFormats().Register(defaults.endnotes));
}

}  // namespace qro_write_filter

/*
 * Turns the settings of a section into modifiers and mostly leaves out values that a reader
 * assumes anyway. Write first goes through two tables that pair a modifier with a getter, which
 * serve settings that need no conversion. Then it calls a function for each group that needs
 * codes, conditions or lookups: breaks, columns, page numbers, grid, borders and notes. Borders
 * and notes need the document's managers and are therefore members, while the other groups use the
 * section alone.
 */
#include "write/filter/doc/write/SectionPropertiesWriter.h"

#include <limits>

#include "common/colors/ThemeManager.h"
#include "text/formats/Border.h"
#include "write/filter/CharacterPitch.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/LineSprms.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80.h"
#include "write/filter/doc/records/SPgbPropOperand.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/settings/KeptSettings.h"

namespace qro_write_filter {

using qro_common::Find;
using qro_write::NoteFormat;
using qro_write::SectionProperties;

namespace {

// No real measure has this value, so a number with it as the usual one is in effect written for
// each section, such as page size and margins.
constexpr int NONE = std::numeric_limits<int>::min();

// Numbers that are written when they aren't what a reader takes for granted.
struct SectionNumber {
    Sprm sprm;
    int (SectionProperties::*get)() const;
    // The value that is left out. Line numbers that start at 1 add nothing, while a start of 5
    // adds sprmSLnnMin with 5.
    int usual;
};

constexpr SectionNumber SECTION_NUMBERS[] = {
    {sprmScnsPgn, &SectionProperties::GetChapterSeparator, 0},
    {sprmSiHeadingPgn, &SectionProperties::GetChapterStyle, 0},
    {sprmSDmBinFirst, &SectionProperties::GetFirstPagePaperSource, -1},
    {sprmSDmBinOther, &SectionProperties::GetOtherPagesPaperSource, -1},
    {sprmSNfcPgn, &SectionProperties::GetPageNumberFormat, 0},
    {sprmSLnc, &SectionProperties::GetLineNumberRestart, 0},
    {sprmSNLnnMod, &SectionProperties::GetLineNumberCountBy, 0},
    {sprmSDxaLnn, &SectionProperties::GetLineNumberDistance, 0},
    {sprmSLnnMin, &SectionProperties::GetLineNumberStart, 1},
    {sprmSDmPaperReq, &SectionProperties::GetPaperCode, 0},
    {sprmSDyaHdrTop, &SectionProperties::GetHeaderDistance, NONE},
    {sprmSDyaHdrBottom, &SectionProperties::GetFooterDistance, NONE},
    {sprmSXaPage, &SectionProperties::GetPageWidth, NONE},
    {sprmSYaPage, &SectionProperties::GetPageHeight, NONE},
    {sprmSDxaLeft, &SectionProperties::GetLeftMargin, NONE},
    {sprmSDxaRight, &SectionProperties::GetRightMargin, NONE},
    {sprmSDyaTop, &SectionProperties::GetTopMargin, NONE},
    {sprmSDyaBottom, &SectionProperties::GetBottomMargin, NONE},
    {sprmSDzaGutter, &SectionProperties::GetGutter, NONE},
};

// A flag that is written only when it is on. The absence of its modifier means off, so there is no
// need for a usual value.
struct SectionFlag {
    Sprm sprm;
    bool (SectionProperties::*get)() const;
};

constexpr SectionFlag SECTION_FLAGS[] = {
    {sprmSFTitlePage, &SectionProperties::GetTitlePage},
    {sprmSFBiDi, &SectionProperties::GetRightToLeft},
    {sprmSFRTLGutter, &SectionProperties::GetRightToLeftGutter},
};

void WriteColumns(const qro_write::Cols& columns, PrlWriter& list) {
    const int count = columns.GetCount();
    // The count and the list of columns may differ, so both limit the loop: with a count of 3 and
    // two columns in the list, only columns 0 and 1 get a width. The modifier takes the column's
    // place from 0 as its first byte.
    for (int i = 0; i < count && i < columns.GetColCount(); ++i)
        list.AddRecord(sprmSDxaColWidth, static_cast<uint8_t>(i),
                       static_cast<uint16_t>(columns.GetCol(i)->GetWidth()));
    for (int i = 0; i < count && i < columns.GetColCount(); ++i) {
        // A negative space means that the column has none of its own, while 0 is a real value and
        // is written.
        if (columns.GetCol(i)->GetSpaceAfter() >= 0)
            list.AddRecord(sprmSDxaColSpacing, static_cast<uint8_t>(i),
                           static_cast<uint16_t>(columns.GetCol(i)->GetSpaceAfter()));
    }
    if (!columns.GetEqualWidth())
        list.Add(sprmSFEvenlySpaced, 0);
    // The file has the number of columns beyond the first, so three columns are written as 2, and
    // one column needs no modifier.
    if (count > 1)
        list.Add(sprmSCcolumns, count - 1);
    list.Add(sprmSDxaColumns, columns.GetSpace());
    if (columns.GetSeparator())
        list.Add(sprmSLBetween, 1);
}

void WriteCodes(const SectionProperties& section, PrlWriter& list) {
    if (section.GetSectionType() != SectionProperties::NEXT_PAGE)
        list.Add(sprmSBkc, doc_values::SECTION_BREAKS.GetCode(section.GetSectionType()));
    if (section.GetVerticalAlignment() != SectionProperties::ALIGN_TOP)
        list.Add(sprmSVjc, doc_values::PAGE_ALIGNMENTS.GetCode(section.GetVerticalAlignment()));
    // Code 0 is the usual direction and adds nothing.
    if (const int flow = doc_values::PAGE_TEXT_FLOWS.GetCode(section.GetTextDirection()))
        list.Add(sprmSTextFlow, flow);
    constexpr int LANDSCAPE = 2;
    if (!section.GetPortrait())
        list.Add(sprmSBOrientation, LANDSCAPE);
}

void WritePageNumbers(const SectionProperties& section, PrlWriter& list) {
    // A negative start means that the numbers run on from the section before. A start of 0 is a
    // real one and gets a restart too.
    if (section.GetPageNumberStart() < 0)
        return;
    list.Add(sprmSFPgnRestart, 1);
    // The start goes out in the form of Word 97 and then in the newer one. Neither has an effect
    // without the restart above.
    list.Add(sprmSPgnStart97, section.GetPageNumberStart());
    list.Add(sprmSPgnStart, section.GetPageNumberStart());
}

void WriteGrid(const SectionProperties& section, PrlWriter& list) {
    constexpr int USUAL_PITCH = 360;
    const int type = section.GetGridType();
    const bool hasCharacters = type == SectionProperties::GRID_LINES_AND_CHARACTERS ||
                               type == SectionProperties::GRID_SNAP_TO_CHARACTERS;
    const bool hasLines = type == SectionProperties::GRID_LINES_AND_CHARACTERS ||
                          type == SectionProperties::GRID_LINES;
    // The type is written without a table of codes, so the values of the enum must stay those of
    // the file.
    if (type != SectionProperties::GRID_DEFAULT)
        list.Add(sprmSClm, type);
    if (hasCharacters)
        list.Add(sprmSDxtCharSpace, WriteCharacterPitch(section.GetGridCharacterPitch()));
    // A grid with lines names its pitch even if it is the usual one. Without lines, a pitch of 360
    // adds nothing, but one of 312 is written, so that it isn't lost.
    if (hasLines || section.GetGridLinePitch() != USUAL_PITCH)
        list.Add(sprmSDyaLinePitch, section.GetGridLinePitch());
}

}  // namespace

void SectionPropertiesWriter::Write(const SectionProperties& section, PrlWriter& list) const {
    for (const SectionNumber& number : SECTION_NUMBERS) {
        if (const int value = (section.*number.get)(); value != number.usual)
            list.Add(number.sprm, value);
    }
    for (const SectionFlag& flag : SECTION_FLAGS) {
        if ((section.*flag.get)())
            list.Add(flag.sprm, 1);
    }
    // In spite of its name, it frees a section of a protected document.
    if (!section.GetProtected() &&
        findKeptSetting(context_.document.GetDocProperties(), qro_write::DOCUMENT_PROTECTION))
        list.Add(sprmSFProtected, 1);
    WriteCodes(section, list);
    WriteColumns(section.GetCols(), list);
    WritePageNumbers(section, list);
    WriteGrid(section, list);
    WriteBorders(section, list);
    WriteNotes(section, list);
}

void SectionPropertiesWriter::WriteBorders(const SectionProperties& section,
                                           PrlWriter& list) const {
    uint16_t prop = 0;
    SPgbPropOperand::APPLY_TO.Set(prop, static_cast<uint32_t>(section.GetPageBorderDisplay()));
    SPgbPropOperand::PAGE_DEPTH.Set(prop, static_cast<uint32_t>(section.GetPageBorderDepth()));
    SPgbPropOperand::OFFSET_FROM.Set(
        prop, static_cast<uint32_t>(
                  doc_values::PAGE_BORDER_OFFSETS.GetCode(section.GetPageBorderOffsetFrom())));
    // This is written even if the section has no border or a border without lines, as it comes
    // before the lookup that may end the function.
    list.Add(sprmSPgbProp, prop);

    const qro_write::FormatManager& formats = context_.document.GetFormatManager();
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    const auto* border = Find(formats.GetBorders(), section.GetPageBorder());
    if (!border)
        return;
    for (const LineSprms& side : PAGE_LINES) {
        const auto* line = Find(formats.GetBorderLines(), border->GetBorderIndex(side.side));
        if (!line)
            continue;
        // A line that the old form can hold goes out in that form, and is followed by the newer
        // one only if the border is measured from the edge of the page. A line that the old form
        // can't hold goes out in the newer one alone. So a simple line measured from the text
        // takes one modifier, and the same line measured from the edge takes two.
        const bool canBeOld = Brc80::CanHold(*line, scheme);
        if (canBeOld)
            list.AddRecord(side.sprm80, Brc80::FromBorderLine(*line, scheme));
        if (!canBeOld || section.GetPageBorderOffsetFrom() == SectionProperties::FROM_PAGE_EDGE)
            list.AddRecord(side.sprm, Brc::FromBorderLine(*line, scheme));
    }
}

// Readers look for the formats of notes in the sections alone, so each has that of the document
// unless it has its own.
void SectionPropertiesWriter::WriteNotes(const SectionProperties& section, PrlWriter& list) const {
    const qro_write::NoteManager& notes = context_.document.GetNoteManager();
    const qro_write::DocProperties& settings = context_.document.GetDocProperties();
    // Gives the section's own format or else that of the document, and null if neither exists. The
    // notes then add nothing.
    const auto find = [&](int own, int common) {
        const NoteFormat* format = notes.GetNoteFormat(own);
        return format ? format : notes.GetNoteFormat(common);
    };
    if (section.GetNoEndnote())
        list.Add(sprmSFEndnote, 0);
    if (const NoteFormat* footnotes =
            find(section.GetFootnoteFormat(), settings.GetFootnoteFormat())) {
        // Where the notes of the document are others, also the usual place must be named.
        const NoteFormat* common = notes.GetNoteFormat(settings.GetFootnoteFormat());
        // If the document puts footnotes elsewhere and the section has its own format with
        // PAGE_BOTTOM, the two differ and the position is written. If the section takes the
        // document's format, they are equal, and only a position other than PAGE_BOTTOM is
        // written.
        if (footnotes->GetPosition() != NoteFormat::PAGE_BOTTOM ||
            (common && *common != *footnotes))
            list.Add(sprmSFpc, doc_values::FOOTNOTE_POSITIONS.GetCode(footnotes->GetPosition()));
        if (footnotes->GetRestart() != NoteFormat::CONTINUOUS)
            list.Add(sprmSRncFtn, footnotes->GetRestart());
        if (footnotes->GetStart() != 1)
            list.Add(sprmSNFtn, footnotes->GetStart());
        if (footnotes->GetNumberFormat() != 0)
            list.Add(sprmSNfcFtnRef, footnotes->GetNumberFormat());
    }
    if (const NoteFormat* endnotes =
            find(section.GetEndnoteFormat(), settings.GetEndnoteFormat())) {
        constexpr int LOWER_ROMAN = 2;
        if (endnotes->GetRestart() != NoteFormat::CONTINUOUS)
            list.Add(sprmSRncEdn, endnotes->GetRestart());
        if (endnotes->GetStart() != 1)
            list.Add(sprmSNEdn, endnotes->GetStart());
        // The usual format differs from that of footnotes: endnotes leave out 2 and write 0, while
        // footnotes leave out 0 and write 2.
        if (endnotes->GetNumberFormat() != LOWER_ROMAN)
            list.Add(sprmSNfcEdnRef, endnotes->GetNumberFormat());
    }
}

}  // namespace qro_write_filter

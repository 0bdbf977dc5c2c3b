/*
 * Turns the property list of a section into a SectionProperties. Decode hands the properties in
 * list order to a SectionDecoder, which passes each to a chain of methods until one takes it.
 * Simple values go straight into the section, while columns, note formats, borders and the page
 * number start are gathered in members because several properties describe them in parts. Finish
 * joins these parts, registers borders and note formats with the document's managers and returns
 * the section, so it has to run once, after the last property.
 */
#include "write/filter/doc/read/Sepx.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "text/formats/Border.h"
#include "write/filter/CharacterPitch.h"
#include "write/filter/Limits.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/LineSprms.h"
#include "write/filter/doc/PrlReader.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80.h"
#include "write/filter/doc/records/SPgbPropOperand.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/NoteFormat.h"

namespace qro_write_filter {

using qro_text::Border;
using qro_write::Col;
using qro_write::Cols;
using qro_write::NoteFormat;
using qro_write::SectionProperties;

namespace {

// A smaller page has no room for a line of text.
constexpr int LEAST_PAGE_SIDE = 720;

// How a number is stored.
enum class NumberWidth { UINT8, UINT16, INT16 };

// Properties that are taken over as they are.
struct SectionNumber {
    Sprm sprm;
    // Has to match the way the operand is stored, because it decides how many bytes are read and
    // whether they have a sign.
    NumberWidth width;
    // All three widths fit into an int, so one type of setter serves the whole table.
    void (SectionProperties::*set)(int);
};

// Top and bottom margins are the only signed entries: the bytes of 0xFD30 have to arrive as -720,
// where UINT16 would make them 64816. A property listed here is taken by ApplyPlainly and doesn't
// reach the later methods.
constexpr SectionNumber SECTION_NUMBERS[] = {
    {sprmScnsPgn, NumberWidth::UINT8, &SectionProperties::SetChapterSeparator},
    {sprmSiHeadingPgn, NumberWidth::UINT8, &SectionProperties::SetChapterStyle},
    {sprmSDmBinFirst, NumberWidth::UINT16, &SectionProperties::SetFirstPagePaperSource},
    {sprmSDmBinOther, NumberWidth::UINT16, &SectionProperties::SetOtherPagesPaperSource},
    {sprmSNfcPgn, NumberWidth::UINT8, &SectionProperties::SetPageNumberFormat},
    {sprmSLnc, NumberWidth::UINT8, &SectionProperties::SetLineNumberRestart},
    {sprmSNLnnMod, NumberWidth::UINT16, &SectionProperties::SetLineNumberCountBy},
    {sprmSDxaLnn, NumberWidth::UINT16, &SectionProperties::SetLineNumberDistance},
    {sprmSLnnMin, NumberWidth::UINT16, &SectionProperties::SetLineNumberStart},
    {sprmSDyaHdrTop, NumberWidth::UINT16, &SectionProperties::SetHeaderDistance},
    {sprmSDyaHdrBottom, NumberWidth::UINT16, &SectionProperties::SetFooterDistance},
    {sprmSDxaLeft, NumberWidth::UINT16, &SectionProperties::SetLeftMargin},
    {sprmSDxaRight, NumberWidth::UINT16, &SectionProperties::SetRightMargin},
    {sprmSDyaTop, NumberWidth::INT16, &SectionProperties::SetTopMargin},
    {sprmSDyaBottom, NumberWidth::INT16, &SectionProperties::SetBottomMargin},
    {sprmSDzaGutter, NumberWidth::UINT16, &SectionProperties::SetGutter},
    {sprmSDmPaperReq, NumberWidth::UINT16, &SectionProperties::SetPaperCode},
    {sprmSDyaLinePitch, NumberWidth::UINT16, &SectionProperties::SetGridLinePitch},
    {sprmSClm, NumberWidth::UINT8, &SectionProperties::SetGridType},
};

struct SectionFlag {
    Sprm sprm;
    void (SectionProperties::*set)(bool);
};

// Only an operand of 1 sets one of these flags; 0 and every other value clear it.
constexpr SectionFlag SECTION_FLAGS[] = {
    {sprmSFTitlePage, &SectionProperties::SetTitlePage},
    {sprmSBOrientation, &SectionProperties::SetPortrait},
    {sprmSFBiDi, &SectionProperties::SetRightToLeft},
    {sprmSFRTLGutter, &SectionProperties::SetRightToLeftGutter},
};

int ReadNumber(const Prl& prl, NumberWidth width) {
    switch (width) {
        case NumberWidth::UINT8:
            return prl.Get<uint8_t>();
        case NumberWidth::UINT16:
            return prl.Get<uint16_t>();
        case NumberWidth::INT16:
            return prl.Get<int16_t>();
    }
    // Reached only by a value that is none of the enumerators.
    return 0;
}

// Collects what one list says, and puts together what several properties say in parts.
class SectionDecoder {
public:
    // A section counts as protected until sprmSFProtected says otherwise, so a list without that
    // property gives a protected one.
    explicit SectionDecoder(const qro_write::Document& document) : document_(document) {
        section_.SetProtected(true);
    }

    void Apply(const Prl& prl);
    SectionProperties Finish();

private:
    bool ApplyPlainly(const Prl& prl);
    bool ApplyColumns(const Prl& prl);
    bool ApplyNotes(const Prl& prl);
    bool ApplyBorders(const Prl& prl);
    // Last in the chain, so it has no result to report: a property that it doesn't know either is
    // dropped.
    void ApplyPages(const Prl& prl);

    // Null for a column so far behind the others that there can't be one.
    Col* GetCol(size_t index);
    NoteFormat& GetNotes(std::optional<NoteFormat>& notes, bool footnotes);

    const qro_write::Document& document_;
    SectionProperties section_;
    // Filled by GetCol as widths and spaces come in, and moved into the section only by Finish.
    std::vector<Col> columns_;
    std::optional<NoteFormat> footnotes_;
    std::optional<NoteFormat> endnotes_;
    // The lines of Word 97 hold where the others leave a side open.
    Border border_;
    Border border80_;
    // The start and the wish to restart are separate properties that may come in either order, so
    // both wait here for Finish.
    int pageNumberStart_ = 0;
    bool restartsPageNumbers_ = false;
};

void SectionDecoder::Apply(const Prl& prl) {
    // Evaluation stops at the first method that returns true, so each property is applied by one
    // method at most.
    if (!ApplyPlainly(prl) && !ApplyColumns(prl) && !ApplyNotes(prl) && !ApplyBorders(prl))
        ApplyPages(prl);
}

bool SectionDecoder::ApplyPlainly(const Prl& prl) {
    for (const SectionNumber& property : SECTION_NUMBERS) {
        if (property.sprm == prl.sprm) {
            (section_.*property.set)(ReadNumber(prl, property.width));
            return true;
        }
    }
    for (const SectionFlag& flag : SECTION_FLAGS) {
        if (flag.sprm == prl.sprm) {
            (section_.*flag.set)(prl.Get<uint8_t>() == 1);
            return true;
        }
    }
    return false;
}

bool SectionDecoder::ApplyColumns(const Prl& prl) {
    Cols& columns = section_.GetCols();
    switch (prl.sprm) {
        case sprmSCcolumns:
            // The operand is one less than the number of columns: 1 means two columns. The sum is
            // an int, so 65535 becomes 65536 and is cut to the maximum instead of wrapping to 0.
            columns.SetCount(std::min(prl.Get<uint16_t>() + 1, MAX_COLUMN_COUNT));
            return true;
        case sprmSDxaColumns:
            columns.SetSpace(prl.Get<uint16_t>());
            return true;
        case sprmSFEvenlySpaced:
            columns.SetEqualWidth(prl.Get<uint8_t>() == 1);
            return true;
        case sprmSLBetween:
            columns.SetSeparator(prl.Get<uint8_t>() == 1);
            return true;
        case sprmSDxaColWidth:
        case sprmSDxaColSpacing: {
            // A copy, since reading moves the reader on and the property is const. The index of
            // the column comes first, then its width or the space after it.
            qro_base::ByteReader operand = prl.operand;
            Col* column = GetCol(operand.ReadUInt8());
            const int length = operand.ReadUInt16();
            if (column && prl.sprm == sprmSDxaColWidth)
                column->SetWidth(length);
            else if (column)
                column->SetSpaceAfter(length);
            return true;
        }
        default:
            return false;
    }
}

// The list grows by one column at a time. With two columns present, 0 and 1 give those, 2 appends
// a third and 3 gives null, so a damaged index can't leave gaps. The pointer holds only until the
// next column is appended.
Col* SectionDecoder::GetCol(size_t index) {
    if (index > columns_.size())
        return nullptr;
    if (index == columns_.size())
        columns_.emplace_back(-1, -1);
    return &columns_[index];
}

bool SectionDecoder::ApplyNotes(const Prl& prl) {
    // Read before the property is known, so also for those that belong to the methods further down
    // the chain. The two starting numbers are wider than a byte and read their operand again as 16
    // bits.
    const uint8_t code = prl.Get<uint8_t>();
    switch (prl.sprm) {
        case sprmSFpc:
            GetNotes(footnotes_, true).SetPosition(doc_values::FOOTNOTE_POSITIONS.GetValue(code));
            return true;
        case sprmSRncFtn:
            GetNotes(footnotes_, true).SetRestart(code);
            return true;
        case sprmSNFtn:
            GetNotes(footnotes_, true).SetStart(prl.Get<uint16_t>());
            return true;
        case sprmSNfcFtnRef:
            GetNotes(footnotes_, true).SetNumberFormat(code);
            return true;
        case sprmSFEndnote:
            // Any code other than 0 puts the endnotes at the end of the document.
            GetNotes(endnotes_, false)
                .SetPosition(code == 0 ? NoteFormat::SECTION_END : NoteFormat::DOCUMENT_END);
            return true;
        case sprmSRncEdn:
            GetNotes(endnotes_, false).SetRestart(code);
            return true;
        case sprmSNEdn:
            GetNotes(endnotes_, false).SetStart(prl.Get<uint16_t>());
            return true;
        case sprmSNfcEdnRef:
            GetNotes(endnotes_, false).SetNumberFormat(code);
            return true;
        default:
            return false;
    }
}

// What the list leaves open is as usual for notes of the kind.
NoteFormat& SectionDecoder::GetNotes(std::optional<NoteFormat>& notes, bool footnotes) {
    // The defaults are set only when the first property of the kind arrives; doing it again would
    // wipe out what earlier ones have set. A filled optional also tells Finish that the section
    // has a format of its own for these notes.
    if (!notes)
        notes.emplace(0, 0, 0, 0).Reset(footnotes);
    return *notes;
}

bool SectionDecoder::ApplyBorders(const Prl& prl) {
    for (const LineSprms& side : PAGE_LINES) {
        // An empty line says nothing about its side.
        if (prl.sprm == side.sprm) {
            // An empty line still counts as handled, but a line that an earlier property gave the
            // same side stays.
            if (const Brc brc = prl.Get<Brc>(); brc != Brc())
                border_.SetBorderIndex(side.side,
                                       brc.GetBorderLineIndex(document_.GetFormatManager()));
            return true;
        }
        if (prl.sprm == side.sprm80) {
            // Kept apart from the newer lines, so that the order of the two forms in the list
            // doesn't matter.
            if (const Brc80 brc = prl.Get<Brc80>(); brc != Brc80())
                border80_.SetBorderIndex(side.side,
                                         brc.GetBorderLineIndex(document_.GetFormatManager()));
            return true;
        }
    }
    return false;
}

void SectionDecoder::ApplyPages(const Prl& prl) {
    switch (prl.sprm) {
        // The operand is the reverse of the setting: 0 protects the section, anything else lifts
        // the protection.
        case sprmSFProtected:
            // In spite of its name.
            section_.SetProtected(prl.Get<uint8_t>() == 0);
            break;
        case sprmSBkc:
            section_.SetSectionType(doc_values::SECTION_BREAKS.GetValue(prl.Get<uint8_t>()));
            break;
        case sprmSVjc:
            section_.SetVerticalAlignment(doc_values::PAGE_ALIGNMENTS.GetValue(prl.Get<uint8_t>()));
            break;
        case sprmSTextFlow:
            section_.SetTextDirection(doc_values::PAGE_TEXT_FLOWS.GetValue(prl.Get<uint8_t>()));
            break;
        case sprmSXaPage:
            // A width of 500 becomes 720, for instance. The type is spelled out because the
            // operand and the limit have different ones.
            section_.SetPageWidth(std::max<int>(prl.Get<uint16_t>(), LEAST_PAGE_SIDE));
            break;
        case sprmSYaPage:
            section_.SetPageHeight(std::max<int>(prl.Get<uint16_t>(), LEAST_PAGE_SIDE));
            break;
        case sprmSDxtCharSpace:
            section_.SetGridCharacterPitch(ReadCharacterPitch(prl.Get<int32_t>()));
            break;
        case sprmSFPgnRestart:
            restartsPageNumbers_ = prl.Get<uint8_t>() == 1;
            break;
        case sprmSPgnStart97:
            pageNumberStart_ = prl.Get<uint16_t>();
            break;
        // Shares its member with the 16-bit form above, so whichever comes last in the list
        // counts. Negative starts become 0.
        case sprmSPgnStart:
            pageNumberStart_ = std::max(prl.Get<int32_t>(), 0);
            break;
        case sprmSPgbProp: {
            // One 16-bit value packs three settings. The first two are passed on as stored, while
            // the offset is translated to the model's value.
            const uint16_t value = prl.Get<SPgbPropOperand>().value;
            section_.SetPageBorderDisplay(static_cast<int>(SPgbPropOperand::APPLY_TO.Get(value)));
            section_.SetPageBorderDepth(static_cast<int>(SPgbPropOperand::PAGE_DEPTH.Get(value)));
            const int offset = static_cast<int>(SPgbPropOperand::OFFSET_FROM.Get(value));
            section_.SetPageBorderOffsetFrom(doc_values::PAGE_BORDER_OFFSETS.GetValue(offset));
            break;
        }
        default:
            break;
    }
}

SectionProperties SectionDecoder::Finish() {
    // Has to come before the check for emptiness, or a section that has only Word 97 lines would
    // lose its border.
    border_.ApplyNewBorderLine(border80_);
    if (!border_.IsEmpty())
        section_.SetPageBorder(document_.GetFormatManager().GetBorders().Register(border_));

    qro_write::NoteManager& notes = document_.GetNoteManager();
    // Without a property for the kind of note, no format is added and the section's setting stays
    // untouched.
    if (footnotes_)
        section_.SetFootnoteFormat(notes.AddNoteFormat(*footnotes_));
    if (endnotes_)
        section_.SetEndnoteFormat(notes.AddNoteFormat(*endnotes_));

    // Starts are written also where the numbers go on from the section before.
    if (restartsPageNumbers_) {
        // A start without a restart is left out, and a restart without a start begins at 0.
        section_.SetPageNumberStart(pageNumberStart_);
        section_.SetPageNumberStartGiven(true);
    }

    // A reference into the section, so the changes below are part of what is returned.
    Cols& columns = section_.GetCols();
    for (const Col& column : columns_)
        columns.AddCol(column);
    // Unequal columns are nothing without their widths.
    const int known = std::max(columns.GetColCount(), 1);
    // Three unequal columns of which only two are described compare 3 with 2, and all column
    // settings go back to their defaults, the space and the separator included. The lower bound of
    // 1 lets a single column pass without a description.
    if (!columns.GetEqualWidth() && columns.GetCount() != known)
        columns = Cols();
    return section_;
}

}  // namespace

SectionProperties Sepx::Decode(std::span<const uint8_t> grpprl) const {
    // Made anew for each list, so nothing carries over from one section to the next. An empty list
    // still passes through Finish and yields the defaults.
    SectionDecoder decoder(document_);
    for (PrlReader list{qro_base::ByteReader(grpprl)}; std::optional<Prl> prl = list.ReadNext();)
        decoder.Apply(*prl);
    return decoder.Finish();
}

}  // namespace qro_write_filter

/*
 * Reads the properties of a section, from the page size to the numbering of notes, into the
 * SectionProperties that "sectPr" has opened. That object is null elsewhere, so handlers test for
 * it, or for the section scope, before they write to it. A property whose attribute is absent
 * usually keeps its value. Page borders and note formats gather in members first and are
 * registered when their element ends. Elements that paragraphs and cells have as well are told
 * apart by the scope, and go to the base class outside sections.
 */
#include "write/filter/docx/read/story/DocumentFileHandler.h"

#include <algorithm>

#include "base/characters/NumberText.h"
#include "write/filter/CharacterPitch.h"
#include "write/filter/Limits.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/DocxImportUtils.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_filter {

using qro_base::atoi_utf16;
using qro_write::SectionProperties;

namespace {

// The space between columns when "cols" gives none. StartCols sets it first and lets the attribute
// replace it.
constexpr int DEFAULT_COLUMN_SPACE = 720;

// The numbers must match what GetHdrFtrType returns, since SetHeaderStory compares the two as
// plain integers.
enum HEADER_TYPE : int { DEFAULT_HEADER = 1, EVEN_HEADER = 2, FIRST_HEADER = 3 };

using SetInteger = void (SectionProperties::*)(int);

// Ties an attribute of "pgMar" to the setter that it feeds, so that StartPgMar can read the
// margins in one loop.
struct Margin {
    const char16_t* name;
    SetInteger set;
    // Text may reach into the header or footer, whose height a negative margin leaves out.
    bool isSigned;
};

// StartPgMar reads just the attributes that have a row here. Only the top and bottom margins may
// be negative.
constexpr Margin MARGINS[] = {
    {u"top", &SectionProperties::SetTopMargin, true},
    {u"bottom", &SectionProperties::SetBottomMargin, true},
    {u"left", &SectionProperties::SetLeftMargin, false},
    {u"right", &SectionProperties::SetRightMargin, false},
    {u"header", &SectionProperties::SetHeaderDistance, false},
    {u"footer", &SectionProperties::SetFooterDistance, false},
    {u"gutter", &SectionProperties::SetGutter, false},
};

// Sets a whole number, if the attribute is there.
void ReadNumber(const XMLAttributes& attributes, const char16_t* name, SectionProperties& section,
                SetInteger set) {
    // Without the test a missing attribute would have to count as some number, which would replace
    // what the section already has.
    if (const std::u16string* value = FindValue(attributes, name))
        (section.*set)(atoi_utf16(value->c_str()));
}

// The same for a length, which may have a unit.
void ReadLength(const XMLAttributes& attributes, const char16_t* name, SectionProperties& section,
                SetInteger set) {
    if (const std::u16string* value = FindValue(attributes, name))
        (section.*set)(ReadIntegerTwips(*value));
}

// A page without an extent keeps the usual one, and none is too small for a line of text.
void ReadPageSide(const XMLAttributes& attributes, const char16_t* name, SectionProperties& section,
                  SetInteger set) {
    // In twips, like the length it is compared with. A side of 300 becomes 720, and one of 12240
    // stays as it is.
    constexpr int LEAST = 720;
    const std::u16string* value = FindValue(attributes, name);
    // A missing attribute counts as 0 and, like a given 0 or a negative length, never reaches the
    // setter.
    if (const int length = value ? ReadIntegerTwips(*value) : 0; length > 0)
        (section.*set)(std::max(length, LEAST));
}

}  // namespace

// Binds the names of elements to the handlers below. The three entries with an end handler gather
// state that can be registered only when the element closes. "bidi", "textDirection" and "vAlign"
// aren't in this list, as their handlers are overrides of those in the base class.
void DocumentFileHandler::AddSectionElements() {
    using Reader = DocumentFileHandler;
    elements_.Add(u"pgSz", &Reader::StartPgSz);
    elements_.Add(u"pgMar", &Reader::StartPgMar);
    elements_.Add(u"paperSrc", &Reader::StartPaperSrc);
    elements_.Add(u"pgBorders", &Reader::StartPgBorder, &Reader::EndPgBorder);
    elements_.Add(u"lnNumType", &Reader::StartLnNumType);
    elements_.Add(u"pgNumType", &Reader::StartPgNumType);
    elements_.Add(u"cols", &Reader::StartCols);
    elements_.Add(u"col", &Reader::StartCol);
    elements_.Add(u"docGrid", &Reader::StartDocGrid);
    elements_.Add(u"headerReference", &Reader::StartHeaderReference);
    elements_.Add(u"footerReference", &Reader::StartFooterReference);
    elements_.Add(u"footnotePr", &Reader::StartFootnotePr, &Reader::EndFootnotePr);
    elements_.Add(u"endnotePr", &Reader::StartEndnotePr, &Reader::EndEndnotePr);
    elements_.Add(u"numFmt", &Reader::StartNumFmt);
    elements_.Add(u"numRestart", &Reader::StartNumRestart);
    elements_.Add(u"numStart", &Reader::StartNumStart);
    elements_.Add(u"pos", &Reader::StartPos);
    elements_.Add(u"type", &Reader::StartType);
    elements_.Add(u"formProt", &Reader::StartFormProt);
    elements_.Add(u"noEndnote", &Reader::StartNoEndNote);
    elements_.Add(u"rtlGutter", &Reader::StartRtlGutter);
    elements_.Add(u"titlePg", &Reader::StartTitlePg);
}

// The page.

void DocumentFileHandler::StartPgSz(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    // Set even if neither side can be read. The flag says that the element was there, not that it
    // had a usable size.
    sectionProperties_->SetPageSizeGiven(true);
    ReadPageSide(attributes, u"w", *sectionProperties_, &SectionProperties::SetPageWidth);
    ReadPageSide(attributes, u"h", *sectionProperties_, &SectionProperties::SetPageHeight);
    ReadNumber(attributes, u"code", *sectionProperties_, &SectionProperties::SetPaperCode);
    // The orientation is stored beside the two sides and doesn't swap them, so width and height
    // stay as the attributes give them.
    if (const std::u16string* value = FindValue(attributes, u"orient"))
        sectionProperties_->SetPortrait(DocxImportUtils::IsPortrait(*value));
}

void DocumentFileHandler::StartPgMar(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    sectionProperties_->SetMarginsGiven(true);
    for (const Margin& margin : MARGINS) {
        // With a "top" of -1440 the row is signed, so ReadIntegerTwips reads it and can pass the
        // minus on. A "left" goes through ReadExtent instead. A margin that is missing keeps its
        // value, whatever the others do.
        const std::u16string* value = FindValue(attributes, margin.name);
        if (!value)
            continue;
        (sectionProperties_.get()->*margin.set)(margin.isSigned ? ReadIntegerTwips(*value)
                                                                : ReadExtent(*value));
    }
}

void DocumentFileHandler::StartPaperSrc(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    ReadNumber(attributes, u"first", *sectionProperties_,
               &SectionProperties::SetFirstPagePaperSource);
    ReadNumber(attributes, u"other", *sectionProperties_,
               &SectionProperties::SetOtherPagesPaperSource);
}

void DocumentFileHandler::StartPgBorder(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    // Other words, such as "allPages", match neither branch and leave the display as it was. The
    // offset and the depth below work the same way.
    if (const std::u16string* value = FindValue(attributes, u"display")) {
        if (*value == u"firstPage")
            sectionProperties_->SetPageBorderDisplay(SectionProperties::FIRST_PAGE);
        else if (*value == u"notFirstPage")
            sectionProperties_->SetPageBorderDisplay(SectionProperties::ALL_BUT_FIRST_PAGE);
    }
    const std::u16string* offsetFrom = FindValue(attributes, u"offsetFrom");
    if (offsetFrom && *offsetFrom == u"page")
        sectionProperties_->SetPageBorderOffsetFrom(SectionProperties::FROM_PAGE_EDGE);
    const std::u16string* order = FindValue(attributes, u"zOrder");
    if (order && *order == u"back")
        sectionProperties_->SetPageBorderDepth(SectionProperties::BEHIND_TEXT);
    // Sides left over from an earlier element must not get into this border. The mode marks that
    // border_ now gathers sides, until EndPgBorder takes it.
    border_.Reset();
    sideMode_ = BORDER_SIDES;
}

void DocumentFileHandler::EndPgBorder(std::u16string&, std::u16string&) {
    // The mode is tested as well, so that a border_ is registered only while it is still in the
    // state that StartPgBorder has set up. The section keeps what Register returns, not the border
    // itself.
    if (!sectionProperties_ || sideMode_ != BORDER_SIDES)
        return;
    sectionProperties_->SetPageBorder(formatManager_.GetBorders().Register(border_));
    sideMode_ = NO_SIDES;
}

// The text of the pages.

void DocumentFileHandler::StartLnNumType(std::u16string&, std::u16string&,
                                         XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    ReadNumber(attributes, u"countBy", *sectionProperties_,
               &SectionProperties::SetLineNumberCountBy);
    ReadNumber(attributes, u"start", *sectionProperties_, &SectionProperties::SetLineNumberStart);
    ReadLength(attributes, u"distance", *sectionProperties_,
               &SectionProperties::SetLineNumberDistance);
    // A word other than these two, such as "newPage", leaves the restart as it was.
    if (const std::u16string* value = FindValue(attributes, u"restart")) {
        if (DocxImportUtils::IsContinuous(*value))
            sectionProperties_->SetLineNumberRestart(SectionProperties::RESTART_NEVER);
        else if (*value == u"newSection")
            sectionProperties_->SetLineNumberRestart(SectionProperties::RESTART_EACH_SECTION);
    }
}

void DocumentFileHandler::StartPgNumType(std::u16string&, std::u16string&,
                                         XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    ReadNumber(attributes, u"start", *sectionProperties_, &SectionProperties::SetPageNumberStart);
    // The number alone can't tell whether it was given, for example when it is 0 or the same as
    // the default. The flag can.
    if (FindValue(attributes, u"start"))
        sectionProperties_->SetPageNumberStartGiven(true);
    ReadNumber(attributes, u"chapStyle", *sectionProperties_, &SectionProperties::SetChapterStyle);
    const DocxValueImporter& words = context_.valueImporter;
    if (const std::u16string* value = FindValue(attributes, u"fmt"))
        sectionProperties_->SetPageNumberFormat(words.GetNumFormat(*value));
    if (const std::u16string* value = FindValue(attributes, u"chapSep"))
        sectionProperties_->SetChapterSeparator(words.GetChapterSep(*value));
}

void DocumentFileHandler::StartCols(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    qro_write::Cols& cols = sectionProperties_->GetCols();
    // The reset has to come before the attributes and before the "col" children, which add to the
    // same object. A second "cols" in one section therefore starts afresh instead of adding
    // columns to the first.
    cols.Reset();
    cols.SetSpace(DEFAULT_COLUMN_SPACE);
    if (const std::u16string* value = FindValue(attributes, u"equalWidth"))
        cols.SetEqualWidth(ParseOnOffValue(*value));
    // A count of 0 or less becomes 1, and one above MAX_COLUMN_COUNT becomes that maximum, so a
    // section has at least one column.
    if (const std::u16string* value = FindValue(attributes, u"num"))
        cols.SetCount(std::clamp(atoi_utf16(value->c_str()), 1, MAX_COLUMN_COUNT));
    if (const std::u16string* value = FindValue(attributes, u"space"))
        cols.SetSpace(ReadExtent(*value));
    if (const std::u16string* value = FindValue(attributes, u"sep"))
        cols.SetSeparator(ParseOnOffValue(*value));
}

void DocumentFileHandler::StartCol(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    const std::u16string* width = FindValue(attributes, u"w");
    const std::u16string* space = FindValue(attributes, u"space");
    // The -1 marks a width or space that was not given, which is different from a given 0. The
    // column joins those added since StartCols did its reset.
    sectionProperties_->GetCols().AddCol(
        {width ? ReadExtent(*width) : -1, space ? ReadExtent(*space) : -1});
}

void DocumentFileHandler::StartDocGrid(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    if (!sectionProperties_)
        return;
    if (const std::u16string* value = FindValue(attributes, u"type"))
        sectionProperties_->SetGridType(context_.valueImporter.GetDocGridType(*value));
    if (const std::u16string* value = FindValue(attributes, u"linePitch"))
        sectionProperties_->SetGridLinePitch(ReadExtent(*value));
    // Unlike the line pitch this attribute is no length but a plain number, which
    // ReadCharacterPitch converts.
    if (const std::u16string* value = FindValue(attributes, u"charSpace"))
        sectionProperties_->SetGridCharacterPitch(ReadCharacterPitch(atoi_utf16(value->c_str())));
}

void DocumentFileHandler::StartType(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    if (!sectionProperties_ || !value)
        return;
    // "nextPage" and unknown words match no branch, so the section keeps the type it has.
    if (DocxImportUtils::IsContinuous(*value))
        sectionProperties_->SetSectionType(SectionProperties::CONTINUOUS);
    else if (*value == u"nextColumn")
        sectionProperties_->SetSectionType(SectionProperties::NEXT_COLUMN);
    else if (*value == u"evenPage")
        sectionProperties_->SetSectionType(SectionProperties::EVEN_PAGE);
    else if (*value == u"oddPage")
        sectionProperties_->SetSectionType(SectionProperties::ODD_PAGE);
}

void DocumentFileHandler::StartFormProt(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    if (sectionProperties_)
        sectionProperties_->SetProtected(GetOnOff(attributes));
}

void DocumentFileHandler::StartNoEndNote(std::u16string&, std::u16string&,
                                         XMLAttributes& attributes) {
    if (sectionProperties_)
        sectionProperties_->SetNoEndnote(GetOnOff(attributes));
}

void DocumentFileHandler::StartRtlGutter(std::u16string&, std::u16string&,
                                         XMLAttributes& attributes) {
    if (sectionProperties_)
        sectionProperties_->SetRightToLeftGutter(GetOnOff(attributes));
}

void DocumentFileHandler::StartTitlePg(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    if (sectionProperties_)
        sectionProperties_->SetTitlePage(GetOnOff(attributes));
}

// Properties that sections share with paragraphs and cells.

void DocumentFileHandler::StartBidi(std::u16string& prefix, std::u16string& localName,
                                    XMLAttributes& attributes) {
    // The scope must be SECTION_SCOPE only while sectionProperties_ is set, because the pointer is
    // used without a test here and in the two handlers below.
    if (GetScope() == SECTION_SCOPE)
        sectionProperties_->SetRightToLeft(GetOnOff(attributes));
    else
        ContentFileHandler::StartBidi(prefix, localName, attributes);
}

void DocumentFileHandler::StartTextDirection(std::u16string& prefix, std::u16string& localName,
                                             XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // The scope is tested before the value, so that an element without a value still reaches the
    // base class. Only in a section is it ignored here.
    if (GetScope() != SECTION_SCOPE)
        ContentFileHandler::StartTextDirection(prefix, localName, attributes);
    else if (value)
        sectionProperties_->SetTextDirection(context_.valueImporter.GetTextFlow(*value));
}

void DocumentFileHandler::StartVAlign(std::u16string& prefix, std::u16string& localName,
                                      XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // The order of the tests matters as in StartTextDirection: paragraphs and cells must get the
    // element even without a value.
    if (GetScope() != SECTION_SCOPE)
        ContentFileHandler::StartVAlign(prefix, localName, attributes);
    else if (value)
        sectionProperties_->SetVerticalAlignment(context_.valueImporter.GetVerticalJc(*value));
}

// Headers and footers.

void DocumentFileHandler::StartHeaderReference(std::u16string&, std::u16string&,
                                               XMLAttributes& attributes) {
    // Headers and footers differ only in the setters that they pass on. The lookup of the story
    // and the choice of the type are the same for both.
    SetHeaderStory(attributes, &SectionProperties::SetDefaultHeader,
                   &SectionProperties::SetEvenHeader, &SectionProperties::SetFirstHeader);
}

void DocumentFileHandler::StartFooterReference(std::u16string&, std::u16string&,
                                               XMLAttributes& attributes) {
    SetHeaderStory(attributes, &SectionProperties::SetDefaultFooter,
                   &SectionProperties::SetEvenFooter, &SectionProperties::SetFirstFooter);
}

// Links the section to the story of a header or footer. The context finds the story by the
// relationship id, and the type picks one of the three setters. A reference without an id is
// ignored, since it names no story.
void DocumentFileHandler::SetHeaderStory(const XMLAttributes& attributes, SetStory setDefault,
                                         SetStory setEven, SetStory setFirst) {
    const std::u16string* id = FindValue(attributes, u"id");
    if (!sectionProperties_ || !id)
        return;
    const std::u16string* value = FindValue(attributes, u"type");
    // Without a type the reference counts as the default one. The plus turns the enumerator into
    // an int, so both branches have the same type.
    const int type = value ? context_.valueImporter.GetHdrFtrType(*value) : +DEFAULT_HEADER;
    // A type of 3 picks setFirst and one of 2 picks setEven. A number outside 1 to 3 gives null,
    // and the reference is dropped rather than put in the place of the default one.
    const SetStory set = type == DEFAULT_HEADER ? setDefault
                         : type == FIRST_HEADER ? setFirst
                         : type == EVEN_HEADER  ? setEven
                                                : nullptr;
    if (set)
        (sectionProperties_.get()->*set)(context_.FindHeaderFooterStory(*id));
}

// The numbering of notes.

void DocumentFileHandler::StartFootnotePr(std::u16string&, std::u16string&, XMLAttributes&) {
    // Footnotes and endnotes fill the same noteFormat_, one after the other. The reset drops what
    // the element before has left, and its argument is true for footnotes and false for endnotes.
    noteFormat_.Reset(true);
}

void DocumentFileHandler::EndFootnotePr(std::u16string&, std::u16string&) {
    // The children fill noteFormat_ in either case, but a format is added to the manager only if
    // there is a section that can refer to it.
    if (sectionProperties_) {
        sectionProperties_->SetFootnoteFormat(
            document_.GetNoteManager().AddNoteFormat(noteFormat_));
    }
}

void DocumentFileHandler::StartEndnotePr(std::u16string&, std::u16string&, XMLAttributes&) {
    // Without this reset, a start or position given for the footnotes would carry over to endnotes
    // that don't give their own.
    noteFormat_.Reset(false);
}

void DocumentFileHandler::EndEndnotePr(std::u16string&, std::u16string&) {
    // This must wait for the end of the element, because the children have changed noteFormat_
    // until now.
    if (sectionProperties_)
        sectionProperties_->SetEndnoteFormat(document_.GetNoteManager().AddNoteFormat(noteFormat_));
}

// This handler and the three after it don't test for a section. They write only to noteFormat_,
// and values that no section takes are gone with the next reset.
void DocumentFileHandler::StartNumFmt(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        noteFormat_.SetNumberFormat(Narrow<uint8_t>(context_.valueImporter.GetNumFormat(*value)));
}

void DocumentFileHandler::StartNumRestart(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    // What the importer returns has to fit into a byte, here as for the number format and the
    // position.
    if (const std::u16string* value = GetValue(attributes))
        noteFormat_.SetRestart(Narrow<uint8_t>(context_.valueImporter.GetNoteNumRestart(*value)));
}

void DocumentFileHandler::StartNumStart(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    // A plain number, while the other three children hold words that the importer looks up.
    if (const std::u16string* value = GetValue(attributes))
        noteFormat_.SetStart(atoi_utf16(value->c_str()));
}

void DocumentFileHandler::StartPos(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        noteFormat_.SetPosition(Narrow<uint8_t>(context_.valueImporter.GetNotePos(*value)));
}

}  // namespace qro_write_filter

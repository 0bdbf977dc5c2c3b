/*
 * Writes the w:sectPr of a section: headers and footers first, then notes, page layout, numbering,
 * columns and grid, in the order the file format prescribes. Many values that equal the format's
 * default are left out. For headers and footers the output depends on the section before, whose
 * stories are remembered in headers_ and footers_, so sections have to be exported in document
 * order. Each reference also adds a relation through context_, whose relations must be set up by
 * then.
 */
#include "write/filter/docx/write/formats/FormatFileExporter.h"

#include "base/xml/XMLWriter.h"
#include "write/filter/CharacterPitch.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/SettingsFileExporter.h"
#include "write/filter/docx/write/WriteRelationManager.h"
#include "write/model/Document.h"
#include "write/model/Placeholder.h"
#include "write/model/Story.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/KeptSettings.h"

namespace qro_write_filter {

using qro_text::BORDER_TYPE;
using qro_write::SectionProperties;
using qro_xml::XMLElement;
using value_names::GetWord;

// Lets the same code write both headers and footers: it holds the element's name, the getters for
// the three stories and the method that makes the relation.
struct FormatFileExporter::HeaderKind {
    std::string_view element;
    int (SectionProperties::*getEven)() const;
    int (SectionProperties::*getDefault)() const;
    int (SectionProperties::*getFirst)() const;
    int (WriteRelationManager::*addReference)(int storyId);
};

namespace {

// Indexed by the section type, so the order has to follow the numbers in SectionProperties. The
// first word only keeps the index right, as NEXT_PAGE isn't written.
constexpr std::string_view SECTION_TYPES[] = {"nextPage", "nextColumn", "continuous", "evenPage",
                                              "oddPage"};

// A reference may only lead to a real header or footer. A missing story, a copied instance, a
// story of another type and a placeholder are all turned down, and then the section gets no
// reference.
bool IsHeader(const qro_write::Story* story) {
    if (!story || story->GetCopiedInstance())
        return false;
    const int type = story->GetType();
    return (type == qro_text::NODE_HEADER || type == qro_text::NODE_FOOTER) &&
           !qro_write::isPlaceholder(*story);
}

// Sections may be free while the document isn't.
bool IsProtected(const qro_write::Document& document) {
    return qro_write::findKeptSetting(document.GetDocProperties(), qro_write::DOCUMENT_PROTECTION);
}

}  // namespace

void FormatFileExporter::ExportSectionProperties(const SectionProperties& section) {
    static constexpr HeaderKind HEADERS = {"w:headerReference", &SectionProperties::GetEvenHeader,
                                           &SectionProperties::GetDefaultHeader,
                                           &SectionProperties::GetFirstHeader,
                                           &WriteRelationManager::AddHeader};
    static constexpr HeaderKind FOOTERS = {"w:footerReference", &SectionProperties::GetEvenFooter,
                                           &SectionProperties::GetDefaultFooter,
                                           &SectionProperties::GetFirstFooter,
                                           &WriteRelationManager::AddFooter};

    const XMLElement element(xml_, "w:sectPr");
    ExportHeaders(section, HEADERS, headers_);
    ExportHeaders(section, FOOTERS, footers_);
    ExportNotes("w:footnotePr", section.GetFootnoteFormat(), true);
    ExportNotes("w:endnotePr", section.GetEndnoteFormat(), false);
    const int type = section.GetSectionType();
    // The bounds also keep unknown types away from the array. NEXT_PAGE is what a missing w:type
    // means.
    if (type > SectionProperties::NEXT_PAGE && type <= SectionProperties::ODD_PAGE)
        xml_.Empty("w:type", "w:val", SECTION_TYPES[type]);
    // What the document leaves open, each program decides for itself.
    if (section.GetPageSizeGiven()) {
        const XMLElement size(xml_, "w:pgSz", "w:w", section.GetPageWidth(), "w:h",
                              section.GetPageHeight());
        // Orientation is a mark only: width and height are written as they stand and aren't
        // swapped for it.
        if (!section.GetPortrait())
            xml_.Attribute("w:orient", "landscape");
        if (section.GetPaperCode() > 0)
            xml_.Attribute("w:code", section.GetPaperCode());
    }
    if (section.GetMarginsGiven()) {
        xml_.Empty("w:pgMar", "w:top", section.GetTopMargin(), "w:right", section.GetRightMargin(),
                   "w:bottom", section.GetBottomMargin(), "w:left", section.GetLeftMargin(),
                   "w:header", section.GetHeaderDistance(), "w:footer", section.GetFooterDistance(),
                   "w:gutter", section.GetGutter());
    }
    // A negative source means none was given, while 0 is written. Testing both first avoids an
    // empty element.
    if (section.GetFirstPagePaperSource() >= 0 || section.GetOtherPagesPaperSource() >= 0) {
        const XMLElement source(xml_, "w:paperSrc");
        if (section.GetFirstPagePaperSource() >= 0)
            xml_.Attribute("w:first", section.GetFirstPagePaperSource());
        if (section.GetOtherPagesPaperSource() >= 0)
            xml_.Attribute("w:other", section.GetOtherPagesPaperSource());
    }
    ExportPageBorders(section);
    ExportLineNumbers(section);
    ExportPageNumbers(section);
    ExportColumns(section.GetCols());
    // Under document protection a section counts as protected unless it says otherwise. So the
    // flag is written, as off, only for a free section in a protected document.
    ExportFlag("w:formProt", !section.GetProtected() && IsProtected(document_), false);
    ExportWord("w:vAlign", section.GetVerticalAlignment() != SectionProperties::ALIGN_TOP,
               GetWord(value_names::VERTICAL_JC, section.GetVerticalAlignment()));
    ExportFlag("w:noEndnote", section.GetNoEndnote(), true);
    ExportFlag("w:titlePg", section.GetTitlePage(), true);
    ExportWord("w:textDirection", section.GetTextDirection() != 0,
               GetWord(value_names::TEXT_FLOW, section.GetTextDirection()));
    ExportFlag("w:bidi", section.GetRightToLeft(), true);
    ExportFlag("w:rtlGutter", section.GetRightToLeftGutter(), true);
    ExportGrid(section);
}

// Headers keep their text while the option that shows them is off.
void FormatFileExporter::ExportHeaders(const SectionProperties& section, const HeaderKind& kind,
                                       HeaderStories& previous) {
    // A section without its own even or default reference takes over the one before it, so only a
    // changed story is written. With 4 and 5 before and 4 and 7 now, only the default reference to
    // 7 goes out.
    const HeaderStories stories = {(section.*kind.getEven)(), (section.*kind.getDefault)()};
    if (stories.even != previous.even)
        ExportHeaderReference(kind, "even", stories.even);
    if (stories.others != previous.others)
        ExportHeaderReference(kind, "default", stories.others);
    // The first-page story isn't remembered, so its reference is written for each section that has
    // one, whether or not the title page is on.
    ExportHeaderReference(kind, "first", (section.*kind.getFirst)());
    previous = stories;
}

void FormatFileExporter::ExportHeaderReference(const HeaderKind& kind, std::string_view type,
                                               int storyId) {
    // The id is checked before the story is looked up, and both before the relation is made, so
    // that no relation is left without a reference.
    if (storyId < 0 || !IsHeader(document_.GetStory(storyId)))
        return;
    const int number = (context_.relations->*kind.addReference)(storyId);
    xml_.Empty(kind.element, "w:type", type, "r:id", "rId" + std::to_string(number));
}

void FormatFileExporter::ExportNotes(std::string_view name, int noteFormatIndex, bool footnotes) {
    const qro_write::NoteFormat* format = document_.GetNoteManager().GetNoteFormat(noteFormatIndex);
    if (!format)
        return;
    const XMLElement element(xml_, name);
    ExportNoteFormat(xml_, *format, footnotes);
}

void FormatFileExporter::ExportPageBorders(const SectionProperties& section) {
    constexpr Side SIDES[] = {
        {"w:top", BORDER_TYPE::TOP},
        {"w:left", BORDER_TYPE::LEFT},
        {"w:bottom", BORDER_TYPE::BOTTOM},
        {"w:right", BORDER_TYPE::RIGHT},
    };
    const qro_text::Border* border = Find(formats_.GetBorders(), section.GetPageBorder());
    if (!border)
        return;
    const XMLElement element(xml_, "w:pgBorders");
    // Only deviations are written here: in front of the text and on all pages are what missing
    // attributes mean. w:offsetFrom is given in either case.
    if (section.GetPageBorderDepth() == SectionProperties::BEHIND_TEXT)
        xml_.Attribute("w:zOrder", "back");
    if (section.GetPageBorderDisplay() == SectionProperties::FIRST_PAGE)
        xml_.Attribute("w:display", "firstPage");
    else if (section.GetPageBorderDisplay() == SectionProperties::ALL_BUT_FIRST_PAGE)
        xml_.Attribute("w:display", "notFirstPage");
    const bool fromPage = section.GetPageBorderOffsetFrom() == SectionProperties::FROM_PAGE_EDGE;
    xml_.Attribute("w:offsetFrom", fromPage ? "page" : "text");
    ExportSides(*border, SIDES);
}

void FormatFileExporter::ExportLineNumbers(const SectionProperties& section) {
    const qro_xml::XMLOptionalElement element(xml_, "w:lnNumType");
    // Each attribute is left out at its default, which may leave none at all; hence the optional
    // element. Restarting on each page is the default and has no branch below.
    if (section.GetLineNumberCountBy() > 0)
        xml_.Attribute("w:countBy", section.GetLineNumberCountBy());
    if (section.GetLineNumberStart() > 1)
        xml_.Attribute("w:start", section.GetLineNumberStart());
    if (section.GetLineNumberDistance() > 0)
        xml_.Attribute("w:distance", section.GetLineNumberDistance());
    if (section.GetLineNumberRestart() == SectionProperties::RESTART_EACH_SECTION)
        xml_.Attribute("w:restart", "newSection");
    else if (section.GetLineNumberRestart() == SectionProperties::RESTART_NEVER)
        xml_.Attribute("w:restart", "continuous");
}

void FormatFileExporter::ExportPageNumbers(const SectionProperties& section) {
    const qro_xml::XMLOptionalElement element(xml_, "w:pgNumType");
    if (section.GetPageNumberFormat() != 0) {
        xml_.Attribute("w:fmt", GetWord(value_names::NUM_FORMAT, section.GetPageNumberFormat()));
    }
    // 0 is a valid first page number, so only a negative value means that the numbering goes on
    // from the section before.
    if (section.GetPageNumberStart() >= 0)
        xml_.Attribute("w:start", section.GetPageNumberStart());
    if (section.GetChapterStyle() > 0)
        xml_.Attribute("w:chapStyle", section.GetChapterStyle());
    if (section.GetChapterSeparator() != SectionProperties::HYPHEN) {
        xml_.Attribute("w:chapSep",
                       GetWord(value_names::CHAPTER_SEP, section.GetChapterSeparator()));
    }
}

void FormatFileExporter::ExportColumns(const qro_write::Cols& columns) {
    const XMLElement element(xml_, "w:cols");
    if (columns.GetCount() != 1)
        xml_.Attribute("w:num", columns.GetCount());
    if (columns.GetSeparator())
        xml_.Attribute("w:sep", true);
    xml_.Attribute("w:space", columns.GetSpace());
    // With equal widths the count and the common space say everything; single w:col elements are
    // needed only for unequal ones.
    if (columns.GetEqualWidth())
        return;
    xml_.Attribute("w:equalWidth", false);
    for (int index = 0; index < columns.GetColCount(); ++index) {
        const qro_write::Col& column = *columns.GetCol(index);
        const XMLElement single(xml_, "w:col");
        // A negative width or space means not given; 0 is written.
        if (column.GetWidth() >= 0)
            xml_.Attribute("w:w", column.GetWidth());
        if (column.GetSpaceAfter() >= 0)
            xml_.Attribute("w:space", column.GetSpaceAfter());
    }
}

void FormatFileExporter::ExportGrid(const SectionProperties& section) {
    const XMLElement element(xml_, "w:docGrid");
    if (section.GetGridType() != SectionProperties::GRID_DEFAULT)
        xml_.Attribute("w:type", GetWord(value_names::DOC_GRID_TYPE, section.GetGridType()));
    xml_.Attribute("w:linePitch", section.GetGridLinePitch());
    // A converted pitch of 0 adds nothing to the characters and is left out, while the line pitch
    // is written even when it is 0.
    if (const int charSpace = WriteCharacterPitch(section.GetGridCharacterPitch()))
        xml_.Attribute("w:charSpace", charSpace);
}

}  // namespace qro_write_filter

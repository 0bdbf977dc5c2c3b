/*
 * Writes the settings part of a DOCX package from the properties of the document. ExportPart walks
 * the table ELEMENTS, which pairs element names with member functions, so the table fixes the
 * order of the output and each function decides whether its element appears. Plain values go
 * through templates that take a getter, and the others have a function of their own. Settings kept
 * from a file lie in a flat list, from which FindKept cuts out one with its contents.
 * ExportTemplate adds an address to the relations of the context, so the relationships of this
 * part have to be written after ExportPart.
 */
#include "write/filter/docx/write/SettingsFileExporter.h"

#include <algorithm>

#include "base/Saturate.h"
#include "base/xml/XMLWriter.h"
#include "common/LangCode.h"
#include "common/colors/ThemeManager.h"
#include "math/filter/OMathValueNames.h"
#include "math/model/MathProperties.h"
#include "openxml/EncryptedOpenXMLManager.h"
#include "write/filter/docx/names/CompatibilityOptions.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportConstants.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/KeptElementExporter.h"
#include "write/filter/docx/write/WriteRelationManager.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_write::DocProperties;
using qro_write::NoteFormat;
using qro_xml::XMLElement;

namespace {

// N comes from the array, so the range follows when a word is added. A code outside it gives the
// first word instead of reading past the end: with four words, both -1 and 4 give words[0].
template <size_t N>
const char* GetWord(const char* const (&words)[N], int code) {
    return words[code >= 0 && code < static_cast<int>(N) ? code : 0];
}

}  // namespace

// In the order that the standard wants.
const SettingsFileExporter::Element SettingsFileExporter::ELEMENTS[] = {
#define QRO_FLAG(name, Name) \
    {"w:" #name, &SettingsFileExporter::ExportFlag<&DocProperties::Get##Name>},
#define QRO_NO_FLAG(name, Name) \
    {"w:" #name, &SettingsFileExporter::ExportInvertedFlag<&DocProperties::Get##Name>},
#define QRO_NUMBER(name, Name) \
    {"w:" #name, &SettingsFileExporter::ExportNumber<&DocProperties::Get##Name>},
#define QRO_POSITIVE(name, Name) \
    {"w:" #name, &SettingsFileExporter::ExportPositiveNumber<&DocProperties::Get##Name>},
#define QRO_TEXT(name, Name) \
    {"w:" #name, &SettingsFileExporter::ExportText<&DocProperties::Get##Name>},
#define QRO_KEPT(name) {"w:" #name, &SettingsFileExporter::ExportKept},
#define QRO_OTHER(name, Name) {name, &SettingsFileExporter::Export##Name},
    // clang-format off
    QRO_OTHER("w:writeProtection", WriteProtection)
    QRO_OTHER("w:view", View)
    QRO_OTHER("w:zoom", Zoom)
    QRO_FLAG(removePersonalInformation, RemovePersonalInformation)
    QRO_KEPT(removeDateAndTime)
    QRO_FLAG(doNotDisplayPageBoundaries, DoNotDisplayPageBoundaries)
    QRO_FLAG(displayBackgroundShape, DisplayBackgroundShape)
    QRO_FLAG(printPostScriptOverText, PrintPostScriptOverText)
    QRO_FLAG(printFractionalCharacterWidth, PrintFractionalCharacterWidth)
    QRO_FLAG(printFormsData, PrintFormsData)
    QRO_FLAG(embedTrueTypeFonts, EmbedTrueTypeFonts)
    QRO_NO_FLAG(embedSystemFonts, NoSystemFonts)
    QRO_KEPT(saveSubsetFonts)
    QRO_FLAG(saveFormsData, SaveFormsData)
    QRO_FLAG(mirrorMargins, MirrorMargins)
    QRO_FLAG(alignBordersAndEdges, AlignBordersAndEdges)
    QRO_FLAG(bordersDoNotSurroundHeader, BordersDoNotSurroundHeader)
    QRO_FLAG(bordersDoNotSurroundFooter, BordersDoNotSurroundFooter)
    QRO_FLAG(gutterAtTop, GutterAtTop)
    QRO_FLAG(hideSpellingErrors, HideSpellingErrors)
    QRO_FLAG(hideGrammaticalErrors, HideGrammaticalErrors)
    QRO_OTHER("w:proofState", ProofState)
    QRO_FLAG(formsDesign, FormsDesign)
    QRO_OTHER("w:attachedTemplate", Template)
    QRO_KEPT(stylePaneFormatFilter)
    QRO_KEPT(stylePaneSortMethod)
    QRO_OTHER("w:documentType", DocumentType)
    QRO_OTHER("w:revisionView", RevisionView)
    QRO_FLAG(trackRevisions, TrackRevisions)
    QRO_KEPT(doNotTrackMoves)
    QRO_KEPT(doNotTrackFormatting)
    {"w:documentProtection", &SettingsFileExporter::ExportProtection},
    QRO_FLAG(autoFormatOverride, AutoFormatOverride)
    QRO_KEPT(styleLockTheme)
    QRO_KEPT(styleLockQFSet)
    QRO_NUMBER(defaultTabStop, DefaultTabStop)
    QRO_FLAG(autoHyphenation, AutoHyphenation)
    QRO_POSITIVE(consecutiveHyphenLimit, ConsecutiveHyphenLimit)
    QRO_POSITIVE(hyphenationZone, HyphenationZone)
    QRO_FLAG(doNotHyphenateCaps, DoNotHyphenateCaps)
    QRO_FLAG(showEnvelope, ShowEnvelope)
    QRO_POSITIVE(summaryLength, SummaryLength)
    QRO_TEXT(clickAndTypeStyle, ClickAndTypeStyle)
    QRO_TEXT(defaultTableStyle, DefaultTableStyle)
    QRO_FLAG(evenAndOddHeaders, EvenAndOddHeaders)
    QRO_FLAG(bookFoldRevPrinting, BookFoldRevPrinting)
    QRO_FLAG(bookFoldPrinting, BookFoldPrinting)
    QRO_POSITIVE(bookFoldPrintingSheets, BookFoldPrintingSheets)
    QRO_POSITIVE(drawingGridHorizontalSpacing, DrawingGridHorizontalSpacing)
    QRO_POSITIVE(drawingGridVerticalSpacing, DrawingGridVerticalSpacing)
    QRO_NUMBER(displayHorizontalDrawingGridEvery, DisplayHorizontalDrawingGridEvery)
    QRO_NUMBER(displayVerticalDrawingGridEvery, DisplayVerticalDrawingGridEvery)
    QRO_NO_FLAG(doNotUseMarginsForDrawingGridOrigin, UseMarginsForGridOrigin)
    QRO_POSITIVE(drawingGridHorizontalOrigin, DrawingGridHorizontalOrigin)
    QRO_POSITIVE(drawingGridVerticalOrigin, DrawingGridVerticalOrigin)
    QRO_FLAG(doNotShadeFormData, DoNotShadeFormData)
    QRO_NO_FLAG(noPunctuationKerning, PunctuationKerning)
    QRO_OTHER("w:characterSpacingControl", CharacterSpacing)
    QRO_FLAG(printTwoOnOne, PrintTwoOnOne)
    QRO_FLAG(strictFirstAndLastChars, StrictFirstAndLastChars)
    {"w:noLineBreaksAfter", &SettingsFileExporter::ExportLineBreakRule<
        &DocProperties::GetNoLineBreaksAfter, &DocProperties::GetNoLineBreaksAfterLanguage>},
    {"w:noLineBreaksBefore", &SettingsFileExporter::ExportLineBreakRule<
        &DocProperties::GetNoLineBreaksBefore, &DocProperties::GetNoLineBreaksBeforeLanguage>},
    QRO_FLAG(savePreviewPicture, SavePreviewPicture)
    QRO_NO_FLAG(doNotValidateAgainstSchema, ValidateAgainstSchema)
    QRO_FLAG(saveInvalidXml, SaveInvalidXml)
    QRO_FLAG(ignoreMixedContent, IgnoreMixedContent)
    QRO_FLAG(alwaysShowPlaceholderText, AlwaysShowPlaceholderText)
    QRO_KEPT(doNotDemarcateInvalidXml)
    QRO_KEPT(saveXmlDataOnly)
    QRO_FLAG(useXSLTWhenSaving, UseXSLTWhenSaving)
    QRO_FLAG(showXMLTags, ShowXMLTags)
    QRO_FLAG(alwaysMergeEmptyNamespace, AlwaysMergeEmptyNamespace)
    QRO_KEPT(updateFields)
    QRO_OTHER("w:footnotePr", Footnotes)
    QRO_OTHER("w:endnotePr", Endnotes)
    QRO_OTHER("w:compat", Compat)
    QRO_KEPT(docVars)
    QRO_OTHER("m:mathPr", Math)
    QRO_TEXT(attachedSchema, AttachedSchema)
    QRO_OTHER("w:themeFontLang", ThemeFontLanguages)
    QRO_KEPT(clrSchemeMapping)
    QRO_KEPT(doNotIncludeSubdocsInStats)
    QRO_KEPT(doNotAutoCompressPictures)
    QRO_KEPT(forceUpgrade)
    QRO_KEPT(captions)
    QRO_KEPT(decimalSymbol)
    QRO_KEPT(listSeparator)
// clang-format on
#undef QRO_FLAG
#undef QRO_NO_FLAG
#undef QRO_NUMBER
#undef QRO_POSITIVE
#undef QRO_TEXT
#undef QRO_KEPT
#undef QRO_OTHER
};

// Only references are kept, so the document, the context and the writer must outlive the exporter.
// The context is read while the elements are written, so what is entered in it until then still
// counts.
SettingsFileExporter::SettingsFileExporter(const qro_write::Document& document,
                                           const DocxExportContext& context,
                                           qro_xml::XMLWriter& xml)
    : document_(document), properties_(document.GetDocProperties()), context_(context), xml_(xml) {}

void SettingsFileExporter::InitNamespace() {
    using Names = DocxExportConstants;
    // They are declared once on the root, so that the elements inside can use the prefixes without
    // declaring them again.
    for (const auto& declared :
         {Names::NS_MarkupCompatibility, Names::NS_Office, Names::NS_Relationships, Names::NS_Math,
          Names::NS_Vml, Names::NS_Word, Names::NS_WordprocessingML2006,
          Names::NS_WordprocessingML2010, Names::NS_SchemaLibrary})
        xml_.Namespace(declared);
}

// The root has to be open before the namespaces are declared, and they must be there before the
// first child is written.
void SettingsFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("w:settings");
    InitNamespace();
}

void SettingsFileExporter::ExportPart() {
    StartDocument();
    // Each function gets the name from its row, which lets one function serve many rows. A new
    // setting needs its row at the right place, because nothing sorts the elements later.
    for (const Element& element : ELEMENTS)
        (this->*element.write)(element.name);
    EndDocument();
}

void SettingsFileExporter::EndDocument() {
    xml_.EndDocument();
}

// Get is a pointer to a getter, fixed at compile time, so each instance has the plain signature
// that the table needs. The bare element means true, and false is told by leaving it out.
template <auto Get>
void SettingsFileExporter::ExportFlag(std::string_view name) {
    if ((properties_.*Get)())
        xml_.Empty(name);
}

// For elements that say the opposite of the property: if GetPunctuationKerning gives false,
// w:noPunctuationKerning is written, and if it gives true, nothing is.
template <auto Get>
void SettingsFileExporter::ExportInvertedFlag(std::string_view name) {
    if (!(properties_.*Get)())
        xml_.Empty(name);
}

// Zero is a value here and is written: a default tab stop of 0 gives w:val="0", while -1 leaves
// the element out.
template <auto Get>
void SettingsFileExporter::ExportNumber(std::string_view name) {
    // None of these may be negative.
    if (const auto value = (properties_.*Get)(); value >= 0)
        xml_.Empty(name, "w:val", value);
}

// For settings where zero means that nothing was set. A hyphenation zone of 360 is passed on to
// ExportNumber, and one of 0 is left out.
template <auto Get>
void SettingsFileExporter::ExportPositiveNumber(std::string_view name) {
    if ((properties_.*Get)() > 0)
        ExportNumber<Get>(name);
}

// An empty text counts as not set, so no element with an empty value is written.
template <auto Get>
void SettingsFileExporter::ExportText(std::string_view name) {
    const std::u16string& text = (properties_.*Get)();
    if (!text.empty())
        xml_.Empty(name, "w:val", text);
}

// The characters decide alone: a language without characters writes nothing, as there would be no
// rule for it to apply to.
template <auto GetCharacters, auto GetLanguage>
void SettingsFileExporter::ExportLineBreakRule(std::string_view name) {
    const std::u16string& characters = (properties_.*GetCharacters)();
    if (!characters.empty())
        xml_.Empty(name, "w:lang", qro_common::LangCode::GetLang((properties_.*GetLanguage)()),
                   "w:val", characters);
}

// With all that is in it; empty when there is none.
std::span<const qro_write::KeptElement> SettingsFileExporter::FindKept(
    std::string_view name) const {
    // The list holds a parent before its children, and depth tells how far down an element lies.
    // Depth 0 therefore begins a new setting.
    const std::span<const qro_write::KeptElement> kept(properties_.GetKeptSettings());
    const auto isOutermost = [](const qro_write::KeptElement& element) {
        return element.depth == 0;
    };
    // The name comes with its prefix and the list is without, so the first two characters are
    // dropped: "w:captions" finds "captions". A child of the same name is passed over, and of
    // several outermost ones the first is taken.
    const auto element = std::ranges::find_if(kept, [&](const qro_write::KeptElement& element) {
        return isOutermost(element) && name.substr(2) == element.name;
    });
    // Must come before the search below, which begins one behind the element found.
    if (element == kept.end())
        return {};
    // The range runs up to the next outermost element, or to the end of the list. With the depths
    // 0, 1, 2, 1, 0 and a match on the first, it covers four elements. It points into the
    // properties and holds only as long as their list stays unchanged.
    return {element, std::find_if(element + 1, kept.end(), isOutermost)};
}

void SettingsFileExporter::ExportKept(std::string_view name) {
    ExportKeptElements(xml_, FindKept(name));
}

// Nobody could fill in a form without its controls. The rest stays, so that its maker can lock it
// again.
void SettingsFileExporter::ExportProtection(std::string_view name) {
    const auto kept = FindKept(name);
    // A copy, because the properties are const and the change below is meant for the output alone.
    qro_write::KeptElements protection(kept.begin(), kept.end());
    // Looks at the attributes of the outermost element only. It uses front(), so it may be called
    // only when protection isn't empty.
    const auto find = [&](std::string_view attribute) -> std::u16string* {
        for (auto& [key, value] : protection.front().attributes) {
            if (key == attribute)
                return &value;
        }
        return nullptr;
    };
    if (context_.lacksControls && !protection.empty()) {
        // Only protection for filling in forms is lifted: "forms" with an enforcement of "1" goes
        // out with "0", while "readOnly" keeps what it had. Without an enforcement attribute
        // nothing changes, since protection isn't enforced then.
        const std::u16string* kind = find("edit");
        std::u16string* isEnforced = find("enforcement");
        if (kind && *kind == u"forms" && isEnforced)
            *isEnforced = u"0";
    }
    ExportKeptElements(xml_, protection);
}

// Whoever doesn't know the password of a document leaves it as it was.
void SettingsFileExporter::ExportWriteProtection(std::string_view name) {
    // Both numbers go into the hash and into the attributes below. They have to agree, because a
    // reader repeats the calculation from the attributes to check a password.
    constexpr int SHA_1 = 4;
    constexpr int SPINS = 100000;
    const std::u16string& password = properties_.GetWriteProtectionPassword();
    // Without a password in the properties, the element goes back with the hash and salt that were
    // kept.
    if (password.empty())
        return ExportKept(name);
    std::u16string salt;
    std::u16string hash;
    // Fills salt and hash, which are written together at the end; either is useless without the
    // other.
    qro_filter_import_openxml::EncryptedOpenXMLManager::CreatePasswordHash(password, SHA_1, SPINS,
                                                                           salt, hash);
    const XMLElement element(xml_, name);
    // Only the recommendation to open the document read-only is taken over. The kept hash and salt
    // belong to the former password and would contradict the new ones.
    for (const qro_write::KeptElement& kept : FindKept(name)) {
        for (const auto& [attribute, value] : kept.attributes) {
            if (attribute == "recommended")
                xml_.Attribute("w:recommended", std::u16string_view(value));
        }
    }
    xml_.Attribute("w:cryptProviderType", "rsaFull");
    xml_.Attribute("w:cryptAlgorithmClass", "hash");
    xml_.Attribute("w:cryptAlgorithmType", "typeAny");
    xml_.Attribute("w:cryptAlgorithmSid", SHA_1);
    xml_.Attribute("w:cryptSpinCount", SPINS);
    xml_.Attribute("w:hash", hash);
    xml_.Attribute("w:salt", salt);
}

void SettingsFileExporter::ExportView(std::string_view name) {
    // The code of the view is the index, so the words must stay in the order of the constants in
    // DocProperties.
    constexpr const char* WORDS[] = {"none", "print", "outline", "masterPages", "normal", "web"};
    // Print view is left out. A code without a word becomes "none" through GetWord.
    if (properties_.GetView() != DocProperties::VIEW_PRINT)
        xml_.Empty(name, "w:val", GetWord(WORDS, properties_.GetView()));
}

void SettingsFileExporter::ExportZoom(std::string_view name) {
    constexpr const char* WORDS[] = {"none", "fullPage", "bestFit", "textFit"};
    constexpr int FULL_SIZE = 100;
    // Brings a percentage beyond the range of int to its limit.
    const int percent = qro_base::SaturateToInt(properties_.GetZoomPercent());
    const int type = properties_.GetZoomType();
    // Neither a size nor a way of fitting is known, so there is nothing to write.
    if (percent <= 0 && type == DocProperties::ZOOM_NONE)
        return;
    const XMLElement zoom(xml_, name);
    if (type != DocProperties::ZOOM_NONE)
        xml_.Attribute("w:val", GetWord(WORDS, type));
    // The percentage is written even where only the fit is known, since the standard requires it.
    // Type 2 with 0 percent gives "bestFit" and 100; no type with 150 percent gives only 150.
    xml_.Attribute("w:percent", percent > 0 ? percent : FULL_SIZE);
}

void SettingsFileExporter::ExportProofState(std::string_view name) {
    // Written in both cases: "clean" tells a reader that the text has been checked, which leaving
    // the element out would not.
    xml_.Empty(name, "w:spelling", properties_.GetSpellingDirty() ? "dirty" : "clean", "w:grammar",
               properties_.GetGrammarDirty() ? "dirty" : "clean");
}

// "linkStyles" asks for the styles of the template. Without one, other programs would take their
// own.
void SettingsFileExporter::ExportTemplate(std::string_view name) {
    using Kind = qro_filter_import_openxml::OpenXMLExportRelsManager::AddressKind;
    const std::u16string& address = properties_.GetAttachedTemplate();
    // Without relations there is no id to give, and an element without one would lead nowhere.
    if (address.empty() || !context_.relations)
        return;
    // The number returned is the one under which RelationshipFileExporter writes the address, so
    // both sides build the same "rId" from it.
    const int number = context_.relations->AddAddress(Kind::TEMPLATE, address);
    xml_.Empty(name, "r:id", "rId" + std::to_string(number));
    // It has no row in ELEMENTS because it depends on the template and has to follow it directly.
    if (properties_.GetLinkStyles())
        xml_.Empty("w:linkStyles");
}

void SettingsFileExporter::ExportDocumentType(std::string_view name) {
    const int type = properties_.GetDocumentType();
    // Knows three outcomes: no element, "letter", and "eMail" for whatever type is left.
    if (type != DocProperties::TYPE_NOT_SPECIFIED)
        xml_.Empty(name, "w:val", type == DocProperties::TYPE_LETTER ? "letter" : "eMail");
}

void SettingsFileExporter::ExportRevisionView(std::string_view name) {
    const std::pair<const char*, bool> shown[] = {
        {"w:markup", properties_.GetRevisionViewMarkup()},
        {"w:comments", properties_.GetRevisionViewComments()},
        {"w:insDel", properties_.GetRevisionViewInsertionsAndDeletions()},
        {"w:formatting", properties_.GetRevisionViewFormatting()},
        {"w:inkAnnotations", properties_.GetRevisionViewInkAnnotations()},
    };
    const qro_xml::XMLOptionalElement view(xml_, name);
    // A missing attribute means shown, so only what is hidden is named. If just the comments are
    // hidden, w:comments="false" is the one attribute written.
    for (const auto& [kind, isShown] : shown) {
        if (!isShown)
            xml_.Attribute(kind, "false");
    }
}

void SettingsFileExporter::ExportCharacterSpacing(std::string_view name) {
    constexpr const char* WORDS[] = {"doNotCompress", "compressPunctuation",
                                     "compressPunctuationAndJapaneseKana"};
    // Written even for the usual case, where the word is "doNotCompress"; a code without a word
    // gives the same.
    xml_.Empty(name, "w:val", GetWord(WORDS, properties_.GetCharacterSpacingControl()));
}

// The list in the context must be filled by now. If it were still empty, the notes would count as
// absent and their separators would be missing.
void SettingsFileExporter::ExportFootnotes(std::string_view name) {
    ExportNotes(name, "w:footnote", properties_.GetFootnoteFormat(), !context_.footnotes.empty());
}

void SettingsFileExporter::ExportEndnotes(std::string_view name) {
    ExportNotes(name, "w:endnote", properties_.GetEndnoteFormat(), !context_.endnotes.empty());
}

void SettingsFileExporter::ExportNotes(std::string_view name, std::string_view separator,
                                       int format, bool hasNotes) {
    // The ids of the lines above notes, as the notes parts have them.
    constexpr int SEPARATORS[] = {-1, 0};
    // Null when no format belongs to the number. Format and notes are independent, so either can
    // be there without the other.
    const NoteFormat* noteFormat = document_.GetNoteManager().GetNoteFormat(format);
    // The format may be there before the first note.
    if (!noteFormat && !hasNotes)
        return;
    const XMLElement notes(xml_, name);
    // The element name of the separator also tells which kind of notes this is. The format goes
    // first, as the standard wants it before the separators.
    if (noteFormat)
        ExportNoteFormat(xml_, *noteFormat, separator == "w:footnote");
    // The separators are only referred to here. Without notes, the ids would point to nothing.
    if (!hasNotes)
        return;
    for (const int id : SEPARATORS)
        xml_.Empty(separator, "w:id", id);
}

void ExportNoteFormat(qro_xml::XMLWriter& xml, const NoteFormat& format, bool footnotes) {
    // A code for which the table has no word gives an empty one, and its element is then left out
    // rather than written with an empty value.
    const auto write = [&xml](std::string_view name, std::u16string_view word) {
        if (!word.empty())
            xml.Empty(name, "w:val", word);
    };
    // Endnotes can only stand behind their text.
    if (footnotes || format.GetPosition() >= NoteFormat::SECTION_END)
        write("w:pos", value_names::GetWord(value_names::NOTE_POS, format.GetPosition()));
    write("w:numFmt", value_names::GetWord(value_names::NUM_FORMAT, format.GetNumberFormat()));
    // Starting at 1 and counting on through the document are the defaults, so only something else
    // is written: a start of 5 gives w:numStart with 5.
    if (format.GetStart() != 1)
        xml.Empty("w:numStart", "w:val", format.GetStart());
    if (format.GetRestart() != NoteFormat::CONTINUOUS)
        write("w:numRestart", value_names::GetWord(value_names::NOTE_RESTART, format.GetRestart()));
}

void SettingsFileExporter::ExportCompat(std::string_view name) {
    // Used only for a document that didn't come from a file.
    constexpr std::pair<const char*, int> SETTINGS[] = {
        {"compatibilityMode", 14},
        {"overrideTableStyleFontSizeAndJustification", 1},
        {"enableOpenTypeFeatures", 1},
        {"doNotFlipMirrorIndents", 1},
    };
    const qro_write::CompatibilityProperties* given = properties_.GetCompatibilityProperties();
    // A document may have no such properties. MakeUnsaid then stands in for them, so that the loop
    // below needs no test for null.
    const auto options = given ? *given : qro_write::CompatibilityProperties::MakeUnsaid();
    const XMLElement compat(xml_, name);
    // Each option brings its getter along, and only those that are on get an element.
    for (const CompatibilityOption& option : COMPATIBILITY_OPTIONS) {
        if ((options.*option.get)())
            xml_.Empty(option.name);
    }
    // They change where lines and tables stand, so a document keeps its own.
    if (document_.GetSummaryProperties().GetGivenByFile()) {
        // There may be several of these, and FindKept would stop at the first, so the list is
        // searched here. They are kept as outermost elements but belong inside w:compat. Each is
        // passed as a range of one, without children.
        for (const qro_write::KeptElement& setting : properties_.GetKeptSettings()) {
            if (setting.depth == 0 && setting.name == "compatSetting")
                ExportKeptElements(xml_, {&setting, 1});
        }
        // A file that had none gets none: adding the settings below could move its lines and
        // tables.
        return;
    }
    for (const auto& [setting, value] : SETTINGS)
        xml_.Empty("w:compatSetting", "w:name", setting, "w:uri",
                   "http://schemas.microsoft.com/office/word", "w:val", value);
}

void SettingsFileExporter::ExportMath(std::string_view name) {
    namespace words = qro_math_filter::value_names;
    const qro_math::MathProperties& math = document_.GetMathProperties();
    // Takes words, numbers and truth values alike, so the elements below differ only in name and
    // value. They are written in the order of the standard.
    const auto write = [this](std::string_view property, const auto& value) {
        xml_.Empty(property, "m:val", value);
    };
    const XMLElement properties(xml_, name);
    // The font is the only property that can be left out; the others go out with whatever value
    // they have.
    if (!math.mathFont.empty())
        write("m:mathFont", math.mathFont);
    write("m:brkBin", words::GetWord(words::BREAK_ON_BINARY_OPERATORS, math.binaryBreak));
    write("m:brkBinSub",
          words::GetWord(words::BREAK_ON_BINARY_SUBTRACTION, math.binarySubtractionBreak));
    write("m:smallFrac", math.smallFraction);
    write("m:dispDef", math.displayDefault);
    write("m:lMargin", math.leftMargin);
    write("m:rMargin", math.rightMargin);
    write("m:defJc", words::GetWord(words::DEFAULT_JUSTIFICATION, math.defaultJustification));
    write("m:preSp", math.preSpacing);
    write("m:postSp", math.postSpacing);
    write("m:interSp", math.interEquationSpacing);
    write("m:intraSp", math.intraEquationSpacing);
    // One excludes the other.
    if (math.wrapRight)
        write("m:wrapRight", true);
    else
        write("m:wrapIndent", math.wrapIndent);
    // Integrals and other large operators share one table of words, but each has its own setting.
    write("m:intLim", words::GetWord(words::LIMIT_LOCATION, math.integralLimitLocation));
    write("m:naryLim", words::GetWord(words::LIMIT_LOCATION, math.naryLimitLocation));
}

void SettingsFileExporter::ExportThemeFontLanguages(std::string_view name) {
    using qro_common::RunLanguage;
    const RunLanguage& languages = document_.GetThemeManager().GetNamedFontLanguages();
    const qro_xml::XMLOptionalElement element(xml_, name);
    // The name here is that of the attribute and hides the one of the element. A script without a
    // language tag gets no attribute, so a reader applies its own default.
    const auto write = [&](std::string_view name, RunLanguage::SCRIPT script) {
        if (const std::string_view tag = languages.GetTag(script); !tag.empty())
            xml_.Attribute(name, tag);
    };
    write("w:val", RunLanguage::LATIN);
    write("w:eastAsia", RunLanguage::EAST_ASIAN);
    write("w:bidi", RunLanguage::COMPLEX_SCRIPT);
}

}  // namespace qro_write_filter

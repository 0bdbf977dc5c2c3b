/*
 * Reads the settings part of a document into its properties, note formats, theme languages and
 * equation properties. The constructor fills a table that maps element names to handlers, and
 * StartTag and EndTag pass tags on to it unless the element keeper has an element open. Settings
 * that the properties have no place for go to the keeper and are handed over in EndSettings.
 * Compatibility options and note formats are gathered in members between a start and an end tag,
 * so those handlers depend on the order start, children, end. The remaining handlers write their
 * values at once.
 */
#include "write/filter/docx/read/SettingsFileHandler.h"
#include "write/filter/docx/names/CompatibilityOptions.h"

#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "common/LangCode.h"
#include "common/colors/ThemeManager.h"
#include "math/filter/OMathValueNames.h"
#include "math/model/MathProperties.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_filter {

using qro_base::atoi_utf16;
using qro_math::MathProperties;
using qro_write::CompatibilityProperties;
using qro_write::DocProperties;
using Handler = SettingsFileHandler;
namespace math_names = qro_math_filter::value_names;

namespace {

// 0 for an unknown tag.
uint16_t ReadLanguage(const std::u16string& tag) {
    // The temporary UTF-8 string lives until the end of the full expression, so its c_str() is
    // valid during the call.
    return qro_common::LangCode::GetLangCode(qro_base::ToUtf8(tag).c_str());
}

}  // namespace

// The table has to be complete before the first tag arrives, so it is built here. The handler
// writes into the given document, not into a result of its own.
SettingsFileHandler::SettingsFileHandler(qro_xml::XMLSource& source, qro_write::Document& document,
                                         DocxFilterContext& context)
    : XMLSourceHandler(source),
      context_(context),
      properties_(document.GetDocProperties()),
      noteManager_(document.GetNoteManager()),
      themeManager_(document.GetThemeManager()),
      mathProperties_(document.GetMathProperties()) {
    // The children of these have names that are also those of settings.
    for (const char16_t* name :
         {u"endnote", u"footnote", u"hdrShapeDefaults", u"readModeInkLockDown", u"rsids",
          u"schemaLibrary", u"shapeDefaults", u"smartTagType"}) {
        elements_.Add(name, &Handler::StartUnsupportedTag);
    }
    // These have no handler that reads their values. They are recorded with their attributes and
    // children, so that a later save can write them again. To start reading one of them, take its
    // name out of this list and give it an entry in AddPropertyElements.
    for (const char16_t* name : {u"captions",
                                 u"clrSchemeMapping",
                                 u"decimalSymbol",
                                 u"doNotAutoCompressPictures",
                                 u"doNotDemarcateInvalidXml",
                                 u"doNotIncludeSubdocsInStats",
                                 u"doNotTrackFormatting",
                                 u"doNotTrackMoves",
                                 u"docVars",
                                 u"documentProtection",
                                 u"forceUpgrade",
                                 u"listSeparator",
                                 u"removeDateAndTime",
                                 u"saveSubsetFonts",
                                 u"saveXmlDataOnly",
                                 u"styleLockQFSet",
                                 u"styleLockTheme",
                                 u"stylePaneFormatFilter",
                                 u"stylePaneSortMethod",
                                 u"updateFields"}) {
        elements_.Add(name, &Handler::StartKept);
    }
    // In a file this element stands inside compat and not directly under settings. It is kept at
    // depth 0 all the same, because Open gives that depth to whatever it records, so its parent
    // can't be seen in the list.
    elements_.Add(u"compatSetting", &Handler::StartKept);
    AddPropertyElements();
    AddOptionElements();
    AddMathElements();
}

// Defined here because compatibility_ is a smart pointer, and destroying it needs the complete
// type CompatibilityProperties, which this file includes.
SettingsFileHandler::~SettingsFileHandler() = default;

// The keeper is asked first. Otherwise a child of a kept element that shares its name with a
// setting would be taken for that setting and change the properties.
void SettingsFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                   XMLAttributes& attributes) {
    if (!kept_.Start(GetVocabulary(), localName, attributes))
        elements_.Start(*this, prefix, localName, attributes);
}

// The end tag of a kept element goes to the keeper as well, since Open has set its depth to 1. An
// end handler in the table would therefore not run for an element whose start handler calls Open.
void SettingsFileHandler::EndTag(std::u16string& prefix, std::u16string& localName) {
    if (!kept_.End())
        elements_.End(*this, prefix, localName);
}

// Leaves out the children along with the element, so that their names don't reach the handlers of
// settings. Unlike kept elements, these leave no trace in the document.
void SettingsFileHandler::StartUnsupportedTag(std::u16string&, std::u16string&, XMLAttributes&) {
    elements_.Skip();
}

// From this call on, StartTag and EndTag hand the tags to the keeper until this element is closed.
void SettingsFileHandler::StartKept(std::u16string&, std::u16string& localName,
                                    XMLAttributes& attributes) {
    kept_.Open(localName, attributes);
}

// Elements with one value.

template <auto Set>
void SettingsFileHandler::StartFlag(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    (properties_.*Set)(GetOnOff(attributes));
}

// For elements that say the opposite of the property they set. With doNotValidateAgainstSchema on,
// SetValidateAgainstSchema gets false; with embedSystemFonts on, SetNoSystemFonts gets false. Put
// a new element here only if its name and the setter point in opposite directions.
template <auto Set>
void SettingsFileHandler::StartInvertedFlag(std::u16string&, std::u16string&,
                                            XMLAttributes& attributes) {
    (properties_.*Set)(!GetOnOff(attributes));
}

// An element without a value changes nothing, so the property keeps what it had before the part
// was read.
template <auto Set>
void SettingsFileHandler::StartNumber(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        (properties_.*Set)(atoi_utf16(value->c_str()));
}

// Differs from StartNumber in the conversion: the setter gets twips, twentieths of a point. A
// default tab stop of 720 is thus 36 points, or half an inch.
template <auto Set>
void SettingsFileHandler::StartLength(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        (properties_.*Set)(ReadIntegerTwips(*value));
}

// The text is stored as the file has it. Whether it names an existing style, schema or template
// isn't checked here.
template <auto Set>
void SettingsFileHandler::StartText(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        (properties_.*Set)(*value);
}

// The setter is a template argument, so one handler template serves many elements, and a setter
// whose parameter doesn't fit fails to compile. For a new setting, choose the template by the form
// of its value: on or off, a number, a length or a text. Elements with words or several attributes
// have handlers of their own.
void SettingsFileHandler::AddPropertyElements() {
    elements_.Add({
        {u"settings", &Handler::StartSettings, &Handler::EndSettings},
        {u"activeWritingStyle", &Handler::StartActiveWritingStyle},
        {u"characterSpacingControl", &Handler::StartCharacterSpacingControl},
        {u"documentType", &Handler::StartDocumentType},
        {u"noLineBreaksAfter", &Handler::StartNoLineBreaksAfter},
        {u"noLineBreaksBefore", &Handler::StartNoLineBreaksBefore},
        {u"proofState", &Handler::StartProofState},
        {u"revisionView", &Handler::StartRevisionView},
        {u"saveThroughXslt", &Handler::StartSaveThroughXslt},
        {u"themeFontLang", &Handler::StartThemeFontLang},
        {u"view", &Handler::StartView},
        {u"writeProtection", &Handler::StartWriteProtection},
        {u"zoom", &Handler::StartZoom},

        {u"footnotePr", &Handler::StartFootnotePr, &Handler::EndFootnotePr},
        {u"endnotePr", &Handler::StartEndnotePr, &Handler::EndEndnotePr},
        {u"numFmt", &Handler::StartNumFmt},
        {u"numRestart", &Handler::StartNumRestart},
        {u"numStart", &Handler::StartNumStart},
        {u"pos", &Handler::StartPos},

        {u"alignBordersAndEdges", &Handler::StartFlag<&DocProperties::SetAlignBordersAndEdges>},
        {u"alwaysMergeEmptyNamespace",
         &Handler::StartFlag<&DocProperties::SetAlwaysMergeEmptyNamespace>},
        {u"alwaysShowPlaceholderText",
         &Handler::StartFlag<&DocProperties::SetAlwaysShowPlaceholderText>},
        {u"autoFormatOverride", &Handler::StartFlag<&DocProperties::SetAutoFormatOverride>},
        {u"autoHyphenation", &Handler::StartFlag<&DocProperties::SetAutoHyphenation>},
        {u"bookFoldPrinting", &Handler::StartFlag<&DocProperties::SetBookFoldPrinting>},
        {u"bookFoldRevPrinting", &Handler::StartFlag<&DocProperties::SetBookFoldRevPrinting>},
        {u"bordersDoNotSurroundFooter",
         &Handler::StartFlag<&DocProperties::SetBordersDoNotSurroundFooter>},
        {u"bordersDoNotSurroundHeader",
         &Handler::StartFlag<&DocProperties::SetBordersDoNotSurroundHeader>},
        {u"displayBackgroundShape", &Handler::StartFlag<&DocProperties::SetDisplayBackgroundShape>},
        {u"doNotDisplayPageBoundaries",
         &Handler::StartFlag<&DocProperties::SetDoNotDisplayPageBoundaries>},
        {u"doNotHyphenateCaps", &Handler::StartFlag<&DocProperties::SetDoNotHyphenateCaps>},
        {u"doNotShadeFormData", &Handler::StartFlag<&DocProperties::SetDoNotShadeFormData>},
        {u"embedTrueTypeFonts", &Handler::StartFlag<&DocProperties::SetEmbedTrueTypeFonts>},
        {u"evenAndOddHeaders", &Handler::StartFlag<&DocProperties::SetEvenAndOddHeaders>},
        {u"formsDesign", &Handler::StartFlag<&DocProperties::SetFormsDesign>},
        {u"gutterAtTop", &Handler::StartFlag<&DocProperties::SetGutterAtTop>},
        {u"hideGrammaticalErrors", &Handler::StartFlag<&DocProperties::SetHideGrammaticalErrors>},
        {u"hideSpellingErrors", &Handler::StartFlag<&DocProperties::SetHideSpellingErrors>},
        {u"ignoreMixedContent", &Handler::StartFlag<&DocProperties::SetIgnoreMixedContent>},
        {u"linkStyles", &Handler::StartFlag<&DocProperties::SetLinkStyles>},
        {u"mirrorMargins", &Handler::StartFlag<&DocProperties::SetMirrorMargins>},
        {u"printFormsData", &Handler::StartFlag<&DocProperties::SetPrintFormsData>},
        {u"printFractionalCharacterWidth",
         &Handler::StartFlag<&DocProperties::SetPrintFractionalCharacterWidth>},
        {u"printPostScriptOverText",
         &Handler::StartFlag<&DocProperties::SetPrintPostScriptOverText>},
        {u"printTwoOnOne", &Handler::StartFlag<&DocProperties::SetPrintTwoOnOne>},
        {u"removePersonalInformation",
         &Handler::StartFlag<&DocProperties::SetRemovePersonalInformation>},
        {u"saveFormsData", &Handler::StartFlag<&DocProperties::SetSaveFormsData>},
        {u"saveInvalidXml", &Handler::StartFlag<&DocProperties::SetSaveInvalidXml>},
        {u"savePreviewPicture", &Handler::StartFlag<&DocProperties::SetSavePreviewPicture>},
        {u"showEnvelope", &Handler::StartFlag<&DocProperties::SetShowEnvelope>},
        {u"showXMLTags", &Handler::StartFlag<&DocProperties::SetShowXMLTags>},
        {u"strictFirstAndLastChars",
         &Handler::StartFlag<&DocProperties::SetStrictFirstAndLastChars>},
        {u"trackRevisions", &Handler::StartFlag<&DocProperties::SetTrackRevisions>},
        {u"useXSLTWhenSaving", &Handler::StartFlag<&DocProperties::SetUseXSLTWhenSaving>},
        // As documents saved by this engine may spell them.
        {u"bordersDontSurroundFooter",
         &Handler::StartFlag<&DocProperties::SetBordersDoNotSurroundFooter>},
        {u"bordersDontSurroundHeader",
         &Handler::StartFlag<&DocProperties::SetBordersDoNotSurroundHeader>},
        {u"saveInvalidXML", &Handler::StartFlag<&DocProperties::SetSaveInvalidXml>},

        {u"doNotUseMarginsForDrawingGridOrigin",
         &Handler::StartInvertedFlag<&DocProperties::SetUseMarginsForGridOrigin>},
        {u"doNotValidateAgainstSchema",
         &Handler::StartInvertedFlag<&DocProperties::SetValidateAgainstSchema>},
        {u"embedSystemFonts", &Handler::StartInvertedFlag<&DocProperties::SetNoSystemFonts>},
        {u"noPunctuationKerning",
         &Handler::StartInvertedFlag<&DocProperties::SetPunctuationKerning>},

        {u"bookFoldPrintingSheets",
         &Handler::StartNumber<&DocProperties::SetBookFoldPrintingSheets>},
        {u"consecutiveHyphenLimit",
         &Handler::StartNumber<&DocProperties::SetConsecutiveHyphenLimit>},
        {u"displayHorizontalDrawingGridEvery",
         &Handler::StartNumber<&DocProperties::SetDisplayHorizontalDrawingGridEvery>},
        {u"displayVerticalDrawingGridEvery",
         &Handler::StartNumber<&DocProperties::SetDisplayVerticalDrawingGridEvery>},
        {u"summaryLength", &Handler::StartNumber<&DocProperties::SetSummaryLength>},

        {u"defaultTabStop", &Handler::StartLength<&DocProperties::SetDefaultTabStop>},
        {u"drawingGridHorizontalOrigin",
         &Handler::StartLength<&DocProperties::SetDrawingGridHorizontalOrigin>},
        {u"drawingGridHorizontalSpacing",
         &Handler::StartLength<&DocProperties::SetDrawingGridHorizontalSpacing>},
        {u"drawingGridVerticalOrigin",
         &Handler::StartLength<&DocProperties::SetDrawingGridVerticalOrigin>},
        {u"drawingGridVerticalSpacing",
         &Handler::StartLength<&DocProperties::SetDrawingGridVerticalSpacing>},
        {u"hyphenationZone", &Handler::StartLength<&DocProperties::SetHyphenationZone>},

        {u"attachedSchema", &Handler::StartText<&DocProperties::SetAttachedSchema>},
        {u"attachedTemplate", &Handler::StartText<&DocProperties::SetAttachedTemplate>},
        {u"clickAndTypeStyle", &Handler::StartText<&DocProperties::SetClickAndTypeStyle>},
        {u"defaultTableStyle", &Handler::StartText<&DocProperties::SetDefaultTableStyle>},
    });
}

// Compatibility options.

template <auto Set>
void SettingsFileHandler::StartOption(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The pointer is set between the start and the end of settings only, so an option outside of
    // that element is ignored.
    if (compatibility_)
        (compatibility_.get()->*Set)(GetOnOff(attributes));
}

// The list of options lives in a macro of its own header, which pairs the name of an element with
// the name of a setter. An option added there gets its handler here without a change to this
// method, as long as CompatibilityProperties has the setter.
void SettingsFileHandler::AddOptionElements() {
// The empty u"" turns the stringized name into a UTF-16 literal, as adjacent literals are joined.
// An option given as (abc, Abc) would become the entry u"abc" with StartOption for SetAbc.
#define QRO_OPTION(name, Name) \
    {u"" #name, &Handler::StartOption<&CompatibilityProperties::Set##Name>},
    elements_.Add({QRO_COMPATIBILITY_OPTIONS(QRO_OPTION)});
#undef QRO_OPTION
}

// Equations. What is said here holds when the element has no value; the properties have defaults of
// their own for an element that is missing.

template <auto Member>
void SettingsFileHandler::StartMathFlag(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    // MathProperties has plain fields instead of setters, hence the pointers to data members in
    // these templates.
    mathProperties_.*Member = GetOnOff(attributes);
}

// Missing is what the field gets when the element is there without val. So lMargin without val
// gives 1440 and preSp without val gives 0, whatever the field held before. This differs from
// StartNumber, which leaves the property alone in that case.
template <auto Member, int Missing>
void SettingsFileHandler::StartMathNumber(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    const std::u16string* value = FindValue(attributes, u"val");
    mathProperties_.*Member = value ? atoi_utf16(value->c_str()) : Missing;
}

// Names is the table of words for this element, and Missing is a code of that table. Both limit
// locations share one table but not the fallback: without val, intLim gives 1 and naryLim gives 0.
template <auto Member, const auto& Names, int Missing>
void SettingsFileHandler::StartMathWord(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    const std::u16string* word = FindValue(attributes, u"val");
    const int code = word ? math_names::GetCode(Names, *word) : Missing;
    // The fields are single bytes, so the codes of a table used here must stay below 256.
    mathProperties_.*Member = static_cast<uint8_t>(code);
}

void SettingsFileHandler::StartMathFont(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    const std::u16string* name = FindValue(attributes, u"val");
    // The fallback comes from a fresh MathProperties, so the name of the default font is written
    // in one place only.
    mathProperties_.mathFont = name ? *name : MathProperties().mathFont;
}

// These entries are registered for the vocabulary of equations, apart from the entries above,
// which give none. A new equation property belongs here, with the value that holds for an element
// without val as its last template argument.
void SettingsFileHandler::AddMathElements() {
    elements_.Add(
        XMLVocabulary::MATH,
        {
            {u"mathFont", &Handler::StartMathFont},
            {u"brkBin", &Handler::StartMathWord<&MathProperties::binaryBreak,
                                                math_names::BREAK_ON_BINARY_OPERATORS, 0>},
            {u"brkBinSub", &Handler::StartMathWord<&MathProperties::binarySubtractionBreak,
                                                   math_names::BREAK_ON_BINARY_SUBTRACTION, 0>},
            {u"defJc", &Handler::StartMathWord<&MathProperties::defaultJustification,
                                               math_names::DEFAULT_JUSTIFICATION, 0>},
            {u"intLim", &Handler::StartMathWord<&MathProperties::integralLimitLocation,
                                                math_names::LIMIT_LOCATION, 1>},
            {u"naryLim", &Handler::StartMathWord<&MathProperties::naryLimitLocation,
                                                 math_names::LIMIT_LOCATION, 0>},
            {u"dispDef", &Handler::StartMathFlag<&MathProperties::displayDefault>},
            {u"smallFrac", &Handler::StartMathFlag<&MathProperties::smallFraction>},
            {u"wrapRight", &Handler::StartMathFlag<&MathProperties::wrapRight>},
            {u"interSp", &Handler::StartMathNumber<&MathProperties::interEquationSpacing, 0>},
            {u"intraSp", &Handler::StartMathNumber<&MathProperties::intraEquationSpacing, 0>},
            {u"preSp", &Handler::StartMathNumber<&MathProperties::preSpacing, 0>},
            {u"postSp", &Handler::StartMathNumber<&MathProperties::postSpacing, 0>},
            {u"lMargin", &Handler::StartMathNumber<&MathProperties::leftMargin, 1440>},
            {u"rMargin", &Handler::StartMathNumber<&MathProperties::rightMargin, 1440>},
            {u"wrapIndent", &Handler::StartMathNumber<&MathProperties::wrapIndent, 1440>},
        });
}

// The whole part.

void SettingsFileHandler::StartSettings(std::u16string&, std::u16string&, XMLAttributes&) {
    // Starts from the defaults of CompatibilityProperties, so an option that the file doesn't name
    // gets its default and not what the document had before.
    compatibility_ = std::make_unique<CompatibilityProperties>();
    // A new document has other values than a file that doesn't name them.
    properties_.SetRemovePersonalInformation(false);
    properties_.SetHideGrammaticalErrors(false);
    // A file says this with noPunctuationKerning, whose value is inverted, so a file without that
    // element has kerning on. The children are read after these lines and can still override the
    // three values.
    properties_.SetPunctuationKerning(true);
}

// Hands over what was gathered while the children were read. The grid is looked at last, because
// its four values come from separate elements and are known together only now.
void SettingsFileHandler::EndSettings(std::u16string&, std::u16string&) {
    constexpr int SMALLEST_SPACING = 20;
    constexpr int DEFAULT_SPACING = 180;
    // Done before the check below, so the kept elements reach the properties even if there are no
    // compatibility options to set.
    properties_.SetKeptSettings(kept_.GetElements());
    if (!compatibility_)
        return;
    properties_.SetCompatibilityProperties(*compatibility_);
    compatibility_.reset();

    // Fills in a missing vertical spacing where both grid lines are to be shown and the horizontal
    // spacing is above 20 twips. With both intervals 1, a horizontal spacing of 120 and a vertical
    // one of 0, the vertical one becomes 180, which is 9 points. With a horizontal spacing of
    // exactly 20 it stays 0.
    if (properties_.GetDisplayVerticalDrawingGridEvery() > 0 &&
        properties_.GetDrawingGridVerticalSpacing() == 0 &&
        properties_.GetDisplayHorizontalDrawingGridEvery() > 0 &&
        properties_.GetDrawingGridHorizontalSpacing() > SMALLEST_SPACING) {
        properties_.SetDrawingGridVerticalSpacing(DEFAULT_SPACING);
    }
}

// Words.

void SettingsFileHandler::StartCharacterSpacingControl(std::u16string&, std::u16string&,
                                                       XMLAttributes& attributes) {
    // A word other than the two compared here selects compression of punctuation and kana, so an
    // unknown word does that too. Without a value the property stays as it is.
    if (const std::u16string* value = GetValue(attributes)) {
        properties_.SetCharacterSpacingControl(
            *value == u"doNotCompress"         ? DocProperties::DO_NOT_COMPRESS
            : *value == u"compressPunctuation" ? DocProperties::COMPRESS_PUNCTUATION
                                               : DocProperties::COMPRESS_PUNCTUATION_AND_KANA);
    }
}

void SettingsFileHandler::StartDocumentType(std::u16string&, std::u16string&,
                                            XMLAttributes& attributes) {
    // Unknown words give the unspecified type, so they also replace a type that was set before.
    if (const std::u16string* value = GetValue(attributes)) {
        properties_.SetDocumentType(*value == u"letter"  ? DocProperties::TYPE_LETTER
                                    : *value == u"eMail" ? DocProperties::TYPE_EMAIL
                                                         : DocProperties::TYPE_NOT_SPECIFIED);
    }
}

void SettingsFileHandler::StartView(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The last branch takes master pages as well as words that aren't known, so a misspelt view
    // ends up there and not in VIEW_NONE.
    if (const std::u16string* value = GetValue(attributes)) {
        properties_.SetView(*value == u"none"      ? DocProperties::VIEW_NONE
                            : *value == u"print"   ? DocProperties::VIEW_PRINT
                            : *value == u"outline" ? DocProperties::VIEW_OUTLINE
                            : *value == u"normal"  ? DocProperties::VIEW_NORMAL
                            : *value == u"web"     ? DocProperties::VIEW_WEB
                                                   : DocProperties::VIEW_MASTER_PAGES);
    }
}

// Elements with several values. What isn't given keeps its value.

void SettingsFileHandler::StartActiveWritingStyle(std::u16string&, std::u16string&,
                                                  XMLAttributes& attributes) {
    // The attributes are looked up one by one. An element with appName alone changes the
    // application and leaves the three other values untouched.
    if (const std::u16string* value = FindValue(attributes, u"appName"))
        properties_.SetWritingStyleApplication(*value);
    if (const std::u16string* value = FindValue(attributes, u"checkStyle"))
        properties_.SetWritingStyleCheck(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"nlCheck"))
        properties_.SetWritingStyleLanguageCheck(ParseOnOffValue(*value));
    // The vendor is stored in one byte, so the number from the file is narrowed on the way.
    if (const std::u16string* value = FindValue(attributes, u"vendorID"))
        properties_.SetWritingStyleVendor(Narrow<uint8_t>(atoi_utf16(value->c_str())));
}

void SettingsFileHandler::StartNoLineBreaksAfter(std::u16string&, std::u16string&,
                                                 XMLAttributes& attributes) {
    // The characters are passed on as one string, in the order of the file. They and their
    // language are independent here: either can be set without the other.
    if (const std::u16string* value = FindValue(attributes, u"val"))
        properties_.SetNoLineBreaksAfter(*value);
    // A tag that isn't known sets the language to 0, unlike a missing attribute, which leaves the
    // old one.
    if (const std::u16string* value = FindValue(attributes, u"lang"))
        properties_.SetNoLineBreaksAfterLanguage(ReadLanguage(*value));
}

void SettingsFileHandler::StartNoLineBreaksBefore(std::u16string&, std::u16string&,
                                                  XMLAttributes& attributes) {
    if (const std::u16string* value = FindValue(attributes, u"val"))
        properties_.SetNoLineBreaksBefore(*value);
    if (const std::u16string* value = FindValue(attributes, u"lang"))
        properties_.SetNoLineBreaksBeforeLanguage(ReadLanguage(*value));
}

void SettingsFileHandler::StartProofState(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    // The property is the reverse of the word: "clean" gives false, while "dirty" or something
    // unknown gives true. In doubt the text thus counts as not yet checked.
    if (const std::u16string* value = FindValue(attributes, u"grammar"))
        properties_.SetGrammarDirty(*value != u"clean");
    if (const std::u16string* value = FindValue(attributes, u"spelling"))
        properties_.SetSpellingDirty(*value != u"clean");
}

void SettingsFileHandler::StartRevisionView(std::u16string&, std::u16string&,
                                            XMLAttributes& attributes) {
    // These five switches are independent, and an attribute that is absent doesn't turn its switch
    // off. The values go through ParseOnOffValue, as they are attributes of their own and not the
    // val that GetOnOff reads for StartFlag.
    if (const std::u16string* value = FindValue(attributes, u"comments"))
        properties_.SetRevisionViewComments(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"formatting"))
        properties_.SetRevisionViewFormatting(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"inkAnnotations"))
        properties_.SetRevisionViewInkAnnotations(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"insDel"))
        properties_.SetRevisionViewInsertionsAndDeletions(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"markup"))
        properties_.SetRevisionViewMarkup(ParseOnOffValue(*value));
}

void SettingsFileHandler::StartSaveThroughXslt(std::u16string&, std::u16string&,
                                               XMLAttributes& attributes) {
    // This is the id of a relationship, stored without looking up its target. It has a meaning
    // only together with the relationships of the settings part.
    if (const std::u16string* value = FindValue(attributes, u"id"))
        properties_.SetTransformRelationship(*value);
    if (const std::u16string* value = FindValue(attributes, u"solutionID"))
        properties_.SetTransformSolution(*value);
}

// Gives the theme manager two sets of languages: those that the file names, and a complete set in
// which defaults fill the gaps. If the element is missing, neither is set here. With val="en-US"
// alone, the first has just the Latin language, and the second has the code of en-US, then 1025
// and 1042.
void SettingsFileHandler::StartThemeFontLang(std::u16string&, std::u16string&,
                                             XMLAttributes& attributes) {
    using qro_common::RunLanguage;
    constexpr uint16_t DEFAULT_LATIN = 1142;
    constexpr uint16_t DEFAULT_COMPLEX_SCRIPT = 1025;
    constexpr uint16_t DEFAULT_EAST_ASIAN = 1042;
    RunLanguage named;
    // Sets a script only if its attribute is there, so that the others stay unset in named and can
    // be told apart below.
    const auto read = [&](std::u16string_view name, RunLanguage::SCRIPT script) {
        if (const std::u16string* tag = FindValue(attributes, name))
            named.SetTag(script, qro_base::ToUtf8(*tag));
    };
    read(u"val", RunLanguage::LATIN);
    read(u"bidi", RunLanguage::COMPLEX_SCRIPT);
    read(u"eastAsia", RunLanguage::EAST_ASIAN);
    themeManager_.SetNamedFontLanguages(named);
    // A language code of 0 means that none is known, so it is replaced; other codes pass
    // unchanged.
    const auto complete = [](uint16_t language, uint16_t missing) {
        return language ? language : missing;
    };
    // The order is Latin, complex script, East Asian, which isn't the order of the attributes'
    // names in a file; a swap would compile, as all three are numbers of one type.
    themeManager_.SetThemeFontLanguages({complete(named.GetLatin(), DEFAULT_LATIN),
                                         complete(named.GetComplexScript(), DEFAULT_COMPLEX_SCRIPT),
                                         complete(named.GetEastAsian(), DEFAULT_EAST_ASIAN)});
}

// This element is both kept and read. The keeper records it whole for a later save, and the
// properties get the values below. An attribute that has no setter here lives on in the kept copy
// alone.
void SettingsFileHandler::StartWriteProtection(std::u16string&, std::u16string& localName,
                                               XMLAttributes& attributes) {
    // Open records the element and makes the keeper take its end tag; it doesn't use up the
    // attributes, which are still read below.
    kept_.Open(localName, attributes);
    if (const std::u16string* value = FindValue(attributes, u"cryptProviderType"))
        properties_.SetWriteProtectionProviderType(*value);
    if (const std::u16string* value = FindValue(attributes, u"cryptAlgorithmClass"))
        properties_.SetWriteProtectionAlgorithmClass(*value);
    if (const std::u16string* value = FindValue(attributes, u"cryptAlgorithmType"))
        properties_.SetWriteProtectionAlgorithmType(*value);
    if (const std::u16string* value = FindValue(attributes, u"cryptAlgorithmSid"))
        properties_.SetWriteProtectionAlgorithmId(atoi_utf16(value->c_str()));
    if (const std::u16string* value = FindValue(attributes, u"cryptSpinCount"))
        properties_.SetWriteProtectionSpinCount(atoi_utf16(value->c_str()));
    // Hash and salt are stored as the text of the file, without being decoded or checked here.
    if (const std::u16string* value = FindValue(attributes, u"hash"))
        properties_.SetWriteProtectionHash(*value);
    if (const std::u16string* value = FindValue(attributes, u"salt"))
        properties_.SetWriteProtectionSalt(*value);
}

void SettingsFileHandler::StartZoom(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The type and the percentage are separate values, and an element often has only the latter.
    // Words other than the first three give the full page.
    if (const std::u16string* value = FindValue(attributes, u"val")) {
        properties_.SetZoomType(*value == u"none"      ? DocProperties::ZOOM_NONE
                                : *value == u"bestFit" ? DocProperties::ZOOM_BEST_FIT
                                : *value == u"textFit" ? DocProperties::ZOOM_TEXT_FIT
                                                       : DocProperties::ZOOM_FULL_PAGE);
    }
    if (const std::u16string* value = FindValue(attributes, u"percent"))
        properties_.SetZoomPercent(static_cast<float>(qro_base::atof_utf16(value->c_str())));
}

// Footnotes and endnotes.

void SettingsFileHandler::StartFootnotePr(std::u16string&, std::u16string&, XMLAttributes&) {
    // Footnotes and endnotes share noteFormat_, so it has to be cleared before the children come,
    // or the values of one kind would leak into the other. The argument is true for footnotes and
    // false for endnotes.
    noteFormat_.Reset(true);
}

void SettingsFileHandler::EndFootnotePr(std::u16string&, std::u16string&) {
    // The format is registered only now, when numFmt, numRestart, numStart and pos have been read.
    // What AddNoteFormat returns is what the properties refer to it by.
    properties_.SetFootnoteFormat(noteManager_.AddNoteFormat(noteFormat_));
}

void SettingsFileHandler::StartEndnotePr(std::u16string&, std::u16string&, XMLAttributes&) {
    // From here on the same four child handlers fill the format for endnotes; they don't know
    // which of the two kinds they serve.
    noteFormat_.Reset(false);
}

void SettingsFileHandler::EndEndnotePr(std::u16string&, std::u16string&) {
    // Must use the endnote setter although the gathered format looks like that of footnotes, since
    // the kind of the surrounding element is known only to this pair of handlers.
    properties_.SetEndnoteFormat(noteManager_.AddNoteFormat(noteFormat_));
}

void SettingsFileHandler::StartNumFmt(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // A word that isn't known sets the number format to code 0, whereas a missing value leaves
    // what Reset has put there.
    if (const std::u16string* value = GetValue(attributes))
        noteFormat_.SetNumberFormat(Narrow<uint8_t>(context_.valueImporter.GetNumFormat(*value)));
}

void SettingsFileHandler::StartNumRestart(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    // The importer's table for restarts is shared with other readers through the context; the code
    // is narrowed because the format holds it in a byte.
    if (const std::u16string* value = GetValue(attributes))
        noteFormat_.SetRestart(Narrow<uint8_t>(context_.valueImporter.GetNoteNumRestart(*value)));
}

void SettingsFileHandler::StartNumStart(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    // The number is passed on as read, without a check of its range here.
    if (const std::u16string* value = GetValue(attributes))
        noteFormat_.SetStart(atoi_utf16(value->c_str()));
}

void SettingsFileHandler::StartPos(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The same handler serves footnotes and endnotes, so a position that suits only one of them
    // isn't rejected here.
    if (const std::u16string* value = GetValue(attributes))
        noteFormat_.SetPosition(Narrow<uint8_t>(context_.valueImporter.GetNotePos(*value)));
}

}  // namespace qro_write_filter

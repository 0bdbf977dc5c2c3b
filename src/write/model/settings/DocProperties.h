/*
 * Gathers a document's settings in one object: plain values with defaults, groups that may be
 * missing, and elements and package parts that are kept along with them. A new object is complete
 * as it stands, since the constructor asks the environment for the screen resolution and the other
 * fields have the defaults given here. The enums name codes, but the fields that hold them are
 * plain integers, so the type does not keep out a value without a name. The optional groups need a
 * test before use, as in SplitsPageBreakAndMark. The kept parts are shared constant data and are
 * replaced as a whole, not edited.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "common/FormatProperty.h"
#include "write/model/KeptElement.h"
#include "write/model/settings/CompatibilityProperties.h"
#include "write/model/settings/DocumentProtection.h"
#include "write/model/settings/KeptParts.h"
#include "write/model/settings/MailMergeProperties.h"

namespace qro_write {

// The settings that hold for a whole document. Most have the names of their elements in the
// settings part; lengths are twips.
class DocProperties {
public:
    // Codes for the View field, which is a uint8_t. A new code must therefore stay at 255 or
    // below; 256 would be stored as 0 and read back as VIEW_NONE. The field starts as VIEW_PRINT,
    // which is 1, so a zeroed value is not the same as the default.
    enum VIEW : int {
        VIEW_NONE = 0,
        VIEW_PRINT = 1,
        VIEW_OUTLINE = 2,
        // The view of a master document, which is put together from subdocuments.
        VIEW_MASTER_PAGES = 3,
        // Word's draft view, which shows running text without the layout of the page.
        VIEW_NORMAL = 4,
        VIEW_WEB = 5,
    };
    // Codes for the ZoomType field, also a uint8_t. In Word's terms, a full page fits the whole
    // page into the window, the best fit goes by the width of the page and the text fit by the
    // width of the text. ZoomPercent is a field of its own and neither one updates the other, so
    // code that changes the zoom has to consider both. By default the type is ZOOM_NONE and the
    // percentage is 0, which means that the document asks for no zoom at all.
    enum ZOOM : int { ZOOM_NONE = 0, ZOOM_FULL_PAGE = 1, ZOOM_BEST_FIT = 2, ZOOM_TEXT_FIT = 3 };
    // Codes for CharacterSpacingControl, which matters for East Asian text, where full-width
    // characters carry blank space that can be squeezed. The field is an int32_t, unlike those for
    // view, zoom and document type.
    enum CHARACTER_SPACING : int {
        DO_NOT_COMPRESS = 0,
        // Takes space from punctuation only.
        COMPRESS_PUNCTUATION = 1,
        // Takes it from Japanese kana too, so this code includes what the one before it does.
        COMPRESS_PUNCTUATION_AND_KANA = 2,
    };
    // Codes for the DocumentType field. The default of 0 says that the document names no kind,
    // which is different from naming a letter.
    enum DOCUMENT_TYPE : int { TYPE_NOT_SPECIFIED = 0, TYPE_LETTER = 1, TYPE_EMAIL = 2 };

    // Number formats of note references.
    enum REFERENCE_FORMAT : int { DECIMAL = 0, LOWER_ROMAN = 2 };
    // The Windows language identifier for Korean, 0x0412: the primary language 0x12 in the low ten
    // bits and the sublanguage 1 above them, so 1 * 1024 + 18 = 1042. Both line break language
    // fields start with it, so finding it there does not show that the document named a language.
    // Identifiers of this kind have 16 bits, which is why those fields are uint16_t.
    static constexpr uint16_t KOREAN = 1042;

    // Not defaulted, because the resolution is known only at run time. The definition calls
    // through the environment's instance, so that has to be available wherever settings are
    // created, including in tests and tools without a window. Code that reads a file has to set
    // PixelsPerInch when the file states a value; otherwise the number depends on the machine.
    // Copying settings does not run this constructor, so a copy keeps the resolution of its
    // source.
    DocProperties();

    // No code has a name.
    static const char16_t* GetViewModeString(unsigned char) { return nullptr; }
    // As with the view names, the argument is not looked at and the result is null even for valid
    // codes. Callers have to test it before they make a std::u16string from it, because the
    // string's constructor must not be given a null pointer.
    static const char16_t* GetZoomModeString(unsigned char) { return nullptr; }
    // None of the enums in this class lists codes for this one.
    static const char16_t* GetProofModeString(unsigned char) { return nullptr; }
    static const char16_t* GetDocTypeString(unsigned char) { return nullptr; }
    // The parameter is narrower than the int32_t field that holds the code. Should names be added,
    // a value such as 256 would arrive here as 0 and pass for DO_NOT_COMPRESS.
    static const char16_t* GetCharacterSpacingControlString(unsigned char) { return nullptr; }

    // Whether the mark behind a page break stands on the next page, in a line of its own.
    bool SplitsPageBreakAndMark() const {
        // The test comes first because the compatibility group may be missing, and only a group
        // that is there may be dereferenced. Without one the answer is false, which is also the
        // default of the switch, so adding an empty group to a document does not change where the
        // mark goes. Only a group with the switch turned on gives true.
        return compatibilityProperties_ && compatibilityProperties_->GetSplitPgBreakAndParaMark();
    }

    // clang-format off
    QRO_FORMAT_OPTIONAL(CompatibilityProperties, CompatibilityProperties, compatibilityProperties_)
    QRO_FORMAT_OPTIONAL(DocumentProtection, DocumentProtection, documentProtection_)
    QRO_FORMAT_OPTIONAL(MailMergeProperties, MailMergeProperties, mailMergeProperties_)
    // Such as what may be edited in the document, and its variables.
    QRO_FORMAT_FIELD(KeptElements, KeptSettings, keptSettings_, {})
    // Null when the document brought none.
    QRO_FORMAT_FIELD(std::shared_ptr<const KeptParts>, KeptParts, keptParts_, {})

    // Whether the document names the formats of text without any, or just has the usual ones.
    QRO_FORMAT_FIELD(bool, NamesDefaultRunFormat, namesDefaultRunFormat_, true)
    QRO_FORMAT_FIELD(bool, NamesDefaultParagraphFormat, namesDefaultParagraphFormat_, true)

    // The writing style that the text is checked against.
    QRO_FORMAT_FIELD(std::u16string, WritingStyleApplication, writingStyleApplication_, {})
    QRO_FORMAT_FIELD(bool, WritingStyleCheck, writingStyleCheck_, false)
    QRO_FORMAT_FIELD(bool, WritingStyleLanguageCheck, writingStyleLanguageCheck_, false)
    QRO_FORMAT_FIELD(uint8_t, WritingStyleVendor, writingStyleVendor_, 0)

    QRO_FORMAT_FIELD(bool, AlignBordersAndEdges, alignBordersAndEdges_, false)
    QRO_FORMAT_FIELD(bool, AlwaysMergeEmptyNamespace, alwaysMergeEmptyNamespace_, false)
    QRO_FORMAT_FIELD(bool, AlwaysShowPlaceholderText, alwaysShowPlaceholderText_, false)
    QRO_FORMAT_FIELD(std::u16string, AttachedSchema, attachedSchema_, {})
    // Its address.
    QRO_FORMAT_FIELD(std::u16string, AttachedTemplate, attachedTemplate_, {})
    QRO_FORMAT_FIELD(bool, AutoFormatOverride, autoFormatOverride_, false)
    QRO_FORMAT_FIELD(bool, AutoHyphenation, autoHyphenation_, false)
    QRO_FORMAT_FIELD(bool, BookFoldPrinting, bookFoldPrinting_, false)
    QRO_FORMAT_FIELD(int32_t, BookFoldPrintingSheets, bookFoldPrintingSheets_, 0)
    QRO_FORMAT_FIELD(bool, BookFoldRevPrinting, bookFoldRevPrinting_, false)
    QRO_FORMAT_FIELD(bool, BordersDoNotSurroundHeader, bordersDoNotSurroundHeader_, false)
    QRO_FORMAT_FIELD(bool, BordersDoNotSurroundFooter, bordersDoNotSurroundFooter_, false)
    QRO_FORMAT_FIELD(int32_t, CharacterSpacingControl, characterSpacingControl_, DO_NOT_COMPRESS)
    QRO_FORMAT_FIELD(std::u16string, ClickAndTypeStyle, clickAndTypeStyle_, {})
    QRO_FORMAT_FIELD(int32_t, ConsecutiveHyphenLimit, consecutiveHyphenLimit_, 0)
    QRO_FORMAT_FIELD(std::u16string, DefaultTableStyle, defaultTableStyle_, {})
    QRO_FORMAT_FIELD(int32_t, DefaultTabStop, defaultTabStop_, 851)
    QRO_FORMAT_FIELD(bool, DisplayBackgroundShape, displayBackgroundShape_, false)
    QRO_FORMAT_FIELD(uint8_t, DocumentType, documentType_, TYPE_NOT_SPECIFIED)
    QRO_FORMAT_FIELD(bool, DoNotDisplayPageBoundaries, doNotDisplayPageBoundaries_, false)
    QRO_FORMAT_FIELD(bool, DoNotHyphenateCaps, doNotHyphenateCaps_, false)
    QRO_FORMAT_FIELD(bool, DoNotShadeFormData, doNotShadeFormData_, false)
    QRO_FORMAT_FIELD(bool, ValidateAgainstSchema, validateAgainstSchema_, true)
    QRO_FORMAT_FIELD(bool, NoSystemFonts, noSystemFonts_, true)
    QRO_FORMAT_FIELD(bool, EmbedTrueTypeFonts, embedTrueTypeFonts_, false)
    // Keeps only the characters in use.
    QRO_FORMAT_FIELD(bool, SubsetFonts, subsetFonts_, true)
    QRO_FORMAT_FIELD(bool, EvenAndOddHeaders, evenAndOddHeaders_, false)
    QRO_FORMAT_FIELD(bool, FormsDesign, formsDesign_, false)
    QRO_FORMAT_FIELD(bool, GutterAtTop, gutterAtTop_, false)
    QRO_FORMAT_FIELD(bool, HideGrammaticalErrors, hideGrammaticalErrors_, true)
    QRO_FORMAT_FIELD(bool, HideSpellingErrors, hideSpellingErrors_, false)
    QRO_FORMAT_FIELD(int32_t, HyphenationZone, hyphenationZone_, 0)
    QRO_FORMAT_FIELD(bool, IgnoreMixedContent, ignoreMixedContent_, false)
    QRO_FORMAT_FIELD(bool, LinkStyles, linkStyles_, false)
    QRO_FORMAT_FIELD(bool, MirrorMargins, mirrorMargins_, false)
    QRO_FORMAT_FIELD(bool, PunctuationKerning, punctuationKerning_, false)
    QRO_FORMAT_FIELD(bool, PrintFormsData, printFormsData_, false)
    QRO_FORMAT_FIELD(bool, PrintFractionalCharacterWidth, printFractionalCharacterWidth_, false)
    QRO_FORMAT_FIELD(bool, PrintPostScriptOverText, printPostScriptOverText_, false)
    QRO_FORMAT_FIELD(bool, PrintTwoOnOne, printTwoOnOne_, false)
    // Whether grammar and spelling need another check.
    QRO_FORMAT_FIELD(bool, GrammarDirty, grammarDirty_, false)
    QRO_FORMAT_FIELD(bool, SpellingDirty, spellingDirty_, false)
    QRO_FORMAT_FIELD(bool, RemovePersonalInformation, removePersonalInformation_, true)
    QRO_FORMAT_FIELD(bool, SaveFormsData, saveFormsData_, false)
    QRO_FORMAT_FIELD(bool, SaveInvalidXml, saveInvalidXml_, false)
    QRO_FORMAT_FIELD(bool, SavePreviewPicture, savePreviewPicture_, false)
    QRO_FORMAT_FIELD(std::u16string, TransformRelationship, transformRelationship_, {})
    QRO_FORMAT_FIELD(std::u16string, TransformSolution, transformSolution_, {})
    QRO_FORMAT_FIELD(bool, ShowEnvelope, showEnvelope_, false)
    QRO_FORMAT_FIELD(bool, ShowXMLTags, showXMLTags_, false)
    QRO_FORMAT_FIELD(bool, StrictFirstAndLastChars, strictFirstAndLastChars_, false)
    QRO_FORMAT_FIELD(int32_t, SummaryLength, summaryLength_, 0)
    QRO_FORMAT_FIELD(bool, TrackRevisions, trackRevisions_, false)
    QRO_FORMAT_FIELD(bool, UseXSLTWhenSaving, useXSLTWhenSaving_, false)

    // The drawing grid: every how many grid lines one is shown, and where they stand.
    QRO_FORMAT_FIELD(int32_t, DisplayHorizontalDrawingGridEvery, displayHorizontalDrawingGridEvery_,
                     1)
    QRO_FORMAT_FIELD(int32_t, DisplayVerticalDrawingGridEvery, displayVerticalDrawingGridEvery_, 1)
    QRO_FORMAT_FIELD(bool, UseMarginsForGridOrigin, useMarginsForGridOrigin_, true)
    QRO_FORMAT_FIELD(int32_t, DrawingGridHorizontalOrigin, drawingGridHorizontalOrigin_, 0)
    QRO_FORMAT_FIELD(int32_t, DrawingGridVerticalOrigin, drawingGridVerticalOrigin_, 0)
    QRO_FORMAT_FIELD(int32_t, DrawingGridHorizontalSpacing, drawingGridHorizontalSpacing_, 0)
    QRO_FORMAT_FIELD(int32_t, DrawingGridVerticalSpacing, drawingGridVerticalSpacing_, 0)
    QRO_FORMAT_FIELD(bool, HorizontalGridShown, horizontalGridShown_, false)
    QRO_FORMAT_FIELD(bool, VerticalGridShown, verticalGridShown_, false)

    // The characters that a line must not end or start with, and the languages they are for.
    QRO_FORMAT_FIELD(std::u16string, NoLineBreaksAfter, noLineBreaksAfter_, {})
    QRO_FORMAT_FIELD(uint16_t, NoLineBreaksAfterLanguage, noLineBreaksAfterLanguage_, KOREAN)
    QRO_FORMAT_FIELD(std::u16string, NoLineBreaksBefore, noLineBreaksBefore_, {})
    QRO_FORMAT_FIELD(uint16_t, NoLineBreaksBeforeLanguage, noLineBreaksBeforeLanguage_, KOREAN)

    // Which revisions are shown.
    QRO_FORMAT_FIELD(bool, RevisionViewComments, revisionViewComments_, true)
    QRO_FORMAT_FIELD(bool, RevisionViewFormatting, revisionViewFormatting_, true)
    QRO_FORMAT_FIELD(bool, RevisionViewInkAnnotations, revisionViewInkAnnotations_, true)
    QRO_FORMAT_FIELD(bool, RevisionViewInsertionsAndDeletions, revisionViewInsertionsAndDeletions_,
                     true)
    QRO_FORMAT_FIELD(bool, RevisionViewMarkup, revisionViewMarkup_, true)

    QRO_FORMAT_FIELD(uint8_t, View, view_, VIEW_PRINT)
    // 0 when none is given.
    QRO_FORMAT_FIELD(float, ZoomPercent, zoomPercent_, 0)
    QRO_FORMAT_FIELD(uint8_t, ZoomType, zoomType_, ZOOM_NONE)

    // How the document is saved as a web page.
    QRO_FORMAT_FIELD(bool, AllowPNG, allowPNG_, true)
    QRO_FORMAT_FIELD(bool, DoNotOrganizeInFolder, doNotOrganizeInFolder_, true)
    QRO_FORMAT_FIELD(bool, DoNotRelyOnCSS, doNotRelyOnCSS_, true)
    QRO_FORMAT_FIELD(bool, DoNotUseLongFileNames, doNotUseLongFileNames_, true)
    QRO_FORMAT_FIELD(bool, RelyOnVML, relyOnVML_, true)
    QRO_FORMAT_FIELD(int32_t, PixelsPerInch, pixelsPerInch_, 0)

    // Indices of note formats, -1 for none.
    QRO_FORMAT_FIELD(int32_t, EndnoteFormat, endnoteFormat_, -1)
    QRO_FORMAT_FIELD(int32_t, FootnoteFormat, footnoteFormat_, -1)
    // As in DOC files.
    QRO_FORMAT_FIELD(int32_t, FootnotePosition, footnotePosition_, 1)
    QRO_FORMAT_FIELD(int32_t, FootnoteStart, footnoteStart_, 1)
    QRO_FORMAT_FIELD(int32_t, EndnoteStart, endnoteStart_, 1)
    QRO_FORMAT_FIELD(int32_t, FootnoteReferenceNumberFormat, footnoteReferenceNumberFormat_,
                     DECIMAL)
    QRO_FORMAT_FIELD(int32_t, EndnoteReferenceNumberFormat, endnoteReferenceNumberFormat_,
                     LOWER_ROMAN)

    // The passwords for the next save; they stay in memory and are never written themselves.
    QRO_FORMAT_FIELD(std::u16string, OpenPassword, openPassword_, {})
    QRO_FORMAT_FIELD(std::u16string, WriteProtectionPassword, writeProtectionPassword_, {})
    // How the file described its write protection; hash and salt are Base64.
    QRO_FORMAT_FIELD(std::u16string, WriteProtectionProviderType, writeProtectionProviderType_, {})
    QRO_FORMAT_FIELD(std::u16string, WriteProtectionAlgorithmClass, writeProtectionAlgorithmClass_,
                     {})
    QRO_FORMAT_FIELD(std::u16string, WriteProtectionAlgorithmType, writeProtectionAlgorithmType_,
                     {})
    QRO_FORMAT_FIELD(int32_t, WriteProtectionAlgorithmId, writeProtectionAlgorithmId_, 0)
    QRO_FORMAT_FIELD(int64_t, WriteProtectionSpinCount, writeProtectionSpinCount_, 0)
    QRO_FORMAT_FIELD(std::u16string, WriteProtectionHash, writeProtectionHash_, {})
    QRO_FORMAT_FIELD(std::u16string, WriteProtectionSalt, writeProtectionSalt_, {})
    // clang-format on
};

}  // namespace qro_write

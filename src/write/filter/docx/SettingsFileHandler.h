/*
 * Declares the reader that takes settings from XML elements and their attributes into the
 * properties of a document, its notes and its equations. The element table ties local names to the
 * operations below. Settings with one plain value share a few templates that take the member as a
 * template argument, and the others have an operation of their own. The same object holds the
 * state between the start and the end of an element, such as the note format and the compatibility
 * properties.
 */
#pragma once

#include <memory>
#include <string>

#include "base/XMLSourceHandler.h"
#include "write/filter/docx/DocxElementTable.h"
#include "write/model/NoteFormat.h"

namespace qro_common {
// Names are enough for these types, as the class holds just references and pointers to them.
class ThemeManager;
}
namespace qro_math {
class MathProperties;
}
namespace qro_write {
class CompatibilityProperties;
class DocProperties;
class Document;
class NoteManager;
}  // namespace qro_write

namespace qro_write_filter {

class DocxFilterContext;

// Reads the settings of the whole document.
class SettingsFileHandler final : public qro_xml::XMLSourceHandler {
public:
    SettingsFileHandler(qro_xml::XMLSource& source, qro_write::Document& document,
                        DocxFilterContext& context);
    // Defined outside the header because compatibility_ deletes a type that is incomplete here; a
    // defaulted destructor in the class would not compile for users that lack the full type.
    ~SettingsFileHandler() override;

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    // Settings stand in attributes, so the text between the elements is dropped.
    void Text(std::u16string&) override {}

protected:
    QRO_DOCX_START(UnsupportedTag);
    QRO_DOCX_START(Settings);
    QRO_DOCX_END(Settings);

    // An element with one value is a member of the document's properties: see the tables.
    template <auto Member>
    void StartFlag(std::u16string& prefix, std::u16string& localName, XMLAttributes& attributes);
    template <auto Member>
    void StartInvertedFlag(std::u16string& prefix, std::u16string& localName,
                           XMLAttributes& attributes);
    template <auto Member>
    void StartNumber(std::u16string& prefix, std::u16string& localName, XMLAttributes& attributes);
    template <auto Member>
    void StartText(std::u16string& prefix, std::u16string& localName, XMLAttributes& attributes);
    template <auto Member>
    void StartCompatibilityFlag(std::u16string& prefix, std::u16string& localName,
                                XMLAttributes& attributes);

    QRO_DOCX_START(CharacterSpacingControl);
    QRO_DOCX_START(DocumentType);
    QRO_DOCX_START(View);
    QRO_DOCX_START(ActiveWritingStyle);
    QRO_DOCX_START(ProofState);
    QRO_DOCX_START(RevisionView);
    QRO_DOCX_START(SaveThroughXslt);
    QRO_DOCX_START(ThemeFontLang);
    QRO_DOCX_START(WriteProtection);
    QRO_DOCX_START(Zoom);
    QRO_DOCX_START(FootnotePr);
    QRO_DOCX_END(FootnotePr);
    QRO_DOCX_START(EndnotePr);
    QRO_DOCX_END(EndnotePr);
    // Footnotes and endnotes have child elements of the same names, so one operation for each name
    // serves both.
    QRO_DOCX_START(NumFmt);
    QRO_DOCX_START(NumRestart);
    QRO_DOCX_START(NumStart);
    QRO_DOCX_START(Pos);

    // Equations: SettingsMath.cpp.
    QRO_DOCX_START(MathFont);
    QRO_DOCX_START(BrkBin);
    QRO_DOCX_START(BrkBinSub);
    QRO_DOCX_START(DefJc);
    QRO_DOCX_START(IntLim);
    QRO_DOCX_START(NaryLim);
    QRO_DOCX_START(DispDef);
    QRO_DOCX_START(SmallFrac);
    QRO_DOCX_START(WrapRight);
    QRO_DOCX_START(InterSp);
    QRO_DOCX_START(IntraSp);
    QRO_DOCX_START(PreSp);
    QRO_DOCX_START(PostSp);
    QRO_DOCX_START(LMargin);
    QRO_DOCX_START(RMargin);
    QRO_DOCX_START(WrapIndent);

private:
    void AddMathElements();
    void AddCompatibilityElements();

    // Sizes for start and end operations, equal to the table's defaults; fewer elements need
    // something done at their end.
    DocxElementTable<SettingsFileHandler> elements_{201, 101};
    DocxFilterContext& context_;
    // The references own nothing: what they refer to must outlive the reader.
    qro_write::DocProperties& properties_;
    qro_write::NoteManager& noteManager_;
    qro_common::ThemeManager& themeManager_;
    qro_math::MathProperties& mathProperties_;
    std::unique_ptr<qro_write::CompatibilityProperties> compatibility_;  // while it is read
    // One is enough for both kinds of notes, as the two elements follow each other and don't nest.
    qro_write::NoteFormat noteFormat_;
};

}  // namespace qro_write_filter

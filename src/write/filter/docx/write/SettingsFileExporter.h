#pragma once

#include <span>
#include <string>
#include <string_view>

#include "write/filter/docx/write/DocxFileExporter.h"
#include "write/model/KeptElement.h"

namespace qro_write {
class DocProperties;
class Document;
class NoteFormat;
}  // namespace qro_write
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class DocxExportContext;

// Writes the settings of the whole document. It comes after the document part, which decides
// whether there are notes.
class SettingsFileExporter final : public DocxFileExporter {
public:
    SettingsFileExporter(const qro_write::Document& document, const DocxExportContext& context,
                         qro_xml::XMLWriter& xml);

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    // An element of the part, with the operation that writes it or leaves it out.
    struct Element {
        const char* name;
        void (SettingsFileExporter::*write)(std::string_view name);
    };
    static const Element ELEMENTS[];

    // Elements with one value, which the named operation of the properties gives.
    template <auto Get>
    void ExportFlag(std::string_view name);
    template <auto Get>
    void ExportInvertedFlag(std::string_view name);
    template <auto Get>
    void ExportNumber(std::string_view name);
    template <auto Get>
    void ExportPositiveNumber(std::string_view name);
    template <auto Get>
    void ExportText(std::string_view name);
    template <auto GetCharacters, auto GetLanguage>
    void ExportLineBreakRule(std::string_view name);

    std::span<const qro_write::KeptElement> FindKept(std::string_view name) const;
    // An element as the file had it.
    void ExportKept(std::string_view name);
    void ExportProtection(std::string_view name);
    void ExportWriteProtection(std::string_view name);
    void ExportView(std::string_view name);
    void ExportZoom(std::string_view name);
    void ExportProofState(std::string_view name);
    void ExportTemplate(std::string_view name);
    void ExportDocumentType(std::string_view name);
    void ExportRevisionView(std::string_view name);
    void ExportCharacterSpacing(std::string_view name);
    void ExportFootnotes(std::string_view name);
    void ExportEndnotes(std::string_view name);
    void ExportNotes(std::string_view name, std::string_view separator, int format, bool hasNotes);
    void ExportCompat(std::string_view name);
    void ExportMath(std::string_view name);
    void ExportThemeFontLanguages(std::string_view name);

    const qro_write::Document& document_;
    const qro_write::DocProperties& properties_;
    const DocxExportContext& context_;
    qro_xml::XMLWriter& xml_;
};

// The properties of footnotes or endnotes that the settings and the sections have in common.
void ExportNoteFormat(qro_xml::XMLWriter& xml, const qro_write::NoteFormat& format, bool footnotes);

}  // namespace qro_write_filter

#pragma once

#include <memory>
#include <string>

#include "base/xml/XMLSourceHandler.h"
#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/docx/read/KeepElement.h"
#include "write/model/formats/NoteFormat.h"

namespace qro_common {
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
    ~SettingsFileHandler() override;

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string&) override {}

protected:
    QRO_DOCX_START(UnsupportedTag);
    QRO_DOCX_START(Kept);
    QRO_DOCX_START(Settings);
    QRO_DOCX_END(Settings);

    // Elements with one value, which goes to the operation that is named: one of the document's
    // properties, of the compatibility options or of the settings of equations.
    template <auto Set>
    QRO_DOCX_START(Flag);
    template <auto Set>
    QRO_DOCX_START(InvertedFlag);
    template <auto Set>
    QRO_DOCX_START(Number);
    template <auto Set>
    QRO_DOCX_START(Length);
    template <auto Set>
    QRO_DOCX_START(Text);
    template <auto Set>
    QRO_DOCX_START(Option);
    template <auto Member>
    QRO_DOCX_START(MathFlag);
    template <auto Member, int Missing>
    QRO_DOCX_START(MathNumber);
    template <auto Member, const auto& Names, int Missing>
    QRO_DOCX_START(MathWord);
    QRO_DOCX_START(MathFont);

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
    QRO_DOCX_START(NumFmt);
    QRO_DOCX_START(NumRestart);
    QRO_DOCX_START(NumStart);
    QRO_DOCX_START(Pos);
    QRO_DOCX_START(NoLineBreaksAfter);
    QRO_DOCX_START(NoLineBreaksBefore);

private:
    void AddPropertyElements();
    void AddOptionElements();
    void AddMathElements();

    DocxElementTable<SettingsFileHandler> elements_;
    DocxFilterContext& context_;
    qro_write::DocProperties& properties_;
    qro_write::NoteManager& noteManager_;
    qro_common::ThemeManager& themeManager_;
    qro_math::MathProperties& mathProperties_;
    std::unique_ptr<qro_write::CompatibilityProperties> compatibility_;  // while it is read
    qro_write::NoteFormat noteFormat_{1, 0, 0, 0};
    ElementKeeper kept_;
};

}  // namespace qro_write_filter

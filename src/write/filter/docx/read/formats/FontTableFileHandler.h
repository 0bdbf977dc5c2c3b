/*
 * Declares the handler that turns a font table into registered fonts and a list of embedded ones.
 * It keeps one description at a time in font_, from the start of a font element to its end, while
 * embeddedFonts_ grows until the handler is destroyed.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/xml/XMLSourceHandler.h"
#include "write/filter/docx/read/DocxElementTable.h"
#include "write/model/settings/KeptParts.h"

namespace qro_common {
class Document;
class FontInfo;
class FontManager;
}  // namespace qro_common

namespace qro_write_filter {

class DocxFilterContext;

// Registers the fonts that a document describes.
class FontTableFileHandler final : public qro_xml::XMLSourceHandler {
public:
    FontTableFileHandler(qro_common::Document& document, qro_xml::XMLSource& source,
                         DocxFilterContext& context);
    // Defined in the source file, because FontInfo is only declared here and unique_ptr needs the
    // complete type to delete it.
    ~FontTableFileHandler() override;

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;
    void EndTag(std::u16string& prefix, std::u16string& localName) override;
    void Text(std::u16string&) override {}

    // A font in the package, still without its content.
    struct EmbeddedFont {
        qro_write::KeptParts::Font font;
        std::u16string relationshipId;  // of its part
    };
    // The reference lives no longer than the handler, and the list is complete only once the whole
    // font table has been read.
    const std::vector<EmbeddedFont>& GetEmbeddedFonts() const { return embeddedFonts_; }

protected:
    QRO_DOCX_START(Font);
    QRO_DOCX_END(Font);
    QRO_DOCX_START(AltName);
    QRO_DOCX_START(Charset);
    QRO_DOCX_START(Embed);
    QRO_DOCX_START(Family);
    QRO_DOCX_START(NotTrueType);
    QRO_DOCX_START(Panose1);
    QRO_DOCX_START(Pitch);
    QRO_DOCX_START(Sig);

private:
    DocxElementTable<FontTableFileHandler> elements_;
    qro_common::Document& document_;
    qro_common::FontManager& fontManager_;
    std::unique_ptr<qro_common::FontInfo> font_;  // while it is read
    std::vector<EmbeddedFont> embeddedFonts_;
};

}  // namespace qro_write_filter

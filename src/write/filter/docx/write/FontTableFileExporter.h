#pragma once

#include <string>
#include <vector>

#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_common {
class FontInfo;
}
namespace qro_write {
class Document;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class DocxExportContext;

// The name by which the document knows the font; empty for none.
const std::string& GetFontName(const qro_write::Document& document, int fontIndex);

// Writes what is known of the fonts in use, so that others can find substitutes.
class FontTableFileExporter final : public DocxFileExporter {
public:
    FontTableFileExporter(const DocxExportContext& context, const qro_write::Document& document,
                          qro_xml::XMLWriter& xml)
        : context_(context), document_(document), xml_(xml) {}

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    std::vector<int> FindFonts() const;
    void ExportFont(int index, const qro_common::FontInfo& font);
    void ExportEmbeddedFaces(const std::string& name);

    const DocxExportContext& context_;
    const qro_write::Document& document_;
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter

#pragma once

#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_write {
class Document;
class Style;
class StyleManager;
}  // namespace qro_write
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class FormatFileExporter;
class StyleCollector;
class StyleIds;

// Writes the defaults of the document and its styles.
class StyleFileExporter final : public DocxFileExporter {
public:
    StyleFileExporter(const qro_write::Document& document, const StyleCollector& used,
                      const StyleIds& styleIds, FormatFileExporter& formats,
                      qro_xml::XMLWriter& xml);

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    void ExportDefaults();
    void ExportStyle(int index);
    void ExportNames(const qro_write::Style& style);
    // The formats that a style has, and those that its regions of tables have.
    template <typename Owner>
    void ExportFormats(const Owner& owner, bool isInstalled);
    void ExportTableStyleOverrides(const qro_write::Style& style);

    const qro_write::Document& document_;
    const qro_write::StyleManager& styleManager_;
    const StyleCollector& used_;
    const StyleIds& styleIds_;
    FormatFileExporter& formats_;
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter

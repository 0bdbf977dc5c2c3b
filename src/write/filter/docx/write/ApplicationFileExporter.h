#pragma once

#include <string_view>

#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_write {
class DocumentSummaryProperties;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

// Writes the part that names the program which has saved the document, and whose document it is.
class ApplicationFileExporter final : public DocxFileExporter {
public:
    ApplicationFileExporter(const qro_write::DocumentSummaryProperties& properties,
                            qro_xml::XMLWriter& xml)
        : properties_(properties), xml_(xml) {}

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    void ExportText(std::string_view name, std::u16string_view text);

    const qro_write::DocumentSummaryProperties& properties_;
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter

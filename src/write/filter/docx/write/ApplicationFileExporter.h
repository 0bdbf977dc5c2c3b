#pragma once

#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

// Writes the part that names the program which has saved the document.
class ApplicationFileExporter final : public DocxFileExporter {
public:
    explicit ApplicationFileExporter(qro_xml::XMLWriter& xml) : xml_(xml) {}

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter

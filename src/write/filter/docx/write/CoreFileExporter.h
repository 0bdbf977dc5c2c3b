#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_write {
class DocumentSummaryProperties;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

// Writes the part with the document's title, author, times and the like.
class CoreFileExporter final : public DocxFileExporter {
public:
    // The time is that of this save, in milliseconds since 1970.
    CoreFileExporter(const qro_write::DocumentSummaryProperties& properties, int64_t saved,
                     qro_xml::XMLWriter& xml)
        : properties_(properties), saved_(saved), xml_(xml) {}

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    void ExportText(std::string_view name, const std::u16string& text);
    void ExportTime(std::string_view name, int64_t time);

    const qro_write::DocumentSummaryProperties& properties_;
    const int64_t saved_;
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter

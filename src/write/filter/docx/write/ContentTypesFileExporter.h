#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>

#include "write/filter/docx/write/DocxFileExporter.h"
#include "write/filter/docx/write/DocxPartType.h"

namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

// Writes the part that says what kind of content each file of the package has.
class ContentTypesFileExporter final : public DocxFileExporter {
public:
    explicit ContentTypesFileExporter(qro_xml::XMLWriter& xml) : xml_(xml) {}

    // A part with a content type of its own; a name keeps its first type.
    void AddOverridePart(std::string_view name, DocxPartType::Code type) {
        AddOverridePart(name, DocxPartType::Get(type).contentType);
    }
    void AddOverridePart(std::string_view name, std::string_view contentType) {
        overrides_.emplace(name, contentType);
    }
    // A file whose content type goes by the extension of its name.
    void AddDefaultExtension(std::string_view name);
    bool HasPart(std::string_view name) const { return overrides_.contains(name); }

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    qro_xml::XMLWriter& xml_;
    std::map<std::string, std::string, std::less<>> overrides_;
    std::set<std::string, std::less<>> extensions_;
};

}  // namespace qro_write_filter

#include "write/filter/docx/write/ApplicationFileExporter.h"

#include "base/xml/XMLWriter.h"

namespace qro_write_filter {

void ApplicationFileExporter::InitNamespace() {
    xml_.Namespace(
        {"", "http://schemas.openxmlformats.org/officeDocument/2006/extended-properties"});
    xml_.Namespace({"vt", "http://schemas.openxmlformats.org/officeDocument/2006/docPropsVTypes"});
}

void ApplicationFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("Properties");
    InitNamespace();
}

void ApplicationFileExporter::ExportPart() {
    constexpr std::pair<std::string_view, std::string_view> PROPERTIES[] = {
        {"Template", "Normal.dotm"}, {"Application", "Scribora"},    {"Company", "orbanet"},
        {"SharedDoc", "false"},      {"HyperlinksChanged", "false"}, {"AppVersion", "04.2000"},
    };
    StartDocument();
    for (const auto& [name, value] : PROPERTIES) {
        const qro_xml::XMLElement property(xml_, name);
        xml_.Text(value);
    }
    EndDocument();
}

void ApplicationFileExporter::EndDocument() {
    xml_.EndDocument();
}

}  // namespace qro_write_filter

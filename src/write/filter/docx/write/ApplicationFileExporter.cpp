#include "write/filter/docx/write/ApplicationFileExporter.h"

#include "base/xml/XMLWriter.h"
#include "write/model/settings/DocumentSummaryProperties.h"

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
    StartDocument();
    ExportText("Template", u"Normal.dotm");
    if (!properties_.GetManager().empty())
        ExportText("Manager", properties_.GetManager());
    ExportText("Application", u"Scribora");
    ExportText("Company", properties_.GetCompany().empty() ? u"orbanet" : properties_.GetCompany());
    ExportText("SharedDoc", u"false");
    if (!properties_.GetHyperlineBase().empty())
        ExportText("HyperlinkBase", properties_.GetHyperlineBase());
    ExportText("HyperlinksChanged", u"false");
    ExportText("AppVersion", u"04.2000");
    EndDocument();
}

void ApplicationFileExporter::ExportText(std::string_view name, std::u16string_view text) {
    const qro_xml::XMLElement property(xml_, name);
    xml_.Text(text);
}

void ApplicationFileExporter::EndDocument() {
    xml_.EndDocument();
}

}  // namespace qro_write_filter

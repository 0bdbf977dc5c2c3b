/*
 * Writes the extended properties of a docx package. ExportPart() runs the whole sequence: it opens
 * the root element, writes the properties one after another and ends the document. Some elements
 * have fixed text, while others depend on the document and are left out when it has no value for
 * them.
 */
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
    // Namespace declarations are attributes of the root, so they have to be written before its
    // first child.
    InitNamespace();
}

void ApplicationFileExporter::ExportPart() {
    StartDocument();
    const std::u16string& usedTemplate = properties_.GetTemplate();
    ExportText("Template", usedTemplate.empty() ? u"Normal.dotm" : usedTemplate);
    if (!properties_.GetManager().empty())
        ExportText("Manager", properties_.GetManager());
    // The block limits the life of the element object: TotalTime has to be closed before the next
    // property begins.
    if (properties_.GetTotalTime() > 0) {
        const qro_xml::XMLElement minutes(xml_, "TotalTime");
        xml_.Integer(properties_.GetTotalTime());
    }
    ExportText("Application", u"Scribora");
    if (!properties_.GetCompany().empty())
        ExportText("Company", properties_.GetCompany());
    else if (!properties_.GetGivenByFile() && !properties_.GetCompanyGiven())
        ExportText("Company", u"orbanet");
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

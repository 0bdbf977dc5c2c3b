#include "write/filter/docx/write/CoreFileExporter.h"

#include <algorithm>
#include <utility>

#include "base/xml/XMLWriter.h"
#include "common/DateUtil.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

void CoreFileExporter::InitNamespace() {
    constexpr qro_xml::XMLNamespace NAMESPACES[] = {
        {"cp", "http://schemas.openxmlformats.org/package/2006/metadata/core-properties"},
        {"dc", "http://purl.org/dc/elements/1.1/"},
        {"dcterms", "http://purl.org/dc/terms/"},
        {"dcmitype", "http://purl.org/dc/dcmitype/"},
        {"xsi", "http://www.w3.org/2001/XMLSchema-instance"},
    };
    for (const qro_xml::XMLNamespace& declared : NAMESPACES)
        xml_.Namespace(declared);
}

void CoreFileExporter::StartDocument() {
    xml_.StartDocument();
    xml_.Start("cp:coreProperties");
    InitNamespace();
}

void CoreFileExporter::ExportPart() {
    StartDocument();
    ExportText("dc:title", properties_.GetTitle());
    ExportText("dc:subject", properties_.GetSubject());
    ExportText("dc:creator", properties_.GetAuthor());
    ExportText("cp:keywords", properties_.GetKeywords());
    ExportText("dc:description", properties_.GetDescription());
    const std::pair<std::string_view, const std::u16string&> rarelyGiven[] = {
        {"cp:category", properties_.GetCategory()},
        {"cp:contentStatus", properties_.GetStatus()},
        {"dc:language", properties_.GetLanguage()},
        {"cp:version", properties_.GetVersion()},
    };
    for (const auto& [name, text] : rarelyGiven) {
        if (!text.empty())
            ExportText(name, text);
    }
    ExportText("cp:lastModifiedBy", properties_.GetLastAuthor());
    {
        const qro_xml::XMLElement revision(xml_, "cp:revision");
        xml_.Integer(std::max(properties_.GetRevision(), 1));
    }
    ExportTime("dcterms:created", properties_.GetCreated());
    ExportTime("dcterms:modified", properties_.GetLastSaved() > 0 ? saved_ : 0);
    ExportTime("cp:lastPrinted", properties_.GetLastPrinted());
    EndDocument();
}

void CoreFileExporter::ExportText(std::string_view name, const std::u16string& text) {
    const qro_xml::XMLElement element(xml_, name);
    xml_.Text(text);
}

void CoreFileExporter::ExportTime(std::string_view name, int64_t time) {
    std::u16string text;
    if (time <= 0 || !qro_common::getW3CDTFFromUTCTime(text, time))
        return;
    const qro_xml::XMLElement element(xml_, name);
    if (name.starts_with("dcterms:"))
        xml_.Attribute("xsi:type", "dcterms:W3CDTF");
    xml_.Text(text);
}

void CoreFileExporter::EndDocument() {
    xml_.EndDocument();
}

}  // namespace qro_write_filter

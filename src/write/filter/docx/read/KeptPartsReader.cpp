#include "write/filter/docx/read/KeptPartsReader.h"

#include <cstdint>
#include <new>
#include <string_view>
#include <utility>
#include <vector>

#include "openxml/OpenXMLImportUtils.h"
#include "openxml/PackageParts.h"

namespace qro_write_filter {

using qro_filter_import_openxml::OpenXMLImportUtils;
using qro_filter_import_openxml::PackageParts;

namespace {

// The strict kind of package has namespaces of its own, which don't fit into what is saved.
std::string WithNamespace(std::string bytes, std::string_view name) {
    return bytes.find(name) != bytes.npos ? std::move(bytes) : std::string();
}

}  // namespace

void KeptPartsReader::ReadCustomProperties(const std::string& part) {
    parts_.customProperties = WithNamespace(
        Read(part), "http://schemas.openxmlformats.org/officeDocument/2006/custom-properties");
}

void KeptPartsReader::ReadData(const std::string& part) {
    if (!names_.insert(part).second)
        return;
    if (std::string content = Read(part); !content.empty())
        parts_.data.push_back({std::move(content), ReadProperties(part)});
}

void KeptPartsReader::ReadFont(qro_write::KeptParts::Font font, const std::string& part) {
    font.content = Read(part);
    if (!font.content.empty())
        parts_.fonts.push_back(std::move(font));
}

std::string KeptPartsReader::ReadProperties(const std::string& dataPart) const {
    qro_filter_import_openxml::RelationshipKinds kinds;
    const std::unique_ptr<qro_filter_import_openxml::RelationshipMap> relationships(
        OpenXMLImportUtils::CreateOpenXMLRels(package_, dataPart, &kinds));
    for (const auto& [id, kind] : kinds) {
        if (kind == u"customXmlProps") {
            return WithNamespace(Read(PackageParts::GetPartName(relationships->at(id))),
                                 "http://schemas.openxmlformats.org/officeDocument/2006/customXml");
        }
    }
    return {};
}

// What can't be kept is no reason to refuse the document.
std::string KeptPartsReader::Read(const std::string& part) const {
    try {
        const std::vector<uint8_t> bytes = OpenXMLImportUtils::ReadPart(package_, part);
        return {bytes.begin(), bytes.end()};
    } catch (const std::bad_alloc&) {
        return {};
    }
}

std::shared_ptr<const qro_write::KeptParts> KeptPartsReader::Take() {
    return std::make_shared<const qro_write::KeptParts>(std::exchange(parts_, {}));
}

}  // namespace qro_write_filter

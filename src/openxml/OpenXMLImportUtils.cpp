#include "openxml/OpenXMLImportUtils.h"

#include <string_view>

#include "base/xml/XMLSource.h"
#include "base/zip/ZipEntryInputStream.h"
#include "openxml/OpenXMLRelsHandler.h"

namespace qro_filter_import_openxml {

namespace {

std::string GetRelationshipsPartName(std::string partName) {
    const size_t slash = partName.rfind('/');
    if (slash == std::string::npos)
        partName.insert(0, "_rels/");
    else
        partName.insert(slash, "/_rels");
    return partName + ".rels";
}

void ShortenAbsoluteTargets(RelationshipMap& relationships) {
    constexpr std::u16string_view WORD_FOLDER = u"/word/";
    for (auto& [id, target] : relationships) {
        if (target.starts_with(WORD_FOLDER))
            target.erase(0, WORD_FOLDER.size());
    }
}

}  // namespace

RelationshipMap* OpenXMLImportUtils::CreateOpenXMLRels(qro_base::ZipFile& package,
                                                       const std::string& partName,
                                                       RelationshipKinds* kinds) {
    qro_xml::XMLSource source(package, GetRelationshipsPartName(partName).c_str());
    if (!source.IsValid())
        return nullptr;
    OpenXMLRelsHandler handler(source);
    handler.Handle();
    std::unique_ptr<RelationshipMap> relationships = handler.TakeRelationships();
    ShortenAbsoluteTargets(*relationships);
    if (kinds)
        *kinds = handler.GetKinds();
    return relationships.release();
}

std::vector<uint8_t> OpenXMLImportUtils::ReadPart(qro_base::ZipFile& package,
                                                  const std::string& partName) {
    constexpr size_t STEP = 64 * 1024;
    qro_base::ZipEntryInputStream in(package, partName.c_str());
    std::vector<uint8_t> bytes;
    if (!in.IsOpen())
        return bytes;
    // The size that the package claims may be false.
    for (;;) {
        const size_t size = bytes.size();
        bytes.resize(size + STEP);
        const unsigned long count = in.Read(reinterpret_cast<char*>(bytes.data() + size), STEP);
        const bool ended = count == 0 || count > STEP;
        bytes.resize(size + (ended ? 0 : count));
        if (ended)
            break;
    }
    in.Close();
    return bytes;
}

}  // namespace qro_filter_import_openxml

/*
 * Gets relationships and raw bytes out of a package. CreateOpenXMLRels works out which entry holds
 * the relationships of a part, lets OpenXMLRelsHandler read it, and then rewrites the targets
 * inside the package into the naming that all maps share. ReadPart stands apart from that and
 * copies one entry into memory in steps, under a fixed limit.
 */
#include "openxml/OpenXMLImportUtils.h"

#include <new>

#include "base/characters/Utf8.h"
#include "base/environment/RequireMemory.h"
#include "base/xml/XMLSource.h"
#include "base/zip/ZipEntryInputStream.h"
#include "openxml/OpenXMLRelsHandler.h"
#include "openxml/PackageParts.h"

namespace qro_filter_import_openxml {

namespace {

// "word/document.xml" gives "word/_rels/document.xml.rels" and "document.xml" gives
// "_rels/document.xml.rels". The empty name, which stands for the package itself, gives
// "_rels/.rels".
std::string GetRelationshipsPartName(std::string partName) {
    const size_t slash = partName.rfind('/');
    if (slash == std::string::npos)
        partName.insert(0, "_rels/");
    else
        partName.insert(slash, "/_rels");
    return partName + ".rels";
}

}  // namespace

RelationshipMap* OpenXMLImportUtils::CreateOpenXMLRels(qro_base::ZipFile& package,
                                                       const std::string& partName,
                                                       RelationshipKinds* kinds) {
    const PackageParts parts(package);
    qro_xml::XMLSource source(package, parts.Find(GetRelationshipsPartName(partName)).c_str());
    if (!source.IsValid())
        return nullptr;
    OpenXMLRelsHandler handler(source);
    handler.Handle();
    // Must come after Handle, which creates the map; before it the pointer is null and the loop
    // below would dereference it.
    std::unique_ptr<RelationshipMap> relationships = handler.TakeRelationships();
    // Targets are relative to the folder of partName. For "word/document.xml", the target
    // "media/image1.png" resolves to "word/media/image1.png" and is stored as "media/image1.png"
    // again, while "../docProps/app.xml" becomes "/docProps/app.xml". Addresses stay as they are
    // written.
    for (auto& [id, target] : *relationships) {
        if (handler.NamesPart(id))
            target = PackageParts::GetTargetName(parts.Resolve(partName, qro_base::ToUtf8(target)));
    }
    if (kinds)
        *kinds = handler.GetKinds();
    return relationships.release();
}

std::vector<uint8_t> OpenXMLImportUtils::ReadPart(qro_base::ZipFile& package,
                                                  const std::string& partName) {
    constexpr size_t STEP = 64 * 1024;
    constexpr size_t MAX_PART_SIZE = size_t{256} << 20;
    qro_base::ZipEntryInputStream in(package, partName.c_str());
    std::vector<uint8_t> bytes;
    if (!in.IsOpen())
        return bytes;
    // The size that the package claims may be false.
    for (;;) {
        const size_t size = bytes.size();
        // Checked before each step, so a part of 256 MiB or more throws, whatever size its entry
        // states.
        if (size >= MAX_PART_SIZE)
            throw std::bad_alloc();
        qro_base::RequireMemory(size);
        bytes.resize(size + STEP);
        const unsigned long count = in.Read(reinterpret_cast<char*>(bytes.data() + size), STEP);
        // A count above STEP can't be a number of bytes read; it would be a negative result turned
        // unsigned. It ends the loop as 0 does, and the bytes of the earlier steps are kept.
        const bool ended = count == 0 || count > STEP;
        bytes.resize(size + (ended ? 0 : count));
        if (ended)
            break;
    }
    in.Close();
    return bytes;
}

}  // namespace qro_filter_import_openxml

#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "openxml/RelationshipMap.h"

namespace qro_base {
class ZipFile;
}

namespace qro_filter_import_openxml {

class OpenXMLImportUtils {
public:
    // What the part of this name refers to; the caller owns the map. Null when it has no
    // relationships part. A part has the same name in every map: see PackageParts::GetTargetName.
    // Also fills in what the relationships are for, when asked.
    static RelationshipMap* CreateOpenXMLRels(qro_base::ZipFile& package,
                                              const std::string& partName,
                                              RelationshipKinds* kinds = nullptr);
    // All bytes of a part; none when it is missing. One that is too large throws std::bad_alloc.
    static std::vector<uint8_t> ReadPart(qro_base::ZipFile& package, const std::string& partName);
};

}  // namespace qro_filter_import_openxml

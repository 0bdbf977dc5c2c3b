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
    // relationships part. A target below the folder "word", given as "/word/...", is named from
    // there like the others, so that one part has one name in every map. Also fills in what the
    // relationships are for, when asked.
    static RelationshipMap* CreateOpenXMLRels(qro_base::ZipFile& package,
                                              const std::string& partName,
                                              RelationshipKinds* kinds = nullptr);
    // All bytes of a part; none when it is missing.
    static std::vector<uint8_t> ReadPart(qro_base::ZipFile& package, const std::string& partName);
};

}  // namespace qro_filter_import_openxml

#include "olefs/StorageEntry.h"

namespace qro_olefs {

Entry* StorageEntry::GetEntry(std::string_view name) const {
    for (const auto& child : children_) {
        if (child->name == name)
            return child.get();
    }
    for (const auto& child : children_) {
        if (child->IsStream())
            continue;
        if (Entry* entry = static_cast<const StorageEntry&>(*child).GetEntry(name))
            return entry;
    }
    return nullptr;
}

}  // namespace qro_olefs

#include "olefs/StorageEntry.h"

#include <algorithm>

#include "olefs/StreamEntry.h"

namespace qro_olefs {

namespace {

char ToLowerCase(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}

bool EqualsIgnoringCase(std::string_view left, std::string_view right) {
    return std::equal(left.begin(), left.end(), right.begin(), right.end(),
                      [](char a, char b) { return ToLowerCase(a) == ToLowerCase(b); });
}

}  // namespace

Entry* StorageEntry::FindChild(std::string_view name) const {
    Entry* found = nullptr;
    for (const auto& child : children_) {
        if (child->name == name)
            return child.get();
        if (!found && EqualsIgnoringCase(child->name, name))
            found = child.get();
    }
    return found;
}

StreamEntry* StorageEntry::FindStream(std::string_view name) const {
    Entry* entry = FindChild(name);
    return entry && entry->IsStream() ? static_cast<StreamEntry*>(entry) : nullptr;
}

}  // namespace qro_olefs

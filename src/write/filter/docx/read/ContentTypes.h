#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_write_filter {

// Which parts a package declares with a content type.
class ContentTypes : public qro_base::NonCopyable {
public:
    using PartNames = std::vector<std::u16string>;

    void AddPartName(const std::u16string& contentType, const std::u16string& partName) {
        partNames_[contentType].push_back(partName);
    }
    // In document order, each with its leading slash; null when no part has the type.
    const PartNames* GetPartNames(const std::u16string& contentType) const {
        const auto found = partNames_.find(contentType);
        return found != partNames_.end() ? &found->second : nullptr;
    }

private:
    std::map<std::u16string, PartNames> partNames_;
};

}  // namespace qro_write_filter

#pragma once

#include <algorithm>
#include <string_view>

#include "write/model/settings/DocProperties.h"

namespace qro_write {

// The setting that says who may edit what.
inline constexpr char DOCUMENT_PROTECTION[] = "documentProtection";

// One of the settings that are only kept for other programs; null when the document has none of
// this name.
inline const KeptElement* findKeptSetting(const DocProperties& properties, std::string_view name) {
    const KeptElements& settings = properties.GetKeptSettings();
    const auto found = std::ranges::find_if(settings, [&](const KeptElement& setting) {
        return setting.depth == 0 && setting.name == name;
    });
    return found != settings.end() ? &*found : nullptr;
}

}  // namespace qro_write

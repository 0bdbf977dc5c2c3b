#pragma once

#include <algorithm>
#include <iterator>
#include <vector>

#include "write/model/annotations/Field.h"

namespace qro_write_filter {

// The entry of a field that has begun and not ended yet; the end without one. Inner fields end
// first, so it stands near the end even if very many are open.
template <typename OpenField>
auto FindOpenField(std::vector<OpenField>& openFields, const qro_write::Field& field) {
    const auto found = std::find_if(openFields.rbegin(), openFields.rend(),
                                    [&](const OpenField& open) { return open.field == &field; });
    return found == openFields.rend() ? openFields.end() : std::prev(found.base());
}

}  // namespace qro_write_filter

#pragma once

#include <optional>

namespace qro_write_filter {

// What a list of paragraph properties says of numbering.
struct DocNumbering {
    // The list that the paragraph is in, from 1, and the level. A removed numbering has neither.
    std::optional<int> list;
    std::optional<int> level;
    bool isRemoved = false;

    bool IsEmpty() const { return !list && !level && !isRemoved; }
};

}  // namespace qro_write_filter

#pragma once

#include <memory>
#include <string>

#include "write/model/annotations/KeptRange.h"

namespace qro_write_ctrl {

// A bookmark as the history keeps it.
struct BookmarkRecord {
    int storyId = -1;
    int firstColumn = -1;  // -1 unless it covers columns of a table
    int lastColumn = -1;
    int start = 0;
    int end = 0;
    std::u16string name;
    std::shared_ptr<const qro_write::KeptRange> kept = nullptr;
};

}  // namespace qro_write_ctrl

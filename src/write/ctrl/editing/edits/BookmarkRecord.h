#pragma once

#include <string>

namespace qro_write_ctrl {

// A bookmark as the history keeps it.
struct BookmarkRecord {
    int storyId = -1;
    int firstColumn = -1;  // -1 unless it covers columns of a table
    int lastColumn = -1;
    int start = 0;
    int end = 0;
    std::u16string name;
};

}  // namespace qro_write_ctrl

#pragma once

#include <string>
#include <vector>

#include "write/filter/story/StoryRange.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// A bookmark of a story that is being read.
struct StoryBookmark {
    std::u16string name;
    StoryRange range;
    // Of a table, -1 for none.
    int firstColumn = -1;
    int lastColumn = -1;
};

// Gives a story that is complete its bookmarks. Those without a range there are left out.
void AddBookmarks(qro_write::Story& story, const std::vector<StoryBookmark>& bookmarks);

}  // namespace qro_write_filter

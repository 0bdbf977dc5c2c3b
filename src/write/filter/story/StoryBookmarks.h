#pragma once

#include <memory>
#include <string>
#include <vector>

#include "write/filter/story/StoryRange.h"
#include "write/model/Forward.h"
#include "write/model/annotations/KeptRange.h"

namespace qro_write_filter {

// A bookmark of a story that is being read.
struct StoryBookmark {
    std::u16string name;
    StoryRange range;
    // Of a table, -1 for none.
    int firstColumn = -1;
    int lastColumn = -1;
    // Null for real bookmarks.
    std::shared_ptr<qro_write::KeptRange> kept = nullptr;
};

// Gives a story that is complete its bookmarks. Those without a range there are left out.
void AddBookmarks(qro_write::Story& story, const std::vector<StoryBookmark>& bookmarks);

}  // namespace qro_write_filter

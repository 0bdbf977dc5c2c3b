#pragma once

#include <map>

#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/story/StoryBookmarks.h"

namespace qro_write_filter {

// Reads the bookmarks of stories.
class BookmarkReader {
public:
    explicit BookmarkReader(StoryText& text) : text_(text) {}

    QRO_DOCX_START(BookmarkStart);
    QRO_DOCX_START(BookmarkEnd);

    // Gives a story that is complete its bookmarks.
    void Register(qro_write::Story& story);

private:
    StoryText& text_;
    std::map<int, std::map<int, StoryBookmark>> bookmarks_;  // by story id, then by bookmark id
};

}  // namespace qro_write_filter

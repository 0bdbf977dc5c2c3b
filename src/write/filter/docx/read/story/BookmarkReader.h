#pragma once

#include <map>
#include <string>

#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/story/StoryRange.h"

namespace qro_write {
class Story;
}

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
    struct Bookmark {
        std::u16string name;
        StoryRange range;
        // Of a table, -1 for none.
        int firstColumn = -1;
        int lastColumn = -1;
    };

    StoryText& text_;
    std::map<int, std::map<int, Bookmark>> bookmarks_;  // by story id, then by bookmark id
};

}  // namespace qro_write_filter

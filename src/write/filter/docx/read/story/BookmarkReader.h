#pragma once

#include <map>

#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/story/StoryBookmarks.h"

namespace qro_write_filter {

// Reads the bookmarks of stories, and keeps permissions, which are marked alike.
class BookmarkReader {
public:
    explicit BookmarkReader(StoryText& text) : text_(text) {}

    QRO_DOCX_START(BookmarkStart);
    QRO_DOCX_START(BookmarkEnd);
    // Who may edit a stretch of a protected document.
    QRO_DOCX_START(PermStart);
    QRO_DOCX_START(PermEnd);

    // Gives a story that is complete its bookmarks.
    void Register(qro_write::Story& story);

private:
    using Bookmarks = std::map<int, std::map<int, StoryBookmark>>;

    void End(Bookmarks& all, const XMLAttributes& attributes);

    StoryText& text_;
    // By story id, then by their own ids.
    Bookmarks bookmarks_;
    Bookmarks permissions_;
};

}  // namespace qro_write_filter

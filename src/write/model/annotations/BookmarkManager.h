#pragma once

#include <map>
#include <string>
#include <string_view>

#include "write/model/annotations/AnnotationManager.h"
#include "write/model/annotations/Bookmark.h"

namespace qro_write {

// The bookmarks of a story, in text order after an update. No two of them have the same name.
class BookmarkManager : public AnnotationManager<Bookmark> {
public:
    int GetBookmarkCount() const { return static_cast<int>(annotations_.size()); }
    // Null for an index that isn't there.
    Bookmark* GetBookmark(int index) const;
    const List& GetBookmarks() const { return annotations_; }

    // Adopts the bookmark. It takes the place of one that had its name, which is deleted.
    void AddBookmark(Bookmark* bookmark);
    // Takes out the bookmark that has the name of the given one. It is then the caller's.
    void ClearBookmark(const Bookmark* bookmark);
    // The same for any number of listed ones.
    void ClearBookmarks(const List& bookmarks);
    // Sorts the bookmarks. Call it after adding, and after changing a name or a range.
    void UpdateBookmarks();

    // Null when there is none.
    Bookmark* Find(std::u16string_view name) const;
    // The index of the first bookmark that begins at or behind an offset, in text order.
    int FindIndexFrom(int start) const;
    // The first bookmark with the same start and end.
    Bookmark* FindWithRange(const qro_text::NodeRange& range) const;
    // The bookmarks that meet a range, null when there are none. The flags leave out those that
    // enclose it on both sides, that lie inside it, and that cross one of its ends.
    std::unique_ptr<List> Find(const qro_text::NodeRange& range, bool excludeEnclosing,
                               bool excludeContained, bool excludePartial) const;

private:
    std::map<std::u16string, Bookmark*, std::less<>> byName_;
};

}  // namespace qro_write

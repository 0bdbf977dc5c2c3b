#include "write/model/annotations/BookmarkManager.h"

#include <algorithm>

#include "base/DereferenceLess.h"
#include "write/model/TakeFromList.h"

namespace qro_write {

Bookmark* BookmarkManager::GetBookmark(int index) const {
    return index >= 0 && index < GetBookmarkCount() ? annotations_[index] : nullptr;
}

void BookmarkManager::AddBookmark(Bookmark* bookmark) {
    const auto [entry, isNew] = byName_.try_emplace(bookmark->GetName(), bookmark);
    if (isNew) {
        annotations_.push_back(bookmark);
        return;
    }
    Bookmark* old = entry->second;
    if (old == bookmark)
        return;
    std::replace(annotations_.begin(), annotations_.end(), old, bookmark);
    entry->second = bookmark;
    delete old;
}

int BookmarkManager::FindIndexFrom(int start) const {
    const auto found = std::ranges::lower_bound(
        annotations_, start, {},
        [](const Bookmark* bookmark) { return bookmark->GetRange().GetStart(); });
    return static_cast<int>(found - annotations_.begin());
}

void BookmarkManager::ClearBookmark(const Bookmark* bookmark) {
    const auto entry = byName_.find(bookmark->GetName());
    if (entry == byName_.end())
        return;
    std::erase(annotations_, entry->second);
    byName_.erase(entry);
}

void BookmarkManager::ClearBookmarks(const List& bookmarks) {
    for (const Bookmark* bookmark : TakeFromList(annotations_, bookmarks))
        byName_.erase(bookmark->GetName());
}

void BookmarkManager::UpdateBookmarks() {
    std::stable_sort(annotations_.begin(), annotations_.end(), qro_base::DereferenceLess());
    byName_.clear();
    for (Bookmark* bookmark : annotations_)
        byName_.try_emplace(bookmark->GetName(), bookmark);
}

Bookmark* BookmarkManager::Find(std::u16string_view name) const {
    const auto entry = byName_.find(name);
    return entry != byName_.end() ? entry->second : nullptr;
}

Bookmark* BookmarkManager::FindWithRange(const qro_text::NodeRange& range) const {
    const auto found =
        std::find_if(annotations_.begin(), annotations_.end(),
                     [&range](const Bookmark* bookmark) { return bookmark->GetRange() == range; });
    return found != annotations_.end() ? *found : nullptr;
}

std::unique_ptr<BookmarkManager::List> BookmarkManager::Find(const qro_text::NodeRange& range,
                                                             bool excludeEnclosing,
                                                             bool excludeContained,
                                                             bool excludePartial) const {
    std::unique_ptr<List> found =
        FindIntersecting(range, excludeEnclosing, excludeContained, excludePartial);
    if (!found)
        return nullptr;
    // A caret bookmark doesn't count as lying at a caret.
    std::erase_if(*found, [end = range.GetEnd()](const Bookmark* bookmark) {
        return bookmark->GetRange().IsCaret() && bookmark->GetRange().GetEnd() == end;
    });
    return found->empty() ? nullptr : std::move(found);
}

}  // namespace qro_write

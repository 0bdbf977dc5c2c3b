/*
 * Sees to it that the copy of a kept range doesn't share a control's id with another in the
 * document. The ids in use are read from the bookmarks at the first copy that has one, and each id
 * given out afterwards is added to them.
 */
#include "write/model/annotations/KeptCopies.h"

#include <utility>

#include "base/characters/Utf8.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write {

namespace {

// Of a control; null when it has none.
template <typename Range>
auto findId(Range& range) -> decltype(&range.properties.front().attributes.front().second) {
    // The value of the first attribute is taken as the id, whatever that attribute's name.
    for (auto& element : range.properties) {
        if (range.IsControl() && element.depth == 1 && element.name == "id" &&
            !element.attributes.empty())
            return &element.attributes.front().second;
    }
    return nullptr;
}

}  // namespace

std::shared_ptr<const KeptRange> KeptCopies::Copy(const std::shared_ptr<const KeptRange>& kept) {
    const std::u16string* id = findId(*kept);
    if (!id)
        return kept;
    if (!taken_)
        taken_ = ReadIds();
    // An id that nobody holds yet can stay, and the range is shared without a copy.
    if (taken_->insert(*id).second)
        return kept;
    std::u16string number;
    // Counts on past numbers that are taken: from 0, with "1" and "2" in use, it gives "3".
    do
        number = qro_base::ToUtf16(std::to_string(++lastNumber_));
    while (!taken_->insert(number).second);
    KeptRange copy = *kept;
    *findId(copy) = std::move(number);
    return std::make_shared<const KeptRange>(std::move(copy));
}

std::set<std::u16string> KeptCopies::ReadIds() const {
    std::set<std::u16string> ids;
    for (const auto& [storyId, story] : document_.GetStories()) {
        const BookmarkManager* bookmarks = story->GetBookmarkManager();
        for (int index = 0; bookmarks && index < bookmarks->GetBookmarkCount(); ++index) {
            const auto& kept = bookmarks->GetBookmark(index)->GetKept();
            if (const std::u16string* id = kept ? findId(*kept) : nullptr)
                ids.insert(*id);
        }
    }
    return ids;
}

}  // namespace qro_write

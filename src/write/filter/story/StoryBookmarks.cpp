/*
 * Turns the bookmarks collected while reading into ones of the model, once the nodes of the story
 * are in place and offsets from its root can be found.
 */
#include "write/filter/story/StoryBookmarks.h"

#include <algorithm>
#include <memory>

#include "text/nodes/NodeUtils.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write_filter {

void AddBookmarks(qro_write::Story& story, const std::vector<StoryBookmark>& bookmarks) {
    qro_text::CompositeNode& root = *story.GetRootNode();
    const int last = static_cast<int>(root.GetSize()) - 1;
    if (bookmarks.empty() || last < 0)
        return;
    for (const StoryBookmark& info : bookmarks) {
        const auto place = info.range.Locate();
        if (!place)
            continue;
        auto bookmark = std::make_unique<qro_write::Bookmark>(info.name);
        // A place may lie just behind the text, so both ends are held to the last position: in a
        // root of size 10, 4 to 10 becomes 4 to 9.
        qro_text::NodeUtils::MakeNodeRange(root, std::min(place->first, last),
                                           std::min(place->second, last), bookmark->GetRange());
        bookmark->SetFirstColumn(info.firstColumn);
        bookmark->SetLastColumn(info.lastColumn);
        if (info.kept) {
            qro_write::noteText(*info.kept, story, bookmark->GetRange().GetStart(),
                                bookmark->GetRange().GetEnd());
            bookmark->SetKept(info.kept);
        }
        story.ConfirmBookmarkManager().AddBookmark(bookmark.release());
    }
    // The manager is made with the first bookmark added, so there may be none if all were left
    // out.
    if (story.GetBookmarkManager())
        story.GetBookmarkManager()->UpdateBookmarks();
}

}  // namespace qro_write_filter

#include "write/ctrl/editing/references/Bookmarks.h"

#include <memory>

#include "ctrl/actions/CompoundEdit.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/InsertBookmarkEdit.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write_ctrl {

using qro_write::Bookmark;
using qro_write::BookmarkManager;

std::optional<BookmarkRecord> findBookmark(const qro_write::Document& document,
                                           std::u16string_view name) {
    for (const qro_write::Story* story : document.GetOriginalStories()) {
        const BookmarkManager* bookmarks = story->GetBookmarkManager();
        if (const Bookmark* bookmark = bookmarks ? bookmarks->Find(name) : nullptr)
            return BookmarkRecord{story->GetId(),
                                  bookmark->GetFirstColumn(),
                                  bookmark->GetLastColumn(),
                                  bookmark->GetRange().GetStart(),
                                  bookmark->GetRange().GetEnd(),
                                  bookmark->GetName()};
    }
    return std::nullopt;
}

void addBookmark(const qro_write::Document& document, const BookmarkRecord& record) {
    qro_write::Story* story = document.GetStory(record.storyId);
    if (!story)
        return;
    auto bookmark = std::make_unique<Bookmark>(record.name);
    bookmark->SetFirstColumn(record.firstColumn);
    bookmark->SetLastColumn(record.lastColumn);
    qro_text::NodeUtils::MakeNodeRange(*story->GetRootNode(), record.start, record.end,
                                       bookmark->GetRange());
    story->ConfirmBookmarkManager().InsertBookmark(bookmark.release());
}

void removeBookmark(const qro_write::Document& document, const BookmarkRecord& record) {
    const qro_write::Story* story = document.GetStory(record.storyId);
    BookmarkManager* bookmarks = story ? story->GetBookmarkManager() : nullptr;
    const std::unique_ptr<Bookmark> bookmark(bookmarks ? bookmarks->Find(record.name) : nullptr);
    if (!bookmark)
        return;
    bookmarks->ClearBookmark(bookmark.get());
}

void insertBookmark(WriteDocumentSession& session, const BookmarkRecord& record,
                    qro_ctrl::CompoundEdit* edit) {
    auto unit = std::make_unique<InsertBookmarkEdit>(
        session, record, findBookmark(*session.GetDocument(), record.name));
    unit->Redo();
    if (edit)
        edit->AddEdit(unit.release());
}

}  // namespace qro_write_ctrl

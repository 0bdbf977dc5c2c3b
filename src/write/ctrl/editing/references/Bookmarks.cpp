/*
 * Finds, adds and removes bookmarks in the stories of a document, by way of records that hold a
 * story id, positions and a name instead of pointers. Lookup goes by name alone. Adding and
 * removing work on the bookmark managers directly and record nothing; insertBookmark and
 * insertBookmarks wrap the records in an edit unit, carry it out and hand it to a compound edit.
 */
#include "write/ctrl/editing/references/Bookmarks.h"

#include <map>
#include <memory>
#include <set>
#include <utility>

#include "ctrl/actions/CompoundEdit.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/InsertBookmarkEdit.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write_ctrl {

using qro_write::Bookmark;
using qro_write::BookmarkManager;

namespace {

std::optional<BookmarkRecord> findBookmarkIn(const qro_write::Story& story,
                                             std::u16string_view name) {
    const BookmarkManager* bookmarks = story.GetBookmarkManager();
    const Bookmark* bookmark = bookmarks ? bookmarks->Find(name) : nullptr;
    if (!bookmark)
        return std::nullopt;
    // Copies everything out of the live bookmark, so the record stays usable after that is
    // deleted.
    return BookmarkRecord{story.GetId(),
                          bookmark->GetFirstColumn(),
                          bookmark->GetLastColumn(),
                          bookmark->GetRange().GetStart(),
                          bookmark->GetRange().GetEnd(),
                          bookmark->GetName(),
                          bookmark->GetKept()};
}

}  // namespace

std::optional<BookmarkRecord> findBookmark(const qro_write::Document& document,
                                           std::u16string_view name) {
    // Most stand in the body, beside which each note is a story, too.
    const qro_write::Story* body = document.GetStory(-1);
    // The body is asked first, so its bookmark wins over one of the same name in another story.
    auto found = body ? findBookmarkIn(*body, name) : std::nullopt;
    if (found)
        return found;
    for (const qro_write::Story* story : document.GetOriginalStories()) {
        found = findBookmarkIn(*story, name);
        if (found)
            return found;
    }
    return std::nullopt;
}

void addBookmarks(const qro_write::Document& document, const std::vector<BookmarkRecord>& records) {
    // Collects each manager once, however many records go to it, so that the update below runs a
    // single time per story, after all its bookmarks are in.
    std::set<BookmarkManager*> changed;
    for (const BookmarkRecord& record : records) {
        qro_write::Story* story = document.GetStory(record.storyId);
        if (!story)
            continue;
        auto bookmark = std::make_unique<Bookmark>(record.name);
        bookmark->SetFirstColumn(record.firstColumn);
        bookmark->SetLastColumn(record.lastColumn);
        bookmark->SetKept(record.kept);
        // Turns the positions into a range of nodes, so they must fit the text of the story as it
        // is now.
        qro_text::NodeUtils::MakeNodeRange(*story->GetRootNode(), record.start, record.end,
                                           bookmark->GetRange());
        BookmarkManager& bookmarks = story->ConfirmBookmarkManager();
        // The manager takes over the bookmark; removeBookmarks deletes it after taking it out
        // again.
        bookmarks.AddBookmark(bookmark.release());
        changed.insert(&bookmarks);
    }
    for (BookmarkManager* bookmarks : changed)
        bookmarks->UpdateBookmarks();
}

void removeBookmarks(const qro_write::Document& document,
                     const std::vector<BookmarkRecord>& records) {
    // Gathers the bookmarks by manager, to clear them together. A record is matched by story and
    // name, and its positions aren't compared. Records must differ in name within a story, because
    // a bookmark may be listed only once for deletion.
    std::map<BookmarkManager*, std::vector<Bookmark*>> removed;
    for (const BookmarkRecord& record : records) {
        const qro_write::Story* story = document.GetStory(record.storyId);
        BookmarkManager* bookmarks = story ? story->GetBookmarkManager() : nullptr;
        if (Bookmark* bookmark = bookmarks ? bookmarks->Find(record.name) : nullptr)
            removed[bookmarks].push_back(bookmark);
    }
    for (const auto& [bookmarks, list] : removed) {
        // Must come before the deletion, or the manager would still hold pointers to freed
        // bookmarks.
        bookmarks->ClearBookmarks(list);
        for (const Bookmark* bookmark : list)
            delete bookmark;
    }
}

void insertBookmark(WriteDocumentSession& session, const BookmarkRecord& record,
                    qro_ctrl::CompoundEdit* edit) {
    // The former holder of the name has to be looked up before inserting, as afterwards the search
    // could find the new bookmark.
    insertBookmarks(session, {record}, findBookmark(*session.GetDocument(), record.name), edit);
}

void insertBookmarks(WriteDocumentSession& session, std::vector<BookmarkRecord> records,
                     std::optional<BookmarkRecord> replaced, qro_ctrl::CompoundEdit* edit) {
    // Without records no unit is made, and what was to be replaced stays too.
    if (records.empty())
        return;
    auto unit =
        std::make_unique<InsertBookmarkEdit>(session, std::move(records), std::move(replaced));
    // Carries out the insertion for the first time. If there is no edit to take the unit, it is
    // freed on return and nothing is left to undo.
    unit->Redo();
    if (edit)
        edit->AddEdit(unit.release());
}

}  // namespace qro_write_ctrl

#include "write/ctrl/editing/edits/InsertBookmarkEdit.h"

#include <utility>

#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

InsertBookmarkEdit::InsertBookmarkEdit(WriteDocumentSession& session,
                                       std::vector<BookmarkRecord> inserted,
                                       std::optional<BookmarkRecord> replaced)
    : StoryEdit(session, inserted.front().storyId),
      inserted_(std::move(inserted)),
      replaced_(replaced ? std::vector{*std::move(replaced)} : std::vector<BookmarkRecord>()) {}

void InsertBookmarkEdit::Undo() {
    const qro_write::Document& document = *GetSession().GetDocument();
    removeBookmarks(document, inserted_);
    addBookmarks(document, replaced_);
}

void InsertBookmarkEdit::Redo() {
    const qro_write::Document& document = *GetSession().GetDocument();
    removeBookmarks(document, replaced_);
    addBookmarks(document, inserted_);
}

}  // namespace qro_write_ctrl

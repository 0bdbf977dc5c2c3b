#include "write/ctrl/editing/edits/InsertBookmarkEdit.h"

#include <utility>

#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

InsertBookmarkEdit::InsertBookmarkEdit(WriteDocumentSession& session, BookmarkRecord inserted,
                                       std::optional<BookmarkRecord> replaced)
    : StoryEdit(session, inserted.storyId),
      inserted_(std::move(inserted)),
      replaced_(std::move(replaced)) {}

void InsertBookmarkEdit::Undo() {
    const qro_write::Document& document = *GetSession().GetDocument();
    removeBookmark(document, inserted_);
    if (replaced_)
        addBookmark(document, *replaced_);
}

void InsertBookmarkEdit::Redo() {
    const qro_write::Document& document = *GetSession().GetDocument();
    if (replaced_)
        removeBookmark(document, *replaced_);
    addBookmark(document, inserted_);
}

}  // namespace qro_write_ctrl

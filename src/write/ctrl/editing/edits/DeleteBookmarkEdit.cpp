/*
 * Undo adds the recorded bookmark to the document and Redo removes it, each by handing the same
 * record, as a list of one, to the shared bookmark functions.
 */
#include "write/ctrl/editing/edits/DeleteBookmarkEdit.h"

#include <utility>

#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

DeleteBookmarkEdit::DeleteBookmarkEdit(WriteDocumentSession& session, BookmarkRecord bookmark)
    : StoryEdit(session, bookmark.storyId), bookmark_(std::move(bookmark)) {}

void DeleteBookmarkEdit::Undo() {
    addBookmarks(*GetSession().GetDocument(), {bookmark_});
}

void DeleteBookmarkEdit::Redo() {
    removeBookmarks(*GetSession().GetDocument(), {bookmark_});
}

}  // namespace qro_write_ctrl

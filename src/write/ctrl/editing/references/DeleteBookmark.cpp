/*
 * Deletes the bookmark of a given name, in whatever story it stands, through a DeleteBookmarkEdit
 * that joins the edit of the scope.
 */
#include "write/ctrl/editing/references/DeleteBookmark.h"

#include "write/ctrl/editing/edits/DeleteBookmarkEdit.h"
#include "write/ctrl/editing/references/Bookmarks.h"

namespace qro_write_ctrl {

bool DeleteBookmark::CanEdit(const WriteDocumentSession& session, const std::u16string& /*name*/) {
    // Not offered while several ranges are selected.
    return session.GetSelection().GetAllRanges().size() < 2;
}

bool DeleteBookmark::Edit(EditScope& scope, const std::u16string& name) {
    scope.GetOptions().keepsPages = true;
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<BookmarkRecord> bookmark = findBookmark(*session.GetDocument(), name);
    if (!bookmark)
        return false;
    // The edit gets a copy of the record, and Redo does the deletion before the scope's edit takes
    // ownership.
    auto edit = std::make_unique<DeleteBookmarkEdit>(session, *bookmark);
    edit->Redo();
    scope.GetEdit().AddEdit(edit.release());
    return true;
}

}  // namespace qro_write_ctrl

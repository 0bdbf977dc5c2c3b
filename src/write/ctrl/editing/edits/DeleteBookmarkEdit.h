/*
 * Holds one removed bookmark as a constant record of its own, so that undo and redo can alternate
 * as often as needed from the same data.
 */
#pragma once

#include "write/ctrl/editing/edits/BookmarkRecord.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// A bookmark that was removed.
class DeleteBookmarkEdit : public StoryEdit {
public:
    DeleteBookmarkEdit(WriteDocumentSession& session, BookmarkRecord bookmark);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::DELETE_BOOKMARK; }

private:
    const BookmarkRecord bookmark_;
};

}  // namespace qro_write_ctrl

#pragma once

#include <optional>

#include "write/ctrl/editing/edits/BookmarkRecord.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// A new bookmark, and the one of the same name that it replaced.
class InsertBookmarkEdit : public StoryEdit {
public:
    InsertBookmarkEdit(WriteDocumentSession& session, BookmarkRecord inserted,
                       std::optional<BookmarkRecord> replaced);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::INSERT_BOOKMARK; }

private:
    const BookmarkRecord inserted_;
    const std::optional<BookmarkRecord> replaced_;
};

}  // namespace qro_write_ctrl

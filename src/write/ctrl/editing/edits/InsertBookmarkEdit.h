#pragma once

#include <optional>
#include <vector>

#include "write/ctrl/editing/edits/BookmarkRecord.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"

namespace qro_write_ctrl {

// New bookmarks, and one whose name they took.
class InsertBookmarkEdit : public StoryEdit {
public:
    InsertBookmarkEdit(WriteDocumentSession& session, std::vector<BookmarkRecord> inserted,
                       std::optional<BookmarkRecord> replaced);

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::INSERT_BOOKMARK; }

private:
    const std::vector<BookmarkRecord> inserted_;  // at least one
    const std::vector<BookmarkRecord> replaced_;
};

}  // namespace qro_write_ctrl

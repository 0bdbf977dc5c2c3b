#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "write/ctrl/editing/edits/BookmarkRecord.h"
#include "write/model/Forward.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// A name is given once in a document, whatever story it stands in.

std::optional<BookmarkRecord> findBookmark(const qro_write::Document& document,
                                           std::u16string_view name);
// Nothing is done for a story that is gone.
void addBookmarks(const qro_write::Document& document, const std::vector<BookmarkRecord>& records);
void removeBookmarks(const qro_write::Document& document,
                     const std::vector<BookmarkRecord>& records);

// Gives a stretch a name, and takes that from what had it before. Records its unit, if there is an
// edit.
void insertBookmark(WriteDocumentSession& session, const BookmarkRecord& record,
                    qro_ctrl::CompoundEdit* edit);
// The same for any number of them with different names. Only one may have been taken before.
void insertBookmarks(WriteDocumentSession& session, std::vector<BookmarkRecord> records,
                     std::optional<BookmarkRecord> replaced, qro_ctrl::CompoundEdit* edit);

}  // namespace qro_write_ctrl

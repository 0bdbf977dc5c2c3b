#pragma once

#include <optional>
#include <string_view>

#include "write/ctrl/editing/edits/BookmarkRecord.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// A name is given once in a document, whatever story it stands in.

std::optional<BookmarkRecord> findBookmark(const qro_write::Document& document,
                                           std::u16string_view name);
// Nothing is done for a story that is gone.
void addBookmark(const qro_write::Document& document, const BookmarkRecord& record);
void removeBookmark(const qro_write::Document& document, const BookmarkRecord& record);

}  // namespace qro_write_ctrl

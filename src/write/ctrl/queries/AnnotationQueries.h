#pragma once

#include <string>
#include <vector>

#include "write/model/annotations/CommentInfo.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the host asks about comments and bookmarks. Comments are counted from 0 in the order of the
// text. The caller holds the layout-tree mutex.

// Whether the caret, or the end of what is selected, is in a comment of the body.
bool isComment(WriteDocumentSession& session);
// That comment, or the first of several; -1 without one.
int getCommentIndex(WriteDocumentSession& session);
// The initials of those who wrote the comments.
std::vector<std::u16string> getCommentNames(WriteDocumentSession& session);
// False for an index without a comment, and unless the body is being edited.
bool getCommentInfo(WriteDocumentSession& session, int index, qro_write::CommentInfo& info);

// Those of the body come first, unless the names are to be sorted. Names that begin with an
// underscore are hidden.
std::vector<std::u16string> getBookmarkNames(WriteDocumentSession& session, bool sort,
                                             bool includeHidden);

}  // namespace qro_write_ctrl

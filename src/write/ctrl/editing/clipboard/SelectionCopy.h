#pragma once

#include <memory>

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_write_ctrl {

class WriteDocumentSession;
struct ActionRequest;

// A copy of a stretch of a story, and of all that it refers to. Null when it is empty.
std::unique_ptr<ClipContents> copyText(const qro_write::Document& document,
                                       const qro_write::Story& story, int start, int end);

// A copy of what is selected; null when that is nothing, or nothing that can stand by itself.
std::unique_ptr<ClipContents> copySelection(WriteDocumentSession& session);

// Makes it the session's clipboard content, and leaves it for other documents. False, with the old
// content still there, when there is nothing to copy or no memory for it; the host hears of the
// latter. False also when others can't have it, as the clipboard folder takes no more.
bool copyToClipboard(const ActionRequest& request);

}  // namespace qro_write_ctrl

#pragma once

#include <memory>

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_ctrl {
class ActionContext;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Leaves what was copied last as files in the host's clipboard folder: for other documents all of
// it, for other programs text in each format that can be written, or a selected shape as a picture.
// They take the place of those that were left there before, which stay when a file can't be
// written; then the answer is false. Without a folder nothing happens.
bool saveClipData(qro_ctrl::ActionContext& context, WriteDocumentSession& session);

// What was left there by a document or another program, for pasting into the session's selection.
// Null when there is nothing, or no way to read it.
std::unique_ptr<ClipContents> readHTMLClipData(qro_ctrl::ActionContext& context,
                                               WriteDocumentSession& session);

}  // namespace qro_write_ctrl

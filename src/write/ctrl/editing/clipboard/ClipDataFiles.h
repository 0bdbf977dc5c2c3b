#pragma once

#include <memory>

#include "write/ctrl/editing/clipboard/ClipContents.h"

namespace qro_ctrl {
class ActionContext;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Leaves what was copied last as files in the host's clipboard folder, for other documents and
// programs: text in each format that can be written, a selected shape as a picture. They take the
// place of those that were left there before. Without a folder nothing happens.
void saveClipData(qro_ctrl::ActionContext& context, WriteDocumentSession& session);

// The formatted text that was left there, for pasting into the session's document. Null when there
// is none, or no way to read it.
std::unique_ptr<ClipContents> readHTMLClipData(qro_ctrl::ActionContext& context,
                                               WriteDocumentSession& session);

}  // namespace qro_write_ctrl

#pragma once

namespace qro_write_ctrl {

class WriteDocumentSession;

// Leaves the selected text, or a picture of the selected shape, as a file in the host's clipboard
// folder, for other documents and programs. It takes the place of what was left there before.
// Without a folder nothing happens.
void saveClipData(WriteDocumentSession& session);

}  // namespace qro_write_ctrl

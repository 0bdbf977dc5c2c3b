#pragma once

namespace qro_write_ctrl {

class WriteDocumentSession;

// Makes the link at the start of the selection look followed. That is no step of the history. No
// lock is held.
void visitHyperlink(WriteDocumentSession& session);

}  // namespace qro_write_ctrl

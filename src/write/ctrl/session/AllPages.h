#pragma once

namespace qro_write_ctrl {

class WriteDocumentSession;

// Lays out the pages that are still missing, or that a change has touched, for a change that needs
// their numbers. Hold an EditLock.
void layOutAllPages(WriteDocumentSession& session);

}  // namespace qro_write_ctrl

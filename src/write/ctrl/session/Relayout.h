#pragma once

namespace qro_ctrl {
class CompositeLayout;
}

namespace qro_write_ctrl {

class CrossTableLayoutRef;
class WriteDocumentSession;

// What every action calls before it changes the document: ends the background layout and the drawing
// ahead, and waits for them and for a running save. Nothing starts again before the next layout.
void CheckBackgroundLayouting(WriteDocumentSession* session);

// The part of a continued table with which a page begins (`first`) or ends; null when there is
// none. A table that has ended there counts only with `acceptEnded`.
CrossTableLayoutRef* GetCrossTableLayoutRef(const qro_ctrl::CompositeLayout& layout, bool first,
                                            bool acceptEnded);

// Gives the first section an empty header and footer wherever it has none, so that the user can
// write into them.
void addDummyHeaderFooterIfNeeded(WriteDocumentSession& session);

}  // namespace qro_write_ctrl

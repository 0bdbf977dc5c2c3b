#pragma once

#include <memory>

#include "ctrl/actions/IActionListener.h"

namespace qro_ctrl {
class ActionEdit;
class CompositeLayout;
}  // namespace qro_ctrl

namespace qro_write_ctrl {

class CrossTableLayoutRef;
class EditLock;
class WriteDocumentSession;

// How the pages follow a change.
struct RelayoutOptions {
    int pageIndex = -1;           // where layout begins at the latest; -1 when the change tells
    bool moveCaret = true;        // scrolls to the caret
    bool toDotOrMark = false;     // scrolls to the edge of the selection that has moved
    bool delayBackground = true;  // for half a second, as more typing may follow
    bool keepsPages = false;      // they show nothing of the change
    bool tellsShortage = true;    // of memory; false when the caller does
};

// Puts a change into the history, lays out the visible pages that it has touched, and lets go of
// the lock. Then it scrolls to the change, tells the host, and hands the rest of the document to
// the background. Undoing and redoing pass no edit.
void Relayout2(EditLock& lock, qro_ctrl::ActionListeners& listeners,
               std::unique_ptr<qro_ctrl::ActionEdit> edit, const RelayoutOptions& options);

// Lets go of the lock after a change that no page shows, or none, and lets the background go on.
void leavePages(EditLock& lock, const qro_ctrl::ActionListeners& listeners);

// Lays out behind the pages that are there, in the background. When more edits may follow, it
// begins half a second later.
void layOutTheRest(WriteDocumentSession& session, const qro_ctrl::ActionListeners& listeners,
                   bool delayed);

// What every change of a document begins with: ends the background layout and the drawing ahead,
// and waits for them.
void CheckBackgroundLayouting(WriteDocumentSession* session);

// The part of a continued table with which a page begins (`first`) or ends; null when there is
// none. A table that has ended there counts only with `acceptEnded`.
CrossTableLayoutRef* GetCrossTableLayoutRef(const qro_ctrl::CompositeLayout& layout, bool first,
                                            bool acceptEnded);

// Gives the first section an empty header and footer wherever it has none, so that the user can
// write into them.
void addDummyHeaderFooterIfNeeded(WriteDocumentSession& session);

}  // namespace qro_write_ctrl

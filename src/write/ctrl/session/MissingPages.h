#pragma once

#include <functional>

#include "ctrl/actions/IActionListener.h"

namespace qro_write_ctrl {

class Range;
class WriteDocumentSession;

// Just after an edit, a document has no pages behind those that can be seen: they come back in the
// background. Whoever needs them sooner has them laid out here, on the calling thread, while the
// background goes on behind them. No lock may be held.

// All pages. Asks now and then whether to stop. False when they aren't complete then.
bool layOutMissingPages(WriteDocumentSession& session, const std::function<bool()>& isStopped);
// The first ones up to a number, and what the view shows behind them.
void layOutPages(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                 int pageCount);
// The page that shows a position of a story.
void layOutPageOf(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners, int storyId,
                  int position);

// Whether a stretch of a story ends at most so many pages behind the one on which it begins. Lays
// out no more than these.
bool endsWithinPages(WriteDocumentSession& session, const Range& range, int pageCount);

}  // namespace qro_write_ctrl

#pragma once

#include <string>

#include "ctrl/actions/IActionListener.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the host asks of the last search, and tells it. Without one they answer false or do nothing.

bool isAllFindItemVisited(WriteDocumentSession& session);
// Whether the next search begins anew, as its text or options are others.
bool isFindInfoChanged(WriteDocumentSession& session, const std::u16string& text, bool matchCase,
                       bool wholeWord);
bool isInFirstFindItem(WriteDocumentSession& session);
bool isInLastFindItem(WriteDocumentSession& session);

void resetFindContext(WriteDocumentSession& session);
void resetFindItemVisitedInfo(WriteDocumentSession& session);
// Selects the place where the search began, if its story is still there.
void gotoFindStartRange(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners);

}  // namespace qro_write_ctrl

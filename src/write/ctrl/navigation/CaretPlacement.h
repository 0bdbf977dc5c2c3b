#pragma once

#include "common/graphics/Point.h"
#include "ctrl/actions/IActionListener.h"

namespace qro_write_ctrl {

class Range;
class WriteDocumentSession;

// Bring a place into view, tell the host of it, and remember on which page the selection is. They
// take the layout-tree mutex, which the caller must not hold.

// Where the caret stands after scrolling to it.
enum class CaretAlignment {
    NEAREST = 0,  // at the edge by which it comes in
    TOP = 1,
    MIDDLE = 2,
    BOTTOM = 3
};

// Scrolls the view's corner to a point of the page flow, in twips.
void moveTo(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
            const qro_graphics::Point& corner);

// Scrolls to the end of the focus range, or to its start. The search begins at a page, -1 for that
// of the selection, or `stepBack` at the one before it. False when the place isn't on any page.
bool MoveToDotOrMark(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                     bool toDot, int pageIndex, bool stepBack, CaretAlignment alignment);

// Scrolls to text that has changed, unless some of it can be seen. Answers whether the view moved.
bool MoveToChangedLocation(WriteDocumentSession& session, qro_ctrl::ActionListeners& listeners,
                           const Range& range, int pageIndex, bool stepBack);

}  // namespace qro_write_ctrl

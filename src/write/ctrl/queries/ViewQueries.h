#pragma once

#include <vector>

#include "common/graphics/Rect.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Where pages, the caret and the selection are, and what the current page is like. Rectangles are
// twips of the page flow or, with "screen", pixels of the view; empty ones stand for what isn't
// there. The caller holds the layout-tree mutex.

// Pages.

int getTotalPageCount(WriteDocumentSession& session);
// The one with the caret if that can be seen, else the first one in the view.
int getCurrentPage(WriteDocumentSession& session);
qro_graphics::Rect getPageBounds(WriteDocumentSession& session, int index);
// All pages.
qro_graphics::Rect getLayoutBounds(WriteDocumentSession& session);
float getLayoutHeightOnScreen(WriteDocumentSession& session);
// The parts of pages that the view shows: first those before its first page, backwards, then the
// others. With `extend` they reach beyond the view on the right and at the bottom.
std::vector<qro_graphics::Rect> getPagesOnScreen(WriteDocumentSession& session, bool extend);
// The zoom at which the pages are as wide as the view.
float getFittedZoom(WriteDocumentSession& session);

// The first section that the selection touches, which commands for pages change; where it touches
// none, that of the page. Null without either.
const qro_write::SectionProperties* getActiveSectionProperties(WriteDocumentSession& session);
// Option 0 is whether the first page of the current page's section has a header and footer of its
// own, any other whether even pages have.
bool getHeaderFooterOption(WriteDocumentSession& session, int option);

// The caret, or the end of text that is being composed.

bool isCaretVisible(WriteDocumentSession& session);
qro_graphics::Rect getCaretOnScreen(WriteDocumentSession& session);
// Where the selection begins or ends; also outside the view.
qro_graphics::Rect getSelectionEdgeOnScreen(WriteDocumentSession& session, bool atStart);
// What the last edit changed, with a margin; empty when everything has to be drawn again.
qro_graphics::Rect getModifiedOnScreen(WriteDocumentSession& session);
// How wide the line with a position of the focus range's story is, in whole twips.
int getLineWidth(WriteDocumentSession& session, int position);

}  // namespace qro_write_ctrl

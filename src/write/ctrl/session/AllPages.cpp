/*
 * Removes the layouts that recorded changes have made stale and then runs the page builder, which
 * would otherwise find the old pages still in place.
 */
#include "write/ctrl/session/AllPages.h"

#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

void layOutAllPages(WriteDocumentSession& session) {
    session.GetLayoutChanges().RemoveStaleLayouts();
    LayoutContext context(session, LayoutContext::REFRESH);
    PageFlowLayoutBuilder().Layout(context);
}

}  // namespace qro_write_ctrl

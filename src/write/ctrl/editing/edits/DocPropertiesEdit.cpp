/*
 * Exchanges the document's settings with the held copy and marks everything for layout, whichever
 * way it goes.
 */
#include "write/ctrl/editing/edits/DocPropertiesEdit.h"

#include <utility>

#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

void DocPropertiesEdit::Swap() {
    std::swap(GetSession().GetDocument()->GetDocProperties(), other_);
    GetSession().GetLayoutChanges().AddEverything();
}

}  // namespace qro_write_ctrl

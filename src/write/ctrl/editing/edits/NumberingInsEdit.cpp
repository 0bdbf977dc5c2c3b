/*
 * Exchanges the list at an index with the one the unit holds, and has the lists recounted.
 */
#include "write/ctrl/editing/edits/NumberingInsEdit.h"

#include "write/ctrl/editing/edits/ListChanges.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

void NumberingInsEdit::Swap() {
    auto& records = GetSession().GetDocument()->GetNumberingManager().GetNumberingInstances();
    if (index_ < 0 || index_ >= records.GetSize())
        return;
    const qro_write::NumberingIns current = *records.Get(index_);
    records.Replace(index_, other_);
    // The two may name different definitions, and both are affected. This must precede the
    // assignment below, which overwrites other_.
    RecountLists(GetSession(), {current.GetDefinitionIndex(), other_.GetDefinitionIndex()});
    other_ = current;
}

}  // namespace qro_write_ctrl

/*
 * Exchanges the list definition at an index with the one the unit holds, then has the lists of
 * that definition recounted.
 */
#include "write/ctrl/editing/edits/NumberingDefEdit.h"

#include "write/ctrl/editing/edits/ListChanges.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

void NumberingDefEdit::Swap() {
    auto& records = GetSession().GetDocument()->GetNumberingManager().GetNumberingDefs();
    if (index_ < 0 || index_ >= records.GetSize())
        return;
    // Copied first, since Replace puts another record there.
    const qro_write::NumberingDef current = *records.Get(index_);
    records.Replace(index_, other_);
    other_ = current;
    RecountLists(GetSession(), {index_});
}

}  // namespace qro_write_ctrl

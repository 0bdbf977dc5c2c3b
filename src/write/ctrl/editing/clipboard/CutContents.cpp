/*
 * Cuts by copying the selection to the clipboard and then running RemoveText on it. Whether an
 * edit can begin is asked first, so that the clipboard isn't replaced when nothing could be
 * removed. Once the copy is made the action counts as done, but the event is sent only if the
 * removal succeeded too.
 */
#include "write/ctrl/editing/clipboard/CutContents.h"

#include <mutex>

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/clipboard/SelectionCopy.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/editing/text/RemoveText.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

namespace {

// Whoever cuts all cells doesn't want an empty table to stay.
void selectTableOfAllCells(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    WriteSelection& selection = session.GetSelection();
    const int storyId = selection.GetFocusRange()->storyId;
    const WriteSelection::Ranges* cells = selection.GetRanges(storyId);
    const qro_write::TableNode* table = selection.GetType() == WriteSelection::CELLS && cells
                                            ? GetTableNode(selection, *session.GetDocument())
                                            : nullptr;
    if (!table)
        return;
    const int start = qro_text::NodeUtils::GetAbsStart(*table);
    // Only the two ends of the selected cells are compared. A table at 100 with size 41 has its
    // last position at 140, so the first range has to begin at 100 and the last one to reach 140.
    const int lastRowEnd = start + static_cast<int>(table->GetSize()) - 1;
    if ((*cells->begin())->GetLow() == start && (*cells->rbegin())->GetHigh() >= lastRowEnd)
        selectWholeTable(selection, storyId, *table);
}

}  // namespace

bool CutContents::Run(const ActionRequest& request) {
    if (!EditScope::CanBegin(request.session))
        return false;
    selectTableOfAllCells(request.session);
    if (!copyToClipboard(request))
        return false;
    if (RemoveText(GetId()).Run(request))
        request.Notify(qro_ctrl::EventCode::COPY_ENDED,
                       request.session.GetClipContents()->GetType(), 0);
    return true;
}

}  // namespace qro_write_ctrl

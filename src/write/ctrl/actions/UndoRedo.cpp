#include "write/ctrl/actions/UndoRedo.h"

#include <algorithm>
#include <new>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/session/EditLock.h"
#include "write/ctrl/session/Relayout.h"

namespace qro_write_ctrl {

namespace {

// A step that remembers where the view stood brings it back there.
void findViewport(void* edit, void* found) {
    if (static_cast<qro_ctrl::UndoableEdit*>(edit)->GetId() == EditId::DOCUMENT_VIEWPORT)
        *static_cast<bool*>(found) = true;
}

// The offsets of the selection are those of the step, but its text may have been composed since.
void endComposing(WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    if (selection.GetComposing() && focus)
        selection.SetFocusEdges(focus->GetHigh(), focus->GetHigh());
    selection.SetComposing(false);
    selection.ClearSelectionArea();
}

}  // namespace

bool UndoRedo::Run(const ActionRequest& request, int count, bool moveCaret) {
    WriteDocumentSession& session = request.session;
    qro_ctrl::UndoManager& history = session.GetUndoManager();
    const bool isUndo = GetId() == ActionId::UNDO;
    const auto canStep = [&] { return isUndo ? history.CanUndo() : history.CanRedo(); };
    if (!EditLock::CanTake(session) || !session.GetDocumentView()->GetPageFlowLayout() ||
        !canStep())
        return false;

    EditLock lock(session);
    adjustHeaderFooterInstanceToOriginalStoryId(session, session.GetSelection());
    bool keepsView = false;
    bool isDone = true;
    try {
        // One by one: counted redoing leaves out what was recorded as part of its last step.
        for (int step = 0; step < std::max(count, 1) && canStep(); ++step) {
            if (isUndo) {
                history.PreUndo(findViewport, &keepsView);
                history.Undo();
            } else {
                history.PreRedo(findViewport, &keepsView);
                history.Redo();
            }
        }
    } catch (const std::bad_alloc&) {
        // The pages follow what was done.
        isDone = false;
    }
    endComposing(session.GetSelection());
    session.SetTyping(false);
    session.SetTypingKey(-1);
    session.GetFormatContext().Refresh(*session.GetDocument(), session.GetSelection());

    RelayoutOptions options;
    options.moveCaret = moveCaret && !keepsView;
    options.toDotOrMark = true;
    options.tellsShortage = isDone;
    Relayout2(lock, request.listeners, nullptr, options);
    if (!isDone)
        request.Notify(qro_ctrl::EventCode::MEMORY_SHORT);
    request.Notify(qro_ctrl::EventCode::UNDO_REDO_ENDED, isUndo ? 0 : 1, history.GetLastActionId());
    return isDone;
}

}  // namespace qro_write_ctrl

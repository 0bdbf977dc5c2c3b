/*
 * Switches the formatting marks shown in the view from a bit mask, then has shapes redrawn and the
 * layout brought up to date. The whole document is laid out anew only when the room for soft
 * hyphens changes.
 */
#include "write/ctrl/navigation/ChangeDisplayFormattingMarks.h"

#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/EditLock.h"
#include "write/ctrl/session/Relayout.h"

namespace qro_write_ctrl {

void setFormattingMarks(WriteDocumentSession& session, int mask) {
    FormattingMarks& marks = session.GetFormattingMarks();
    int bit = 0;
    // The order of this list fixes the bits, from the lowest up: a mask of 5 shows paragraph marks
    // and breaks. Each flag is overwritten, so a bit left out turns its marks off.
    for (bool FormattingMarks::*mark :
         {&FormattingMarks::showParagraphMarks, &FormattingMarks::showLineBreakMarks,
          &FormattingMarks::showBreakMarks, &FormattingMarks::showTabMarks,
          &FormattingMarks::showSpaceMarks, &FormattingMarks::showSoftHyphenMarks,
          &FormattingMarks::showAllMarks})
        marks.*mark = mask >> bit++ & 1;
}

bool ChangeDisplayFormattingMarks::Run(const ActionRequest& request, int mask) {
    WriteDocumentSession& session = request.session;
    if (!session.GetDocumentView()->GetPageFlowLayout() ||
        !session.GetSelection().GetFocusRange() || !EditLock::CanTake(session))
        return false;
    EditLock lock(session);
    adjustHeaderFooterInstanceToOriginalStoryId(session, session.GetSelection());
    const FormattingMarks& marks = session.GetFormattingMarks();
    // Must be taken before the new mask is set, because `marks` refers to the object that is
    // overwritten. Going from mask 32 to 64 keeps this true, so no full layout is asked for.
    const bool hadRoomForHyphens = marks.showSoftHyphenMarks || marks.showAllMarks;
    setFormattingMarks(session, mask);

    for (const auto& [shape, layout] : session.GetDocumentView()->GetShapeLayouts().GetAll())
        session.GetDrawingCacheRequester().InvalidateCache(
            shape, qro_drawing_ctrl::DrawingCacheManager::FOREGROUND, true, true);
    // Soft hyphens take room in their line once they are shown.
    if (hadRoomForHyphens != (marks.showSoftHyphenMarks || marks.showAllMarks))
        session.GetLayoutChanges().AddEverything();
    Relayout2(lock, request.listeners, nullptr, {});
    finishSelecting(request);
    return true;
}

}  // namespace qro_write_ctrl

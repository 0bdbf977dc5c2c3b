/*
 * Copies the carried notes of both builders, and later puts them back in place of what was laid
 * out since.
 */
#include "write/ctrl/layout/pages/NoteState.h"

#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"

namespace qro_write_ctrl {

NoteState::NoteState(const LayoutContext& context) {
    if (context.footNoteBuilder)
        footNotes_ = context.footNoteBuilder->GetCarry();
    if (context.endNoteBuilder)
        endNotes_ = context.endNoteBuilder->GetCarry();
}

// The notes of the line and the areas are dropped, not brought back. The copies stay, so restoring
// can be repeated.
void NoteState::Restore(LayoutContext& context) const {
    if (context.footNoteBuilder) {
        context.footNoteBuilder->GetLineNotes().clear();
        context.footNoteBuilder->DeleteArea();
        context.footNoteBuilder->SetCarry(footNotes_);
    }
    if (context.endNoteBuilder) {
        context.endNoteBuilder->DeleteArea();
        context.endNoteBuilder->SetCarry(endNotes_);
    }
}

}  // namespace qro_write_ctrl

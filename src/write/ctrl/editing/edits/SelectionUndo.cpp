/*
 * Sets the session's selection from the kept one: before_ on undo, after_ on redo.
 */
#include "write/ctrl/editing/edits/SelectionUndo.h"

#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

void SelectionUndo::Undo() {
    session_.GetSelection() = before_.Restore();
}

void SelectionUndo::Redo() {
    session_.GetSelection() = after_.Restore();
}

}  // namespace qro_write_ctrl

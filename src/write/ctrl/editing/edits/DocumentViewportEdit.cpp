/*
 * Scrolls the view back to a noted place, for Undo and Redo alike.
 */
#include "write/ctrl/editing/edits/DocumentViewportEdit.h"

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

void DocumentViewportEdit::Undo() {
    WriteDocumentView& view = *session_.GetDocumentView();
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    // An inch has 1440 twips: at resolution 96 and zoom 2, x = 1440 becomes 192.
    const float scale = resolution / 1440 * view.GetZoom();
    view.MoveTo(qro_base::SaturateToInt(place_.x * scale),
                qro_base::SaturateToInt(place_.y * scale));
}

void DocumentViewportEdit::Redo() {
    Undo();
}

}  // namespace qro_write_ctrl

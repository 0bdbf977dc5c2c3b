/*
 * Applies the character settings of a dialog to the selection, through one run format that holds
 * just the decided values.
 */
#include "write/ctrl/editing/formats/ChangeRunFormat.h"

#include "text/formats/RunFormat.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/formats/FormatModifier.h"
#include "write/ctrl/editing/formats/TextFormatStatus.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

bool ChangeRunFormat::Edit(EditScope& scope, const RunFormatStatus* status) {
    WriteDocumentSession& session = scope.GetSession();
    RunFormatStatus changes = *status;
    FormatContext& context = session.GetFormatContext();
    // The status to compare with must be fresh: against an older selection, untouched values could
    // pass for decisions.
    context.RefreshFormatStatus(*session.GetDocument(), session.GetSelection());
    KeepChanges(changes, context.GetStatus().run);
    // Starts empty, so that undecided properties stay out of the change.
    qro_text::RunFormat format;
    FormatContext::ApplyToRunFormat(*session.GetDocument(), changes, format);
    return FormatModifier(scope).ModifyRunFormat(format);
}

}  // namespace qro_write_ctrl

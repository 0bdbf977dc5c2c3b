#include "write/ctrl/editing/formats/ChangeRunFormat.h"

#include "text/formats/RunFormat.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/formats/FormatModifier.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

bool ChangeRunFormat::Edit(EditScope& scope, const RunFormatStatus* status) {
    qro_text::RunFormat format;
    WriteDocumentSession& session = scope.GetSession();
    FormatContext::ApplyToRunFormat(*session.GetDocument(), *status, format);
    // A style takes all other formats away. One that the text already has is no change.
    if (status->styleIndex == session.GetFormatContext().GetStatus().run.styleIndex)
        format.ClearStyleIndex();
    return FormatModifier(scope).ModifyRunFormat(format);
}

}  // namespace qro_write_ctrl

#include "write/ctrl/editing/formats/ChangeRunFormat.h"

#include "text/formats/RunFormat.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/formats/FormatModifier.h"

namespace qro_write_ctrl {

bool ChangeRunFormat::Edit(EditScope& scope, const RunFormatStatus* status) {
    qro_text::RunFormat format;
    FormatContext::ApplyToRunFormat(*scope.GetSession().GetDocument(), *status, format);
    return FormatModifier(scope).ModifyRunFormat(format);
}

}  // namespace qro_write_ctrl

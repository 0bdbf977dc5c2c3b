#include "write/ctrl/editing/formats/ChangeParagraphFormat.h"

#include "text/formats/ParagraphFormat.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/formats/FormatModifier.h"

namespace qro_write_ctrl {

bool ChangeParagraphFormat::Edit(EditScope& scope, const ParagraphFormatStatus* status) {
    qro_text::ParagraphFormat format;
    FormatContext::ApplyToParagraphFormat(*scope.GetSession().GetDocument(), *status, format);
    return FormatModifier(scope).ModifyParagraphFormat(format);
}

}  // namespace qro_write_ctrl

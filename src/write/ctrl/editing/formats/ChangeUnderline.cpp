/*
 * Builds an underline from its kind and color, registers it, and gives the selection a run format
 * in which only the underline is set, so that other properties stay.
 */
#include "write/ctrl/editing/formats/ChangeUnderline.h"

#include "text/formats/RunFormat.h"
#include "text/formats/Underline.h"
#include "write/ctrl/editing/formats/FormatModifier.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_ctrl {

bool ChangeUnderline::Edit(EditScope& scope, int kind, bool automaticColor, int color) {
    // The color comes as packed ARGB; its alpha is dropped, as an underline takes plain RGB.
    const auto rgb = qro_common::ColorValue::ARgb::FromArgb32(static_cast<uint32_t>(color)).ToRgb();
    const qro_text::Underline underline(static_cast<signed char>(kind), automaticColor, rgb);
    qro_text::RunFormat format;
    format.SetUnderlineIndex(
        scope.GetSession().GetDocument()->GetFormatManager().GetUnderlines().Register(underline));
    return FormatModifier(scope).ModifyRunFormat(format);
}

}  // namespace qro_write_ctrl

/*
 * Registers the font name, sets its index as the one wanted value of a run format status, and lets
 * FormatModifier give the run format made from it to the selection.
 */
#include "write/ctrl/editing/formats/ChangeFontName.h"

#include "fonts/FontManager.h"
#include "text/formats/RunFormat.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/formats/FormatModifier.h"

namespace qro_write_ctrl {

bool ChangeFontName::Edit(EditScope& scope, const std::string& name) {
    RunFormatStatus wanted;
    wanted.fontIndex = qro_common::FontManager::instance->Register(name);
    qro_text::RunFormat format;
    FormatContext::ApplyToRunFormat(*scope.GetSession().GetDocument(), wanted, format);
    return FormatModifier(scope).ModifyRunFormat(format);
}

}  // namespace qro_write_ctrl

#pragma once

#include "write/model/Forward.h"

namespace qro_text {
class ParagraphFormat;
}
namespace qro_write_filter {
class ParagraphFormatResolver;
}

namespace qro_write_ctrl {

// Puts into a direct format what shall change and looks different so far. The resolver stands on
// the paragraph. A new style that has a paragraph format takes the place of the whole direct one.
qro_text::ParagraphFormat MergeParagraphFormat(
    const qro_write::Document& document, const qro_write_filter::ParagraphFormatResolver& paragraph,
    const qro_text::ParagraphFormat& direct, const qro_text::ParagraphFormat& change);

// The indent on the side where the text starts, of a format alone. Old documents have another one
// there, which counts from the edge of the page and would show again under an indent of 0.
int GetLeftIndent(const qro_text::ParagraphFormat& format, bool rightToLeft);
void SetLeftIndent(qro_text::ParagraphFormat& format, int left, bool rightToLeft);

}  // namespace qro_write_ctrl

#pragma once

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "write/model/Forward.h"

namespace qro_write_filter {
class ParagraphFormatResolver;
class RunFormatResolver;
}  // namespace qro_write_filter

namespace qro_write_ctrl {

// What all formats of a resolver say together, as one format for other text of the document: with
// the styles, and without what belongs to one place. What none of them sets stays unset.
qro_text::RunFormat copyRunFormat(const qro_write_filter::RunFormatResolver& resolver,
                                  const qro_write::Document& document);
qro_text::ParagraphFormat copyParagraphFormat(
    const qro_write_filter::ParagraphFormatResolver& resolver, const qro_write::Document& document);

}  // namespace qro_write_ctrl

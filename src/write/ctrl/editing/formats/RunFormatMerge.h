#pragma once

#include "write/ctrl/editing/formats/FormatModifier.h"

namespace qro_write_filter {
class RunFormatResolver;
}

namespace qro_write_ctrl {

// Puts into a direct format what shall change and looks different so far. The resolver stands on
// the run; fonts and styles are the document's. Steps that count from what the run has go as far as
// the limits.
qro_text::RunFormat MergeRunFormat(const qro_write::Document& document,
                                   const qro_write_filter::RunFormatResolver& run,
                                   const qro_text::RunFormat& direct,
                                   const qro_text::RunFormat& change,
                                   const FormatModifier::Limits& limits);

// What a style leaves of a direct format: the highlight colour, and what belongs to the text
// itself. That is its language and direction, whether it is raised or lowered, and the character
// style that makes a link or a note's mark look like one.
qro_text::RunFormat RemoveRunFormat(const qro_write::Document& document,
                                    const qro_text::RunFormat& format);
// Gives a format that takes the place of the direct one the direction of that.
void KeepDirection(const qro_text::RunFormat& direct, qro_text::RunFormat& format);

}  // namespace qro_write_ctrl

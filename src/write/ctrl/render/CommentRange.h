#pragma once

#include "common/colors/Color.h"
#include "text/nodes/AnnotationRange.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The text that a comment is about, with the colours of the comment's author.
struct CommentRange final : qro_text_ctrl::AnnotationRange {
    CommentRange(const qro_write::Comment& comment, const qro_common::Color& lineColor,
                 const qro_common::Color& fillColor)
        : comment(comment), lineColor(lineColor), fillColor(fillColor) {}

    const qro_write::Comment& comment;
    const qro_common::Color& lineColor;
    const qro_common::Color& fillColor;
};

}  // namespace qro_write_ctrl

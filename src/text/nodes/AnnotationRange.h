#pragma once

namespace qro_text_ctrl {

// A stretch of text that is drawn with a mark of its own, such as a comment's.
struct AnnotationRange {
    AnnotationRange() = default;
    AnnotationRange(int start, int end) : start(start), end(end) {}
    virtual ~AnnotationRange() = default;

    int start = 0;
    int end = 0;  // behind the last character
};

}  // namespace qro_text_ctrl

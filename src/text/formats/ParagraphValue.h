#pragma once

namespace qro_text {

struct ParagraphValue {
    // How the characters of a line stand against each other.
    enum TextAlign : int {
        ALIGN_TOP = 0,
        ALIGN_CENTER = 1,
        ALIGN_BASELINE = 2,
        ALIGN_BOTTOM = 3,
        ALIGN_AUTO = 4,
    };
};

}  // namespace qro_text

#pragma once

namespace qro_text {

struct NodeValue {
    // Where text resumes after a line break that clears floating objects.
    enum BrClear : int { CLEAR_NONE = 0, CLEAR_LEFT = 1, CLEAR_RIGHT = 2, CLEAR_ALL = 3 };
};

} // namespace qro_text

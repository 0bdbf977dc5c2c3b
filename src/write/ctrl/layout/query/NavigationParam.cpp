#include "write/ctrl/layout/query/NavigationParam.h"

namespace qro_write_ctrl {

void NavigationParam::SetResult(const Range& caret, int page) {
    pageIndex = page;
    resultRange = caret;
    if (!extend)
        return;
    // The later end belongs to what is selected.
    resultRange.start = source.start;
    resultRange.startBias = caret.end < source.start ? Range::BACKWARD : Range::FORWARD;
    resultRange.endBias = caret.end > source.start ? Range::BACKWARD : Range::FORWARD;
}

}  // namespace qro_write_ctrl

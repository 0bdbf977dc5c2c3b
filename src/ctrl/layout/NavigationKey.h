#pragma once

namespace qro_ctrl {

// The keys that move the caret.
enum NavigationKey : int {
    NAVIGATION_NONE = -1,
    NAVIGATION_UP = 0,
    NAVIGATION_LEFT = 1,
    NAVIGATION_DOWN = 2,
    NAVIGATION_RIGHT = 3,
    NAVIGATION_LINE_START = 4,
    NAVIGATION_LINE_END = 5,
    NAVIGATION_PAGE_UP = 6,
    NAVIGATION_PAGE_DOWN = 7
};

}  // namespace qro_ctrl

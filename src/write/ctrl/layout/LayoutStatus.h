#pragma once

namespace qro_write_ctrl {

// How far the background layout of a session is.
enum LayoutStatus : int {
    LAYOUT_NONE = 0,
    LAYOUT_PROCESSING = 1,
    LAYOUT_PAUSED = 2,
    LAYOUT_ENDED = 3,
    LAYOUT_FORCE_STOP = 4,  // a running pass ends as soon as it sees it
    LAYOUT_PREPARE_UPDATE = 5,
    LAYOUT_UPDATE_PROCESSING = 6,
    LAYOUT_READY = 7
};

}  // namespace qro_write_ctrl

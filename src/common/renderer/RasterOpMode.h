/*
 * Numbers the ways in which a painted source combines with the destination under it; XferMode
 * starts out with NONE.
 */
#pragma once

namespace qro_renderer {

// The Porter-Duff operators.
struct RasterOpMode {
    enum MODE : int {
        NONE = 0,
        CLEAR = 1,
        SOURCE = 2,
        DESTINATION = 3,
        SOURCE_OVER = 4,
        DESTINATION_OVER = 5,
        SOURCE_IN = 6,
        DESTINATION_IN = 7,
        SOURCE_OUT = 8,
        DESTINATION_OUT = 9,
        SOURCE_ATOP = 10,
        DESTINATION_ATOP = 11,
        XOR = 12
    };
};

}  // namespace qro_renderer

/*
 * Names the pixel layouts of bitmaps by explicit numbers, zero meaning none.
 */
#pragma once

namespace qro_graphics {

struct BitmapType {
    enum CONFIG : int {
        NONE = 0,
        ALPHA_1 = 1,
        ALPHA_8 = 2,
        INDEX_8 = 3,
        RGB_565 = 4,
        ARGB_4444 = 5,
        ARGB_8888 = 6
    };
};

}  // namespace qro_graphics

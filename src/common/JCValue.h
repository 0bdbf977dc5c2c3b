#pragma once

namespace qro_common {

// Alignment of paragraphs, list numbers, tables and rows.
struct JCValue {
    enum TYPE : int {
        LEFT = 0,
        CENTER = 1,
        RIGHT = 2,
        BOTH = 3,
        MEDIUM_KASHIDA = 4,
        DISTRIBUTE = 5,
        LIST_TAB = 6,
        HIGH_KASHIDA = 7,
        LOW_KASHIDA = 8,
        THAI_DISTRIBUTE = 9,
    };
};

}  // namespace qro_common

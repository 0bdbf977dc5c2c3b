#pragma once

namespace qro_text {

struct TextDirectionValue {
    // The names and numbers of the DOCX text directions.
    enum DIRECTION : int {
        LR_TB = 0,
        TB_RL = 1,
        BT_LR = 2,
        LR_TB_V = 3,
        TB_RL_V = 4,
        TB_LR_V = 5,
    };

    // Whether lines run along the page's height.
    static constexpr bool IsVertical(DIRECTION direction) {
        return direction == TB_RL || direction == BT_LR || direction == TB_RL_V;
    }
};

}  // namespace qro_text

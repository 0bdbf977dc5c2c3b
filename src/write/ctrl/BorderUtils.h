#pragma once

#include "text/BorderLine.h"

namespace qro_write_ctrl {

// The sizes of border lines. Many styles consist of several lines, and take more than the width of
// one.
class BorderUtils {
public:
    // The whole thickness, in whole twips.
    static int CalcTwipBorderSize(qro_text::BORDER_STYLE::Enum style, float width);
};

}  // namespace qro_write_ctrl

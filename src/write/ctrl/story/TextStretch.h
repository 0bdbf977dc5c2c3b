#pragma once

namespace qro_write_ctrl {

// From an offset of a story up to another one.
struct TextStretch {
    int start;
    int end;
};

}  // namespace qro_write_ctrl

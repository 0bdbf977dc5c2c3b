#pragma once

namespace qro_write_ctrl {

// What the host's cell dialog shows and gives back. Lengths are twips; -1 stands for cells that
// differ, or for a value that isn't to be changed.
struct CellFormatStatus {
    int cellAlignment = -1;  // as ChangeCellAlignment takes it
    bool cellMarginEnabled = false;
    float tcMarTop = 0;
    float tcMarLeft = 0;
    float tcMarBottom = 0;
    float tcMarRight = 0;
    int noWrap = 0;
    int tcFitText = 0;
};

}  // namespace qro_write_ctrl

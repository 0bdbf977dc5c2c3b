#pragma once

namespace qro_write_ctrl {

// Which characters without a shape of their own, and which guides, the editor draws.
struct FormattingMarks {
    bool showParagraphMarks = false;
    bool showLineBreakMarks = false;
    bool showBreakMarks = false;  // page, column and section breaks
    bool showTabMarks = false;
    bool showSpaceMarks = false;
    bool showSoftHyphenMarks = false;
    bool showAllMarks = false;
    bool showDrawingGrid = false;
    bool showDrawingGridColumns = false;
};

}  // namespace qro_write_ctrl

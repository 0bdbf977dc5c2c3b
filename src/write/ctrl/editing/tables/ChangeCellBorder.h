#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Draws a line on some sides of the selected cells. The style is a BORDER_STYLE, the width is
// twips, the colour 0xRRGGBB or 0 for the automatic one. `position` is a code for the sides.
class ChangeCellBorder : public EditAction<int, float, int, int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int style, float width, int color,
                 int position) override;
    bool Edit(EditScope& scope, int style, float width, int color, int position) override;
};

}  // namespace qro_write_ctrl

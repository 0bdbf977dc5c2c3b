#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// The line around pages. Arguments: which sections get it, a PAGE_BORDER_DISPLAY, two that mean
// nothing, the kind of the border, its BORDER_STYLE, its width and its colour 0xRRGGBB, where 0 is
// that of the text.
class ChangePageBorder final : public EditAction<int, int, int, int, int, int, float, int> {
public:
    enum Extent : int { SELECTED_SECTIONS = 3, ALL_SECTIONS = 4 };  // others mean the first section
    enum Kind : int { BOX = 11 };                                   // others mean none

    using EditAction::EditAction;

    bool Edit(EditScope& scope, int extent, int display, int, int, int kind, int style, float width,
              int color) override;
};

}  // namespace qro_write_ctrl

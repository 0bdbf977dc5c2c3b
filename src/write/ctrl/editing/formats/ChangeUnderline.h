#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// The kind is an Underline::TYPE; the colour 0xRRGGBB, unless it is that of the text.
class ChangeUnderline final : public EditAction<int, bool, int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int kind, bool automaticColor, int color) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes the first letter of a paragraph a drop cap, puts it into the margin or back into the text:
// a Frame::DROP_CAP_TYPE. The letter stands in a paragraph of its own, with a frame.
class ChangeParagraphDropCap final : public EditAction<int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int kind) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Takes the watermarks out of all headers.
class ChangeWaterMark : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

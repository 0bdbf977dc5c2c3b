#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes a group of the selected shapes, which stay where they are. Text flows around it as around
// the first of them; if that stands in line with the text, the group lies in front of it.
class ChangeShapeGrouping : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

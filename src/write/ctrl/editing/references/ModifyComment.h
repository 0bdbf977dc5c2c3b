#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Gives the comment at an index another text.
class ModifyComment : public EditAction<int, const std::u16string&> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int index, const std::u16string& text) override;
};

}  // namespace qro_write_ctrl

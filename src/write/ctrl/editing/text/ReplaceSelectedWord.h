#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Puts a text in the place of the selected one, and selects it.
class ReplaceSelectedWord : public EditAction<const std::u16string&> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, const std::u16string& text) override;
};

}  // namespace qro_write_ctrl

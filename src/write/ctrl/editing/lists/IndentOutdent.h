#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Moves the selected paragraphs in or out: by a level of their list, by a character where they are
// in none, or their whole list with the first of its items.
class IndentOutdent final : public EditAction<> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope) override;
};

}  // namespace qro_write_ctrl

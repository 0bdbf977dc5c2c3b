#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Gives a name to what is selected, and takes it from what had it before.
class InsertBookmark : public EditAction<const std::u16string&> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, const std::u16string& name) override;
};

}  // namespace qro_write_ctrl

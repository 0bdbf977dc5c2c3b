#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// One font for all scripts; it need not be installed.
class ChangeFontName final : public EditAction<const std::string&> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, const std::string& name) override;
};

}  // namespace qro_write_ctrl

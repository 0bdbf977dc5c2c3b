#pragma once

#include <optional>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Brings the results of the selected fields up to date, or only the numbers of pages that they
// refer to.
class UpdateField final : public EditAction<std::optional<bool>> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, std::optional<bool> onlyPageReferences) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Gives the selected link another address. Arguments: whether it keeps its text, the address, a tip
// that isn't kept, and the new text.
class UpdateHyperlink final
    : public EditAction<bool, const std::u16string&, const std::u16string&, const std::u16string&> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, bool keepText, const std::u16string& target,
              const std::u16string& tip, const std::u16string& text) override;
};

}  // namespace qro_write_ctrl

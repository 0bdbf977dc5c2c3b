#pragma once

#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Replaces all that the last search has found, and goes back to where it began.
class ReplaceAll : public DocumentAction<const std::u16string&> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, const std::u16string& text) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Replaces the match that is selected, and selects the next one in a FindContext::Direction. When
// something else is selected, nothing is replaced before the user has seen it.
class Replace : public DocumentAction<const std::u16string&, int> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, const std::u16string& text, int direction) override;
};

}  // namespace qro_write_ctrl

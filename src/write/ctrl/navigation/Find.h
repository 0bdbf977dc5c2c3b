#pragma once

#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Searches for a text and selects the match at the selection. The same request again goes on to the
// next match, or to the one before: the direction is a FindContext::Direction.
class Find : public DocumentAction<const std::u16string&, bool, bool, int> {
public:
    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, const std::u16string& text, bool matchCase,
             bool wholeWord, int direction) override;
};

}  // namespace qro_write_ctrl

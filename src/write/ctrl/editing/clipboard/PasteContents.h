#pragma once

#include <optional>
#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Pastes in the place of what is selected. Arguments: where the content comes from, and for plain
// text also the text and how many units of it. The result tells whether there was something to
// paste that the place can hold.
class PasteContents final
    : public DocumentAction<const int*, std::optional<std::u16string>, std::optional<int>> {
public:
    enum Source : int {
        COPIED = 0,      // in this document
        PLAIN_TEXT = 1,  // given by the host
        HTML_FILE = 2    // left in the clipboard folder by any document
    };

    using DocumentAction::DocumentAction;

    bool Run(const ActionRequest& request, const int* source, std::optional<std::u16string> text,
             std::optional<int> length) override;
};

}  // namespace qro_write_ctrl

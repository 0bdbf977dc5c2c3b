#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Whether the first page of the selected sections, or all even pages of the document, have headers
// and footers of their own. The caret goes into the header that is meant.
class ChangeHeaderFooterOption final : public EditAction<int, bool> {
public:
    enum Option : int { FIRST_PAGE = 0, EVEN_PAGES = 1 };

    using EditAction::EditAction;

    bool Edit(EditScope& scope, int option, bool on) override;
};

}  // namespace qro_write_ctrl

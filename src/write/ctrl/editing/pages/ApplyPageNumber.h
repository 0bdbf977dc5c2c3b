#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Gives the selected sections, and those before them on the page, a header or footer with the page
// number, and puts the caret there. What the old one says besides stays. Or takes the numbers out
// of the header and footer of the current page. Arguments: a Kind, a Slot, the alignment (2 centre,
// 3 right), whether there are numbers, and the number of a format's name.
class ApplyPageNumber final : public EditAction<int, int, int, bool, int> {
public:
    enum Kind : int { HEADER = 0, FOOTER = 1 };
    // Which of the headers or footers of a section.
    enum Slot : int { OF_CURRENT_PAGE = -1, FIRST_PAGE = 0, DEFAULT = 1, EVEN_PAGES = 2 };

    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int kind, int slot, int alignment, bool show,
                 int numberFormat) override;
    bool Edit(EditScope& scope, int kind, int slot, int alignment, bool show,
              int numberFormat) override;
};

}  // namespace qro_write_ctrl

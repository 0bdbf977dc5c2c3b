#pragma once

#include <optional>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// What text is broken by.
struct BREAK_SPEC {
    enum Enum : int {
        PAGE = 0,
        COLUMN = 1,
        NEXT_PAGE_SECTION = 2,
        NEXT_COLUMN_SECTION = 3,
        SAME_PAGE_SECTION = 4,
        EVEN_PAGE_SECTION = 5,
        ODD_PAGE_SECTION = 6
    };
};

// Begins a section of a SectionProperties::SECTION_TYPE at a position of the body, with the pages
// of the one that it is taken from. The break before it takes one character. False when nothing was
// done.
bool InsertSectionBreak(WriteDocumentSession& session, const qro_write::Story& story, int position,
                        int sectionType, qro_ctrl::CompoundEdit* edit);

// Breaks the text behind the selection, and puts the caret behind the break. Arguments: a
// BREAK_SPEC, and for a page whether the text before it gets a paragraph mark. Rows of tables can't
// be broken: there, nothing happens.
class InsertBreak : public EditAction<int, std::optional<bool>> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int kind, std::optional<bool> markBefore) override;
};

}  // namespace qro_write_ctrl

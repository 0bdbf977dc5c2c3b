#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Links the selection to a heading, which gets a bookmark. Arguments: the heading's story and
// position, whether the link shows the selected text, the heading, the text otherwise, and whether
// the selected link is changed in place of making one.
class InsertTitleHyperlink final
    : public EditAction<int, int, bool, const std::u16string&, const std::u16string&, bool> {
public:
    // In the history it is an inserted link like any other.
    InsertTitleHyperlink() : EditAction(ActionId::INSERT_HYPERLINK) {}

    bool CanEdit(const WriteDocumentSession& session, int storyId, int position, bool keepText,
                 const std::u16string& title, const std::u16string& text,
                 bool updateExisting) override;
    bool Edit(EditScope& scope, int storyId, int position, bool keepText,
              const std::u16string& title, const std::u16string& text,
              bool updateExisting) override;
};

}  // namespace qro_write_ctrl

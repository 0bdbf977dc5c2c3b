#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Links the selection to a bookmark; "_top" stands for the start of the document. Arguments:
// whether the link shows the selected text, the bookmark's name, the text otherwise, and whether
// the selected link is changed in place of making one.
class InsertBookmarkHyperlink final
    : public EditAction<bool, const std::u16string&, const std::u16string&, bool> {
public:
    // In the history it is an inserted link like any other.
    InsertBookmarkHyperlink() : EditAction(ActionId::INSERT_HYPERLINK) {}

    bool CanEdit(const WriteDocumentSession& session, bool keepText, const std::u16string& name,
                 const std::u16string& text, bool updateExisting) override;
    bool Edit(EditScope& scope, bool keepText, const std::u16string& name,
              const std::u16string& text, bool updateExisting) override;
};

}  // namespace qro_write_ctrl

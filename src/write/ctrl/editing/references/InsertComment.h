#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Comments what is selected in the body, or the word at the caret.
class InsertComment
    : public EditAction<const std::u16string&, const std::u16string&, const std::u16string&> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, const std::u16string& author,
                 const std::u16string& initials, const std::u16string& text) override;
    bool Edit(EditScope& scope, const std::u16string& author, const std::u16string& initials,
              const std::u16string& text) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Gives the selected table the style with a name, and takes away borders and shading of its own. An
// unknown name leaves it without a style.
class ChangeTableStyle : public EditAction<const std::u16string&> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, const std::u16string& name) override;
    bool Edit(EditScope& scope, const std::u16string& name) override;
};

}  // namespace qro_write_ctrl

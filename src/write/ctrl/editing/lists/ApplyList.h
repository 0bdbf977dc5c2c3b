#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Puts the selected paragraphs into a list, changes what their list looks like, or takes them out
// of it. Arguments: a template code (see ListTemplate), and the text and the font of a new bullet.
class ApplyList final
    : public EditAction<unsigned int, std::optional<std::string>, std::optional<std::string>> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, unsigned int code, std::optional<std::string> text,
              std::optional<std::string> font) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts a field with a number, such as that of the page. Arguments: the FieldType, whether new
// results keep their look, the number of a format's name or 0, and a numeric picture.
class InsertFieldNumber final : public EditAction<int, bool, int, std::optional<std::u16string>> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int type, bool mergeFormat, int numberFormat,
                 std::optional<std::u16string> picture) override;
    bool Edit(EditScope& scope, int type, bool mergeFormat, int numberFormat,
              std::optional<std::u16string> picture) override;
};

}  // namespace qro_write_ctrl

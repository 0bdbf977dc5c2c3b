#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts a field with a date or time, now or one of the document's. Arguments: the FieldType,
// whether new results keep their look, and a date picture.
class InsertFieldDateTime final : public EditAction<int, bool, std::optional<std::u16string>> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int type, bool mergeFormat,
                 std::optional<std::u16string> picture) override;
    bool Edit(EditScope& scope, int type, bool mergeFormat,
              std::optional<std::u16string> picture) override;
};

}  // namespace qro_write_ctrl

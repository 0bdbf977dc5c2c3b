#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts a field with a text that the document says about itself, such as its title. Arguments:
// the FieldType, whether new results keep their look, a FormattingSwitch for capital letters, and a
// new value for what the field shows.
class InsertFieldCharacter final
    : public EditAction<int, bool, int, std::optional<std::u16string>> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int type, bool mergeFormat, int capitals,
                 std::optional<std::u16string> value) override;
    bool Edit(EditScope& scope, int type, bool mergeFormat, int capitals,
              std::optional<std::u16string> value) override;
};

}  // namespace qro_write_ctrl

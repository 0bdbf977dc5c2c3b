#pragma once

#include <optional>
#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// The same by the names of INFO fields. Arguments: the FieldType, whether new results keep their
// look, the category's id, a FormattingSwitch for capital letters, and a new value for the
// property.
class InsertFieldInfo final
    : public EditAction<int, bool, int, int, std::optional<std::u16string>> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int type, bool mergeFormat, int category, int capitals,
              std::optional<std::u16string> value) override;
};

}  // namespace qro_write_ctrl

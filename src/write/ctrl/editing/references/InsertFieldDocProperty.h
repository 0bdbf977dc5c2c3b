#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Inserts a field with a property of the document. Arguments: the FieldType, whether new results
// keep their look, and the property's id.
class InsertFieldDocProperty final : public EditAction<int, bool, int> {
public:
    using EditAction::EditAction;

    bool Edit(EditScope& scope, int type, bool mergeFormat, int property) override;
};

}  // namespace qro_write_ctrl

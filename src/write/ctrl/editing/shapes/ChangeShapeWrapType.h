#pragma once

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Lets text flow around the selected shapes in another way (ShapePositionValue::WrapType), or puts
// one shape in line with the text.
class ChangeShapeWrapType : public EditAction<int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, int wrapType) override;
    bool Edit(EditScope& scope, int wrapType) override;
};

}  // namespace qro_write_ctrl

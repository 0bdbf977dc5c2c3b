#pragma once

#include "write/ctrl/fields/EditField.h"

namespace qro_write_ctrl {

// A picture that the document names by its file. It is read once, for a shape that has none yet.
class IncludePictureField final : public EditField {
public:
    using EditField::EditField;

    IncludePictureField* Clone() const override { return new IncludePictureField(*this); }
    uint16_t Update(FieldContext& context, const FieldArguments& arguments,
                    const FieldSwitches& switches) override;
};

}  // namespace qro_write_ctrl

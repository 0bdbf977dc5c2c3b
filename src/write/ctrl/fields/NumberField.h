#pragma once

#include "write/ctrl/fields/EditField.h"

namespace qro_write_ctrl {

// A field that shows a number, such as that of the section.
class NumberField : public EditField {
public:
    explicit NumberField(int type) : EditField(static_cast<uint8_t>(type)) {}

    NumberField* Clone() const override { return new NumberField(*this); }
    uint16_t Update(FieldContext& context, const FieldArguments& arguments,
                    const FieldSwitches& switches) override;
};

}  // namespace qro_write_ctrl

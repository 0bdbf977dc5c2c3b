#pragma once

#include "write/ctrl/fields/TextField.h"

namespace qro_write_ctrl {

// A field that shows a number, such as that of the section.
class NumberField : public TextField {
public:
    explicit NumberField(int type) : TextField(static_cast<uint8_t>(type)) {}

    NumberField* Clone() const override { return new NumberField(*this); }

protected:
    uint16_t MakeResult(std::u16string& result, FieldContext& context,
                        const FieldArguments& arguments,
                        const FieldSwitches& switches) const override;
};

}  // namespace qro_write_ctrl

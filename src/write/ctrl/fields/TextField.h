#pragma once

#include <string>

#include "write/ctrl/fields/EditField.h"

namespace qro_write_ctrl {

// A field whose result is a text that can be worked out.
class TextField : public EditField {
public:
    using EditField::EditField;

    uint16_t Update(FieldContext& context, const FieldArguments& arguments,
                    const FieldSwitches& switches) final;

protected:
    // Appends the text. Answers 0, or a FieldError and its text, if there is one to show.
    virtual uint16_t MakeResult(std::u16string& result, FieldContext& context,
                                const FieldArguments& arguments,
                                const FieldSwitches& switches) const = 0;
};

}  // namespace qro_write_ctrl

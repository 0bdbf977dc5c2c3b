#pragma once

#include "write/ctrl/fields/EditField.h"

namespace qro_write_ctrl {

// An embedded object, whose picture is the result. The field owns the object's data.
class EmbedField final : public EditField {
public:
    using EditField::EditField;

    EmbedField* Clone() const override { return new EmbedField(*this); }
    // Learns from the program id what kind of object it is.
    void Inform(const FieldArguments& arguments, const FieldSwitches& switches) override;
};

}  // namespace qro_write_ctrl

#pragma once

#include "write/ctrl/fields/TextField.h"

namespace qro_write_ctrl {

// What a bookmark marks: its text, its paragraph's number, or whether it stands above or below.
class RefField final : public TextField {
public:
    using TextField::TextField;

    RefField* Clone() const override { return new RefField(*this); }

protected:
    uint16_t MakeResult(std::u16string& result, FieldContext& context,
                        const FieldArguments& arguments,
                        const FieldSwitches& switches) const override;
};

}  // namespace qro_write_ctrl

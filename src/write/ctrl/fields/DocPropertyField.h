#pragma once

#include "write/ctrl/fields/TextField.h"

namespace qro_write_ctrl {

// A property of the document that the first argument names.
class DocPropertyField final : public TextField {
public:
    using TextField::TextField;

    DocPropertyField* Clone() const override { return new DocPropertyField(*this); }

protected:
    uint16_t MakeResult(std::u16string& result, FieldContext& context,
                        const FieldArguments& arguments,
                        const FieldSwitches& switches) const override;
};

}  // namespace qro_write_ctrl

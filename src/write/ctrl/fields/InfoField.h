#pragma once

#include "write/ctrl/fields/TextField.h"

namespace qro_write_ctrl {

// A property of the document by the names that INFO fields know. A second argument becomes that
// property first.
class InfoField final : public TextField {
public:
    using TextField::TextField;

    InfoField* Clone() const override { return new InfoField(*this); }

protected:
    uint16_t MakeResult(std::u16string& result, FieldContext& context,
                        const FieldArguments& arguments,
                        const FieldSwitches& switches) const override;
};

}  // namespace qro_write_ctrl

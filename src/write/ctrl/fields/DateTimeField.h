#pragma once

#include "write/ctrl/fields/TextField.h"

namespace qro_write_ctrl {

// A date or time: now, or one of the document's.
class DateTimeField final : public TextField {
public:
    using TextField::TextField;

    DateTimeField* Clone() const override { return new DateTimeField(*this); }

protected:
    uint16_t MakeResult(std::u16string& result, FieldContext& context,
                        const FieldArguments& arguments,
                        const FieldSwitches& switches) const override;
};

}  // namespace qro_write_ctrl

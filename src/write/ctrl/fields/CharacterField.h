#pragma once

#include "write/ctrl/fields/TextField.h"

namespace qro_write_ctrl {

// A text that the document says about itself, such as its title. An argument becomes that text
// first.
class CharacterField final : public TextField {
public:
    using TextField::TextField;

    CharacterField* Clone() const override { return new CharacterField(*this); }

protected:
    uint16_t MakeResult(std::u16string& result, FieldContext& context,
                        const FieldArguments& arguments,
                        const FieldSwitches& switches) const override;
};

}  // namespace qro_write_ctrl

/*
 * Adds to a text field only a copy of its own type and its own way to make a result; construction
 * is that of the base class.
 */
#pragma once

#include "write/ctrl/fields/TextField.h"

namespace qro_write_ctrl {

// The page on which a bookmark begins.
class PageRefField final : public TextField {
public:
    using TextField::TextField;

    PageRefField* Clone() const override { return new PageRefField(*this); }

protected:
    uint16_t MakeResult(std::u16string& result, FieldContext& context,
                        const FieldArguments& arguments,
                        const FieldSwitches& switches) const override;
};

}  // namespace qro_write_ctrl

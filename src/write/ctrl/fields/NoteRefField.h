#pragma once

#include "write/ctrl/fields/TextField.h"

namespace qro_write_ctrl {

// The number of the note whose mark lies in a bookmark.
class NoteRefField final : public TextField {
public:
    using TextField::TextField;

    NoteRefField* Clone() const override { return new NoteRefField(*this); }

protected:
    uint16_t MakeResult(std::u16string& result, FieldContext& context,
                        const FieldArguments& arguments,
                        const FieldSwitches& switches) const override;
};

}  // namespace qro_write_ctrl

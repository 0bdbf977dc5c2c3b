#include "write/ctrl/fields/CharacterField.h"

#include "write/ctrl/fields/DocumentTextResults.h"

namespace qro_write_ctrl {

uint16_t CharacterField::MakeResult(std::u16string& result, FieldContext& context,
                                    const FieldArguments& arguments,
                                    const FieldSwitches& switches) const {
    return makeCharacterFieldFlexibleFormattedResult(
        result, context, GetType(), switches, arguments.empty() ? nullptr : &arguments.front());
}

}  // namespace qro_write_ctrl

/*
 * Turns the first argument into a property's id and leaves the result to makeInfoFieldResult, with
 * the second argument as a new value or null when there is none. Without arguments it answers an
 * error and no text.
 */
#include "write/ctrl/fields/InfoField.h"

#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/fields/PropertyResults.h"

namespace qro_write_ctrl {

uint16_t InfoField::MakeResult(std::u16string& result, FieldContext& context,
                               const FieldArguments& arguments,
                               const FieldSwitches& switches) const {
    if (arguments.empty())
        return FieldError::UNKNOWN_PROPERTY;
    return makeInfoFieldResult(result, context, convertToCategoryId(arguments.front()), switches,
                               arguments.size() > 1 ? &arguments[1] : nullptr);
}

}  // namespace qro_write_ctrl

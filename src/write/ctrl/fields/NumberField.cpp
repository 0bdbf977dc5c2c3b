/*
 * Leaves the number and its format to makeNumberFieldFlexibleFormattedResult, which tells the
 * kinds of number apart by what GetType answers.
 */
#include "write/ctrl/fields/NumberField.h"

#include "write/ctrl/fields/FieldResults.h"

namespace qro_write_ctrl {

uint16_t NumberField::MakeResult(std::u16string& result, FieldContext& context,
                                 const FieldArguments&, const FieldSwitches& switches) const {
    return makeNumberFieldFlexibleFormattedResult(result, context, GetType(), switches);
}

}  // namespace qro_write_ctrl

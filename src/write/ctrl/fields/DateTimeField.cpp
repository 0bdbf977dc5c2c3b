#include "write/ctrl/fields/DateTimeField.h"

#include "write/ctrl/fields/DocumentTextResults.h"

namespace qro_write_ctrl {

uint16_t DateTimeField::MakeResult(std::u16string& result, FieldContext& context,
                                   const FieldArguments&, const FieldSwitches& switches) const {
    const FieldSwitch* picture = findSwitch(switches, u'@');
    return makeDateTimeFieldFlexibleFormattedResult(
        result, context, GetType(), switches,
        picture && picture->argument ? &*picture->argument : nullptr);
}

}  // namespace qro_write_ctrl

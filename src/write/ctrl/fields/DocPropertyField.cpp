#include "write/ctrl/fields/DocPropertyField.h"

#include <utility>

#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/PropertyResults.h"

namespace qro_write_ctrl {

uint16_t DocPropertyField::MakeResult(std::u16string& result, FieldContext& context,
                                      const FieldArguments& arguments,
                                      const FieldSwitches& switches) const {
    std::u16string text;
    if (arguments.empty() ||
        !makeDocPropertyFieldRawResult(text, context, convertToPropertyId(arguments.front())))
        return FieldError::UNKNOWN_PROPERTY;
    return makeFlexibleFormattedResult(std::move(text), result, switches, 0);
}

}  // namespace qro_write_ctrl

#include "write/ctrl/fields/PageRefField.h"

#include <utility>

#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/ReferenceResults.h"

namespace qro_write_ctrl {

uint16_t PageRefField::MakeResult(std::u16string& result, FieldContext& context,
                                  const FieldArguments& arguments,
                                  const FieldSwitches& switches) const {
    std::u16string text;
    const uint16_t error =
        makePageRefFieldRawResult(text, context, findSwitch(switches, u'p') != nullptr,
                                  arguments.empty() ? nullptr : &arguments.front());
    if (error) {
        result += text;
        return error;
    }
    return makeFlexibleFormattedResult(std::move(text), result, extractFormatSwitch(switches), 0);
}

}  // namespace qro_write_ctrl

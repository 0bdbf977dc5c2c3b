/*
 * Asks makePageRefFieldRawResult for the page of a bookmark, then formats that text by the
 * switches. The first step also answers the number format of the page, which serves as the default
 * for the second.
 */
#include "write/ctrl/fields/PageRefField.h"

#include <utility>

#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/ReferenceResults.h"

namespace qro_write_ctrl {

uint16_t PageRefField::MakeResult(std::u16string& result, FieldContext& context,
                                  const FieldArguments& arguments,
                                  const FieldSwitches& switches) const {
    std::u16string text;
    int pageFormat = 0;
    const uint16_t error =
        makePageRefFieldRawResult(text, context, findSwitch(switches, u'p') != nullptr,
                                  arguments.empty() ? nullptr : &arguments.front(), &pageFormat);
    // An error text is appended as it is, since number formats don't apply to it.
    if (error) {
        result += text;
        return error;
    }
    // A picture of the number says all about its look.
    return makeFlexibleFormattedResult(std::move(text), result, extractFormatSwitch(switches),
                                       findSwitch(switches, u'#') ? 0 : pageFormat);
}

}  // namespace qro_write_ctrl

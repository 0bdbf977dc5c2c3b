/*
 * Makes the result of a reference in two steps: the switches p, n, w and r choose what
 * makeRefFieldRawResult tells about the bookmark, and the format switch then shapes that text.
 */
#include "write/ctrl/fields/RefField.h"

#include <string_view>
#include <utility>

#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/ReferenceResults.h"

namespace qro_write_ctrl {

uint16_t RefField::MakeResult(std::u16string& result, FieldContext& context,
                              const FieldArguments& arguments,
                              const FieldSwitches& switches) const {
    const auto has = [&](char16_t character) { return findSwitch(switches, character) != nullptr; };
    const ReferenceContent content{.position = has(u'p'),
                                   .number = has(u'n'),
                                   .fullNumber = has(u'w'),
                                   .relativeNumber = has(u'r')};
    std::u16string text;
    // Without arguments the null name makes this report that the bookmark's name is missing.
    const uint16_t error = makeRefFieldRawResult(text, context, content,
                                                 arguments.empty() ? nullptr : &arguments.front());
    // The text of an error is appended as it is, without the format.
    if (error) {
        result += text;
        return error;
    }
    return makeFlexibleFormattedResult(std::move(text), result, extractFormatSwitch(switches), 0);
}

}  // namespace qro_write_ctrl

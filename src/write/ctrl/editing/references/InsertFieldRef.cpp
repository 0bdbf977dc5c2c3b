/*
 * Composes the instruction of a REF field piece by piece and leaves the insertion to
 * insertUpdatedField, whose answer is the result of the edit. The name and the separator each
 * bring a blank behind them, so the next piece can be added directly.
 */
#include "write/ctrl/editing/references/InsertFieldRef.h"

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/references/FieldUpdate.h"
#include "write/ctrl/fields/FieldResults.h"

namespace qro_write_ctrl {

bool InsertFieldRef::Edit(EditScope& scope, int type, bool mergeFormat, int capitals,
                          bool separator, bool noteNumber, bool hyperlink, bool paragraphNumber,
                          bool relativePosition, bool relativeNumber, bool numbersOnly,
                          bool fullNumber, std::optional<std::u16string> first,
                          std::optional<std::u16string> second) {
    // The separator switch shifts the texts: with it, first may be "-" and second "Mark"; without
    // it, first is "Mark" and second isn't read.
    const std::optional<std::u16string>& name = separator ? second : first;
    NewField field{type, mergeFormat, u" REF "};
    if (name)
        field.instruction += quoteFieldArgument(*name, false) + u' ';
    if (isCapitalizationFormat(capitals))
        field.instruction += convertToFieldFormatText(capitals);
    // A separator that is missing although its switch is set counts as an empty text, so \d still
    // gets an argument.
    if (separator)
        field.instruction += u"\\d " + quoteFieldArgument(first.value_or(u""), true) + u' ';
    appendSwitches(field.instruction, {{u'f', noteNumber},
                                       {u'h', hyperlink},
                                       {u'n', paragraphNumber},
                                       {u'p', relativePosition},
                                       {u'r', relativeNumber},
                                       {u't', numbersOnly},
                                       {u'w', fullNumber}});
    appendMergeFormat(field.instruction, mergeFormat);
    return insertUpdatedField(scope, field);
}

}  // namespace qro_write_ctrl

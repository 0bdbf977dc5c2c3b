/*
 * Writes a PAGEREF instruction in the order name, numeric picture, number format and switches, and
 * leaves the result to insertUpdatedField.
 */
#include "write/ctrl/editing/references/InsertFieldPageRef.h"

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/references/FieldUpdate.h"
#include "write/ctrl/fields/FieldResults.h"

namespace qro_write_ctrl {

bool InsertFieldPageRef::Edit(EditScope& scope, int type, bool mergeFormat, int numberFormat,
                              bool hyperlink, bool relativePosition, bool hasName,
                              std::optional<std::u16string> first,
                              std::optional<std::u16string> second) {
    // The two texts shift with `hasName`. When it is true, `first` is the bookmark and `second`
    // the picture; when it is false, `first` is the picture and `second` is ignored.
    const std::optional<std::u16string>& picture = hasName ? second : first;
    NewField field{type, mergeFormat, u" PAGEREF "};
    if (hasName && first)
        field.instruction += quoteFieldArgument(*first, false) + u' ';
    // A bookmark is quoted with false and a picture with true, so the two calls aren't
    // interchangeable.
    if (picture)
        field.instruction += u"\\# " + quoteFieldArgument(*picture, true) + u' ';
    field.instruction += convertToFieldFormatText(numberFormat);
    appendSwitches(field.instruction, {{u'h', hyperlink}, {u'p', relativePosition}});
    appendMergeFormat(field.instruction, mergeFormat);
    return insertUpdatedField(scope, field);
}

}  // namespace qro_write_ctrl

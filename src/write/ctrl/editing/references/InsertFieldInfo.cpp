/*
 * Writes an INFO instruction from the category's name, an optional new value and a switch for
 * capitals, then leaves the result to insertUpdatedField.
 */
#include "write/ctrl/editing/references/InsertFieldInfo.h"

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/references/FieldUpdate.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/PropertyResults.h"

namespace qro_write_ctrl {

bool InsertFieldInfo::Edit(EditScope& scope, int type, bool mergeFormat, int category, int capitals,
                           std::optional<std::u16string> value) {
    std::u16string known;
    FieldContext context(scope.GetSession(), -1);
    // The text made here is dropped; the call only decides whether to go on.
    if (makeInfoFieldResult(known, context, category, {}, nullptr))
        return false;
    NewField field{type, mergeFormat};
    field.instruction = u" INFO  " + std::u16string(getCategoryName(category)) + u' ';
    // A missing and an empty value are treated alike: neither is written, and the field then only
    // names its category.
    if (value && !value->empty())
        field.instruction += u' ' + quoteFieldArgument(*value, false) + u' ';
    if (isCapitalizationFormat(capitals))
        field.instruction += convertToFieldFormatText(capitals);
    appendMergeFormat(field.instruction, mergeFormat);
    return insertUpdatedField(scope, field);
}

}  // namespace qro_write_ctrl

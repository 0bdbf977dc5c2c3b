/*
 * Inserts a DOCPROPERTY field by the name of a property, after a trial shows that the property
 * gives a result.
 */
#include "write/ctrl/editing/references/InsertFieldDocProperty.h"

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/references/FieldUpdate.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/PropertyResults.h"

namespace qro_write_ctrl {

bool InsertFieldDocProperty::Edit(EditScope& scope, int type, bool mergeFormat, int property) {
    std::u16string value;
    FieldContext context(scope.GetSession(), -1);
    // The trial's text is dropped and only its success counts. The new field is left without a
    // result of its own, for insertUpdatedField to deal with.
    if (!makeDocPropertyFieldRawResult(value, context, property))
        return false;
    NewField field{type, mergeFormat};
    field.instruction = u" DOCPROPERTY  " + std::u16string(getPropertyName(property)) + u' ';
    appendMergeFormat(field.instruction, mergeFormat);
    return insertUpdatedField(scope, field);
}

}  // namespace qro_write_ctrl

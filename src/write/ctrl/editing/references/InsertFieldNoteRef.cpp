/*
 * Writes a NOTEREF instruction with the bookmark's name first and the switches behind it, and
 * leaves the result to insertUpdatedField.
 */
#include "write/ctrl/editing/references/InsertFieldNoteRef.h"

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/references/FieldUpdate.h"

namespace qro_write_ctrl {

bool InsertFieldNoteRef::Edit(EditScope& scope, int type, bool mergeFormat, bool noteFormat,
                              bool hyperlink, bool relativePosition,
                              std::optional<std::u16string> name) {
    NewField field{type, mergeFormat, u" NOTEREF "};
    // Without a name the field is still inserted, with its switches alone.
    if (name)
        field.instruction += u' ' + quoteFieldArgument(*name, false) + u' ';
    // Each letter is paired with the argument that asks for it.
    appendSwitches(field.instruction,
                   {{u'f', noteFormat}, {u'h', hyperlink}, {u'p', relativePosition}});
    appendMergeFormat(field.instruction, mergeFormat);
    return insertUpdatedField(scope, field);
}

}  // namespace qro_write_ctrl

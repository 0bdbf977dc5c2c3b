#include "write/ctrl/editing/references/InsertFieldDateTime.h"

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/fields/DocumentTextResults.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldType.h"

namespace qro_write_ctrl {

bool InsertFieldDateTime::CanEdit(const WriteDocumentSession& session, int /*type*/,
                                  bool /*mergeFormat*/, std::optional<std::u16string> /*picture*/) {
    return session.GetSelection().GetType() == WriteSelection::TEXT;
}

bool InsertFieldDateTime::Edit(EditScope& scope, int type, bool mergeFormat,
                               std::optional<std::u16string> picture) {
    WriteDocumentSession& session = scope.GetSession();
    NewField field{type, mergeFormat};
    field.instruction = u' ' + convertToFieldKeyword(type) + u' ';
    if (picture)
        field.instruction += u" \\@ " + quoteFieldArgument(*picture, true) + u' ';
    appendMergeFormat(field.instruction, mergeFormat);
    const FieldContext context(session, session.GetSelection().GetFocusRange()->storyId);
    return makeDateTimeFieldGeneralFormattedResult(field.result, context, type,
                                                   picture ? &*picture : nullptr) &&
           insertField(scope, field);
}

}  // namespace qro_write_ctrl

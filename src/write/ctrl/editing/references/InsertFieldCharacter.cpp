/*
 * Builds a field's instruction and its text together, then inserts both at the selection. The
 * document's summary properties are copied first and put back when either step fails, so that a
 * refused field leaves no new value behind.
 */
#include "write/ctrl/editing/references/InsertFieldCharacter.h"

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/fields/DocumentTextResults.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_ctrl {

bool InsertFieldCharacter::CanEdit(const WriteDocumentSession& session, int /*type*/,
                                   bool /*mergeFormat*/, int /*capitals*/,
                                   std::optional<std::u16string> /*value*/) {
    return session.GetSelection().GetType() == WriteSelection::TEXT;
}

bool InsertFieldCharacter::Edit(EditScope& scope, int type, bool mergeFormat, int capitals,
                                std::optional<std::u16string> value) {
    WriteDocumentSession& session = scope.GetSession();
    NewField field{type, mergeFormat};
    // The instruction grows in a fixed order: keyword, new value, switch for capitals, and the
    // switch for keeping the look. A keyword K starts it as " K ".
    field.instruction = u' ' + convertToFieldKeyword(type) + u' ';
    // An empty value is left out of the instruction, though it is still passed on when the result
    // is made.
    if (value && !value->empty())
        field.instruction += u' ' + quoteFieldArgument(*value, false) + u' ';
    if (isCapitalizationFormat(capitals))
        field.instruction += convertToFieldFormatText(capitals);
    appendMergeFormat(field.instruction, mergeFormat);

    qro_write::DocumentSummaryProperties& properties =
        session.GetDocument()->GetSummaryProperties();
    // A full copy, while `properties` refers to the document's own. Making the result comes before
    // the insertion, so a failure of either one ends at the line that restores them.
    const qro_write::DocumentSummaryProperties before = properties;
    const FieldContext context(session, session.GetSelection().GetFocusRange()->storyId);
    if (makeCharacterFieldGeneralFormattedResult(field.result, context, type, capitals,
                                                 value ? &*value : nullptr) &&
        insertField(scope, field))
        return true;
    properties = before;
    return false;
}

}  // namespace qro_write_ctrl

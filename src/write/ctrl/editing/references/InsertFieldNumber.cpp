#include "write/ctrl/editing/references/InsertFieldNumber.h"

#include <algorithm>

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/FieldWords.h"

namespace qro_write_ctrl {

namespace {

// What nothing counts, such as the words, can't be shown.
constexpr int COUNTED[] = {FieldType::FILESIZE, FieldType::NUMPAGES, FieldType::PAGE,
                           FieldType::REVNUM,   FieldType::SECTION,  FieldType::SECTIONPAGES};

}  // namespace

bool InsertFieldNumber::CanEdit(const WriteDocumentSession& session, int type, bool /*mergeFormat*/,
                                int /*numberFormat*/, std::optional<std::u16string> /*picture*/) {
    return session.GetSelection().GetType() == WriteSelection::TEXT &&
           std::find(std::begin(COUNTED), std::end(COUNTED), type) != std::end(COUNTED);
}

bool InsertFieldNumber::Edit(EditScope& scope, int type, bool mergeFormat, int numberFormat,
                             std::optional<std::u16string> picture) {
    WriteDocumentSession& session = scope.GetSession();
    FieldContext context(session, session.GetSelection().GetFocusRange()->storyId);
    if (makeNumberFieldRawResult(context, type) < 0)
        return false;
    NewField field{type, mergeFormat};
    field.instruction = u' ' + convertToFieldKeyword(type) + u' ';
    if (picture)
        field.instruction += u" \\# " + quoteFieldArgument(*picture, true) + u' ';
    field.instruction += convertToFieldFormatText(numberFormat);
    appendMergeFormat(field.instruction, mergeFormat);
    makeNumberFieldGeneralFormattedResult(field.result, context, type, numberFormat,
                                          picture ? &*picture : nullptr);
    return insertField(scope, field);
}

}  // namespace qro_write_ctrl

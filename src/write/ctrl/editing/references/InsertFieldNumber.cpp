/*
 * Inserts a field with a number that the document can give, such as that of a page. The page is
 * settled first, from the view or from the position in the body, because the number is worked out
 * in that context. The instruction and the result then use the same format and picture.
 */
#include "write/ctrl/editing/references/InsertFieldNumber.h"

#include <algorithm>

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// What nothing counts, such as the words, can't be shown.
constexpr int COUNTED[] = {FieldType::FILESIZE, FieldType::NUMPAGES, FieldType::PAGE,
                           FieldType::REVNUM,   FieldType::SECTION,  FieldType::SECTIONPAGES};

}  // namespace

bool InsertFieldNumber::CanEdit(const WriteDocumentSession& session, int type, bool /*mergeFormat*/,
                                int /*numberFormat*/, std::optional<std::u16string> /*picture*/) {
    // The menu of types is closed: a type outside the list is refused here, and Edit doesn't look
    // at the list again.
    return session.GetSelection().GetType() == WriteSelection::TEXT &&
           std::find(std::begin(COUNTED), std::end(COUNTED), type) != std::end(COUNTED);
}

bool InsertFieldNumber::Edit(EditScope& scope, int type, bool mergeFormat, int numberFormat,
                             std::optional<std::u16string> picture) {
    WriteDocumentSession& session = scope.GetSession();
    const WriteSelection& selection = session.GetSelection();
    const Range& focus = *selection.GetFocusRange();
    // The context starts without regard to which page is meant. Text outside the body can show on
    // several pages, so its page comes from the selection; in the body the low end of the
    // selection tells it, except for a section number.
    FieldContext context(session, focus.storyId);
    const qro_write::Story* story = context.GetStory();
    if (!story)
        return false;
    // The view may show several pages, and a page several sections.
    if (story->GetType() != qro_text::NODE_BODY)
        context.SetPageNumber(selection.GetAdjacentPageIndex());
    else if (type != FieldType::SECTION)
        context.SetPageNumber(context.FindPage(focus.GetLow()));
    // A negative number means that there is none, and the edit ends before a field is built.
    if (makeNumberFieldRawResult(context, type) < 0)
        return false;
    NewField field{type, mergeFormat};
    field.instruction = u' ' + convertToFieldKeyword(type) + u' ';
    // The picture follows the \# switch and comes before the format's name.
    if (picture)
        field.instruction += u" \\# " + quoteFieldArgument(*picture, true) + u' ';
    field.instruction += convertToFieldFormatText(numberFormat);
    appendMergeFormat(field.instruction, mergeFormat);
    // The answer isn't looked at, since the check above has already shown that there is a number.
    makeNumberFieldGeneralFormattedResult(field.result, context, type, numberFormat,
                                          picture ? &*picture : nullptr);
    return insertField(scope, field);
}

}  // namespace qro_write_ctrl

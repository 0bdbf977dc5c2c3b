/*
 * Inserts a date or time field whose first result is already made, in the language of the text
 * where it will stand. The instruction and the result are built from the same type and picture, so
 * that the field shows what its instruction says.
 */
#include "write/ctrl/editing/references/InsertFieldDateTime.h"

#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/fields/DocumentTextResults.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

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
    // The picture follows the \@ switch. An empty one is still written, since only a missing
    // picture leaves the switch out.
    if (picture)
        field.instruction += u" \\@ " + quoteFieldArgument(*picture, true) + u' ';
    appendMergeFormat(field.instruction, mergeFormat);
    const Range& focus = *session.GetSelection().GetFocusRange();
    FieldContext context(session, focus.storyId);
    const qro_write::Story* story = context.GetStory();
    // The low end of the selection decides the language, through the run format of the node found
    // there. Without a story or a node there is nothing to take it from, and the edit fails.
    const qro_text::Node* text =
        story ? GetNode(*story, qro_text::NODE_NONE, focus.GetLow(), true) : nullptr;
    if (!text)
        return false;
    // As later updates will write it.
    context.SetLang(text->GetFormatIndex());
    // The result is made first, and nothing is inserted when that fails.
    return makeDateTimeFieldGeneralFormattedResult(field.result, context, type,
                                                   picture ? &*picture : nullptr) &&
           insertField(scope, field);
}

}  // namespace qro_write_ctrl

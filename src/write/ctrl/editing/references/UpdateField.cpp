#include "write/ctrl/editing/references/UpdateField.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/references/FieldUpdate.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

bool UpdateField::Edit(EditScope& scope, std::optional<bool> onlyPageReferences) {
    scope.NotifyAnyway(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const Range focus = *session.GetSelection().GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(focus.storyId);
    if (!story)
        return false;
    const TextStretch selected{focus.GetLow(), focus.GetHigh()};
    const auto fields = story->GetFieldManager().FindIntersectedFields(
        selected.start, selected.end - selected.start);
    const bool showedCodes =
        fields && std::all_of(fields->begin(), fields->end(), [](const qro_write::Field* field) {
            return field->HasFlag(qro_write::Field::FLAG_CODE_SHOWN);
        });
    const auto updated =
        updateFields(scope, focus.storyId, selected, onlyPageReferences.value_or(false));
    // Without references to pages, their numbers are right already.
    if (!updated)
        return onlyPageReferences.value_or(false);
    const bool goesToBegin = showedCodes || updated->start == selected.start;
    session.GetSelection().SetCaret(story->GetId(), goesToBegin ? updated->start : updated->end);
    return true;
}

}  // namespace qro_write_ctrl

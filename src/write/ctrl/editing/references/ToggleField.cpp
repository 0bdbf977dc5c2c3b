#include "write/ctrl/editing/references/ToggleField.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/ToggleFieldEdit.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

using qro_write::Field;

bool ToggleField::Edit(EditScope& scope) {
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const Range focus = *session.GetSelection().GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(focus.storyId);
    if (!story)
        return false;
    const int start = focus.GetLow();
    const auto fields = story->GetFieldManager().FindFields(start, focus.GetHigh() - start);
    if (!fields || fields->empty())
        return true;
    std::vector<int> begins;
    int end = 0;
    for (const Field* field : *fields) {
        begins.push_back(field->GetBeginPos());
        end = std::max(end, field->GetEndPos());
    }
    const bool showedCodes = std::all_of(fields->begin(), fields->end(), [](const Field* field) {
        return field->HasFlag(Field::FLAG_CODE_SHOWN);
    });
    const int caret = showedCodes || begins.front() == start ? begins.front() : end;
    auto edit = std::make_unique<ToggleFieldEdit>(session, focus.storyId, std::move(begins));
    edit->Redo();
    scope.GetEdit().AddEdit(edit.release());
    session.GetSelection().SetCaret(focus.storyId, caret);
    return true;
}

}  // namespace qro_write_ctrl

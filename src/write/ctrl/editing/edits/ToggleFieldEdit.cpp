#include "write/ctrl/editing/edits/ToggleFieldEdit.h"

#include <utility>

#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

using qro_write::Field;

ToggleFieldEdit::ToggleFieldEdit(WriteDocumentSession& session, int storyId,
                                 std::vector<int> begins)
    : StoryEdit(session, storyId), begins_(std::move(begins)) {}

void ToggleFieldEdit::Toggle() {
    const qro_write::Story* story = GetStory();
    if (!story)
        return;
    for (int begin : begins_) {
        Field* field = findFieldAt(*story, begin);
        if (!field)
            continue;
        field->SetFlag(Field::FLAG_CODE_SHOWN, !field->HasFlag(Field::FLAG_CODE_SHOWN));
        GetSession().GetLayoutChanges().Add(GetStoryId(), begin, field->GetEndPos() + 1);
    }
}

}  // namespace qro_write_ctrl

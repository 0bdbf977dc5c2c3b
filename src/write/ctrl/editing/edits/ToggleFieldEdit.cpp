/*
 * Flips whether fields show their code. Toggle finds each field by where it begins, flips its flag
 * and reports the text to lay out again. A second run brings the flags back, so no old state is
 * kept.
 */
#include "write/ctrl/editing/edits/ToggleFieldEdit.h"

#include <utility>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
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
    // A begin without a field is skipped, and the others still change.
    for (int begin : begins_) {
        Field* field = findFieldAt(*story, begin);
        if (!field)
            continue;
        field->SetFlag(Field::FLAG_CODE_SHOWN, !field->HasFlag(Field::FLAG_CODE_SHOWN));
        // With its mark, the paragraph is more than some lines: notes come to the page and go.
        const qro_text::Node& paragraph = *GetParagraphNode(*story, field->GetEndPos());
        // Reaches from the field's begin to the end of the paragraph in which the field ends:
        // begin 10 and a paragraph at 8 with size 30 give 10 to 38.
        GetSession().GetLayoutChanges().Add(
            GetStoryId(), begin,
            qro_text::NodeUtils::GetAbsStart(paragraph) + static_cast<int>(paragraph.GetSize()));
    }
}

}  // namespace qro_write_ctrl

/*
 * Takes away the marks and the instruction of a field, or of a button, and leaves the text that it
 * shows. Both functions read the positions they need first, then remove the part at the end before
 * the part at the start, so that the earlier positions still hold. The caller gets back where the
 * text stands afterwards.
 */
#include "write/ctrl/editing/references/FieldRemoval.h"

#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldWithoutResult.h"

namespace qro_write_ctrl {

bool removeField(WriteDocumentSession& session, int storyId, int position,
                 qro_ctrl::CompoundEdit* edit, int& resultEnd) {
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    const qro_write::Field* field =
        story ? story->GetFieldManager().FindInnerField(position) : nullptr;
    if (!field || !field->GetEndNode())
        return false;
    const int begin = field->GetBeginPos();
    const int end = field->GetEndPos();
    // Without a separator there is no result, and all up to the end mark goes.
    const int instructionEnd = field->GetSeparatorNode() ? field->GetSeparatorPos() + 1 : end;
    // The record of the field leaves with its end.
    if (!RemoveNodes(session, storyId, end, 1, edit))
        return false;
    const auto getSize = [story] { return static_cast<int>(story->GetRootNode()->GetSize()); };
    const int size = getSize();
    if (!RemoveNodes(session, storyId, begin, instructionEnd - begin, edit))
        return false;
    // With the begin at 10, the separator at 20 and the end at 26, 11 nodes go from the start. The
    // result then stands from 10 to 15.
    resultEnd = end - (size - getSize());
    return true;
}

bool turnButtonIntoText(WriteDocumentSession& session, Range& range, qro_ctrl::CompoundEdit* edit) {
    const qro_write::Story* story = session.GetDocument()->GetStory(range.storyId);
    const qro_write::Field* field =
        story ? story->GetFieldManager().FindInnerField(range.GetLow()) : nullptr;
    const int text = field ? qro_write::FindButtonText(*field) : -1;
    if (text < 0)
        return true;
    const int begin = field->GetBeginPos();
    const int length = text - field->GetBeginNode()->GetStart();
    const int end = field->GetEndPos();
    const int textEnd = field->GetSeparatorNode() ? field->GetSeparatorPos() : end;
    // A range that reaches out of the text of the button leaves the button as it is.
    if (range.GetLow() < begin + length || range.GetHigh() > textEnd)
        return true;
    if (!RemoveNodes(session, range.storyId, textEnd, end + 1 - textEnd, edit) ||
        !RemoveNodes(session, range.storyId, begin, length, edit))
        return false;
    // If 8 nodes went before the text, a caret at 20 is now at 12.
    range.start -= length;
    range.end -= length;
    return true;
}

}  // namespace qro_write_ctrl

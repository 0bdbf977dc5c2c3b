/*
 * Widens, narrows or moves ranges in place so that they fit the fields of a story. A field runs
 * from its begin mark over the instruction, an optional separator and the result to its end mark;
 * the first position behind it is GetEndPos() + 1. Functions for selections mostly go through
 * setEdges(), which keeps the direction, while those for carets set both edges to one position.
 * What a field shows is decided in findShownText(), on which leaveHiddenPart() relies. Where no
 * field matters, the range stays as it is.
 */
#include "write/ctrl/navigation/FieldRanges.h"

#include <algorithm>
#include <utility>

#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/fields/FieldType.h"
#include "write/model/fields/FieldWithoutResult.h"

namespace qro_write_ctrl {

using qro_write::Field;
using qro_write::FieldType;

namespace {

void setEdges(Range& range, int low, int high) {
    // An empty range counts as forward. With the edges 3 and 9, a range from 8 to 5 becomes 9 to
    // 3, and one from 5 to 5 becomes 3 to 9.
    const bool isBackward = range.start > range.end;
    range.start = isBackward ? high : low;
    range.end = isBackward ? low : high;
}

// The innermost field with a result at a position; null when there is none.
const Field* findFieldWithResult(const qro_write::FieldManager& fields, int position) {
    const Field* field = fields.FindInnerField(position);
    return field && field->GetSeparatorNode() && field->GetEndNode() ? field : nullptr;
}

// Where a caret goes from what a field hides; a position elsewhere stays.
int passHiddenPart(const Field& field, int position, bool toStart) {
    const int begin = field.GetBeginPos();
    const int behind = field.GetEndPos() + 1;
    // Both outer edges belong to the text around the field: with marks at 10 and 20, the positions
    // 10 and 21 stay, and only 11 to 20 can be hidden.
    if (position <= begin || position >= behind)
        return position;
    const auto text = findShownText(field);
    if (!text)
        return toStart ? begin : behind;
    if (position < text->start && toStart)
        return begin;
    // With the separator at 15 and the end mark at 20, 13 goes on to 16. If the result is empty
    // there is nothing to enter, and the caret goes behind the field.
    if (position < text->start)
        return text->start < text->end ? text->start : behind;
    // This happens when the code is shown and the caret is in the result: for marks at 10, 15 and
    // 20, 18 goes to 21, or back to 15 with `toStart`.
    if (position > text->end)
        return toStart ? text->end : behind;
    return position;
}

// Behind all of them: those that begin last may lie inside others.
int findEnd(const std::vector<Field*>& fields) {
    int end = 0;
    for (const Field* field : fields)
        end = std::max(end, field->GetEndPos() + 1);
    return end;
}

// Hidden text behind fields goes with them, but not the marks of other fields.
int findVisibleEnd(qro_write::Document& document, const qro_write::Story& story, int behind) {
    const int visible = confirmVisiblePosition(document, story.GetId(), behind);
    // The stretch of hidden text is taken only if no field is cut by its end; otherwise the range
    // stops right behind the fields it had to take in.
    const bool cutsField =
        visible > behind && story.GetFieldManager().FindInvalidFields(behind, visible - behind);
    // The visible position may also lie before the fields' end, and the range must not lose a part
    // of them.
    return cutsField ? behind : std::max(visible, behind);
}

}  // namespace

std::optional<TextStretch> findShownText(const Field& field) {
    if (!field.GetEndNode())
        return std::nullopt;
    const int begin = field.GetBeginPos();
    const int end = field.GetEndPos();
    // Without a separator the instruction reaches up to the end mark. For marks at 10, 15 and 20,
    // a shown code is 11 to 15 and a result 16 to 20.
    const int codeEnd = field.GetSeparatorNode() ? field.GetSeparatorPos() : end;
    if (field.HasFlag(Field::FLAG_CODE_SHOWN))
        return TextStretch{begin + 1, codeEnd};
    // The button's text is counted like GetStart(), within the node, and has to be moved to story
    // positions: a mark at 5 in its node and 105 in the story puts text found at 25 at 125.
    if (const int text = qro_write::FindButtonText(field); text >= 0)
        return TextStretch{begin + text - field.GetBeginNode()->GetStart(), codeEnd};
    if (!field.GetSeparatorNode())
        return std::nullopt;
    return TextStretch{codeEnd + 1, end};
}

int CheckField(Range& range, qro_write::Document& document) {
    const qro_write::Story* story = document.GetStory(range.storyId);
    const auto fields = story ? story->GetFieldManager().FindInvalidFields(
                                    range.GetLow(), range.GetHigh() - range.GetLow())
                              : nullptr;
    if (!fields)
        return -1;
    // The first field of the list gives the lowest begin, so the list has to be in the order of
    // begin positions. The highest end needs a search, as fields may be nested.
    setEdges(range, std::min(range.GetLow(), fields->front()->GetBeginPos()),
             std::max(range.GetHigh(), findVisibleEnd(document, *story, findEnd(*fields))));
    return fields->front()->GetType();
}

void adjustRangeForFields(Range& range, const std::vector<Field*>* fields) {
    if (!fields || fields->empty())
        return;
    const int low = std::min(range.GetLow(), fields->front()->GetBeginPos());
    const int high = std::max(range.GetHigh(), findEnd(*fields));
    // setEdges() would make a caret a forward range, so it has its own case: a caret at 12 in a
    // field from 10 to 20 gets the start 21 and the end 10.
    if (range.IsEmpty() && low != high) {
        range.start = high;
        range.end = low;
    } else {
        setEdges(range, low, high);
    }
}

void expandIfRangeFitFieldResult(const qro_write::FieldManager& fields, Range& range) {
    const Field* field = findFieldWithResult(fields, range.GetLow());
    // Only the exact result counts, from right behind the separator to the end mark. The wider
    // range runs forward, even if the old one ran backward.
    if (field && range.GetLow() == field->GetSeparatorPos() + 1 &&
        range.GetHigh() == field->GetEndPos()) {
        range.start = field->GetBeginPos();
        range.end = field->GetEndPos() + 1;
    }
}

void fitIntoFieldResult(const qro_write::FieldManager& fields, Range& range) {
    // Answers null for a shown code or an empty result, which ends the loop below. With marks at
    // 10, 15 and 40 around a field at 16, 20 and 39, the range 10 to 41 becomes 16 to 40 and then
    // 21 to 39.
    const auto findField = [&] {
        const Field* field = fields.FindField(range.GetLow(), range.GetHigh() - range.GetLow());
        const bool showsText = field && field->GetSeparatorNode() &&
                               !field->HasFlag(Field::FLAG_CODE_SHOWN) &&
                               field->GetSeparatorPos() + 1 < field->GetEndPos();
        return showsText ? field : nullptr;
    };
    // The result may be another field.
    while (const Field* field = findField())
        setEdges(range, field->GetSeparatorPos() + 1, field->GetEndPos());
}

void takeInHiddenInstruction(const qro_write::FieldManager& fields, Range& range) {
    const int position = range.GetLow();
    const Field* field = fields.FindInnerField(position);
    if (!field || !field->GetEndNode() || field->HasFlag(Field::FLAG_CODE_SHOWN))
        return;
    const int begin = field->GetBeginPos();
    const int end = field->GetSeparatorNode() ? field->GetSeparatorPos() : field->GetEndPos();
    const int text = qro_write::FindButtonText(*field);
    const int hiddenEnd = text < 0 ? end : begin + text - field->GetBeginNode()->GetStart();
    // Both limits are left out: with marks at 10, 15 and 20, only a low edge from 11 to 14 is
    // hidden, and the range becomes 10 to 21.
    if (begin < position && position < hiddenEnd)
        setEdges(range, begin, field->GetEndPos() + 1);
}

void adjustCaretFieldAfter(const qro_write::FieldManager& fields, Range& range) {
    // For marks at 10, 15 and 20 with the result shown, 16 goes to 10, 20 goes to 21 and 17 stays.
    // In an empty result both edges are the same place, and the way to the front wins.
    const Field* field = findFieldWithResult(fields, range.start);
    if (!field)
        return;
    // Behind an instruction that is shown, the result is hidden.
    if (field->HasFlag(Field::FLAG_CODE_SHOWN) && range.start > field->GetSeparatorPos())
        range.start = range.end = field->GetEndPos() + 1;
    else if (range.start == field->GetSeparatorPos() + 1)
        range.start = range.end = field->GetBeginPos();
    else if (range.start == field->GetEndPos())
        range.start = range.end = field->GetEndPos() + 1;
}

void leaveField(const qro_write::Story& story, Range& range) {
    // The second step looks up the field at the position that the first one leaves, so they can't
    // change places.
    adjustCaretFieldAfter(story.GetFieldManager(), range);
    leavePageNumber(story, range);
}

void leaveHiddenPart(const qro_write::Story& story, Range& range, bool toStart) {
    int position = range.start;
    const auto pass = [&](const Field* field) {
        const int visible = passHiddenPart(*field, position, toStart);
        // Stores the new position and tells whether it differs, so any_of() stops at the field
        // that moved the caret and the loop starts over. With a given `toStart` each move leads
        // the same way, so the loop comes to an end.
        return std::exchange(position, visible) != visible;
    };
    // One field may lead into another one.
    while (std::ranges::any_of(story.GetFieldManager().GetAllFields(), pass)) {
    }
    range.start = range.end = position;
}

void leavePageNumber(const qro_write::Story& story, Range& range, bool toStart) {
    const Field* field = story.GetCopiedInstance()
                             ? findFieldWithResult(story.GetFieldManager(), range.start)
                             : nullptr;
    // Up to the separator the caret is in the instruction, not in the number.
    if (!field || range.start <= field->GetSeparatorPos())
        return;
    switch (field->GetType()) {
        case FieldType::PAGE:
        case FieldType::NUMPAGES:
        case FieldType::SECTION:
        case FieldType::SECTIONPAGES:
            range.start = range.end = toStart ? field->GetBeginPos() : field->GetEndPos() + 1;
            break;
        default:
            break;
    }
}

}  // namespace qro_write_ctrl

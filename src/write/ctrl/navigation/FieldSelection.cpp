/*
 * Fits selections that grow or shrink by keys to the fields they meet. Extend() comes before the
 * key moves the end: it either makes the whole step and answers true, or answers false, perhaps
 * after moving the start, and the key goes on from there. Adjust() comes after the move and mends
 * edges that ended up inside fields, with one method for each pair of direction and growing or
 * shrinking. `start` is the edge that stays and `end` the one that moves, yet `start` is shifted
 * too where a field has to be taken or entered as a whole. The object keeps only references, so
 * document and story must outlive it.
 */
#include "write/ctrl/navigation/FieldSelection.h"

#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

namespace {

bool showsCode(const qro_write::Field& field) {
    return field.HasFlag(qro_write::Field::FLAG_CODE_SHOWN);
}

int getBehind(const qro_write::Field& field) {
    return field.GetEndPos() + 1;
}

// Whether nothing of the field is shown behind a position in it.
bool appearsBehind(const qro_write::Field& field, int position) {
    // With the code shown, all behind the separator is hidden; otherwise only the end mark is left
    // at that position.
    return showsCode(field) ? field.GetSeparatorNode() && position > field.GetSeparatorPos()
                            : position == field.GetEndPos();
}

// The whole field; the end of the range is the one that moves.
void takeForward(Range& range, const qro_write::Field& field) {
    range.start = field.GetBeginPos();
    range.end = getBehind(field);
}

}  // namespace

const qro_write::Field* FieldSelection::Find(int position) const {
    const Field* field = story_.GetFieldManager().FindInnerField(position);
    // A field without an end mark counts as none, so callers can use its end without a check.
    return field && field->GetEndNode() ? field : nullptr;
}

int FieldSelection::GetCaretPosition(const Field& field) const {
    // Without a visible result the field is entered at its begin mark, otherwise at the first
    // visible position behind the separator.
    if (showsCode(field) || !field.GetSeparatorNode())
        return field.GetBeginPos();
    return confirmVisiblePosition(document_, story_.GetId(), field.GetSeparatorPos() + 1);
}

bool FieldSelection::Extend(qro_ctrl::NavigationKey key, Range& range) const {
    if (key == qro_ctrl::NAVIGATION_LEFT)
        return ExtendBackward(range);
    return key == qro_ctrl::NAVIGATION_RIGHT && ExtendForward(range);
}

bool FieldSelection::ExtendBackward(Range& range) const {
    int& start = range.start;
    int& end = range.end;
    if (end > start) {
        // The selection runs forward, so the key makes it smaller. If its end is right behind a
        // field, the last position in it belongs to that field.
        const Field* field = Find(end - 1);
        if (!field || end != getBehind(*field))
            return false;
        const Field* other = Find(start);
        if (other != field) {
            if (other && start != other->GetBeginPos())
                return false;
            // The start is outside, so the field is given up in one step: for marks at 10 and 20,
            // an end at 21 goes to 10.
            end = field->GetBeginPos();
            return true;
        }
        if (start != field->GetBeginPos())
            return false;
        // The selection is exactly this field. With the code shown it collapses to the begin;
        // otherwise the start moves into the result, and the key then takes the end back within
        // it.
        if (showsCode(*field)) {
            end = start;
            return true;
        }
        start = GetCaretPosition(*field);
        return false;
    }

    const Field* field = Find(start - 1);
    if (!field) {
        const Field* entered = Find(end);
        // The end stands before the end mark of a field that the start is not in, so the key would
        // enter it: it is taken as a whole instead.
        if (!entered || end != entered->GetEndPos())
            return false;
        end = entered->GetBeginPos();
        return true;
    }
    const int begin = field->GetBeginPos();
    if (start == getBehind(*field)) {
        if (!showsCode(*field) || end <= begin)
            return false;
        end = begin;
        return true;
    }
    // The end is at the first place of what is shown, or already at the begin mark with the start
    // still inside. One more step would leave the field, so all of it gets selected.
    const bool leaves = end == GetCaretPosition(*field) ||
                        (end == begin && start < field->GetEndPos()) ||
                        (end == begin + 1 && start < field->GetSeparatorPos());
    if (!leaves)
        return false;
    // The range still runs backward: marks at 10 and 20 give the start 21 and the end 10.
    end = begin;
    start = getBehind(*field);
    return true;
}

bool FieldSelection::ExtendForward(Range& range) const {
    int& start = range.start;
    int& end = range.end;
    if (end < start) {
        const Field* field = Find(end);
        if (!field)
            return false;
        // The start is not in this field, so the shrinking selection lets go of all of it at once.
        if (field != Find(start - 1)) {
            end = getBehind(*field);
            return true;
        }
        if (end != field->GetBeginPos())
            return false;
        if (showsCode(*field)) {
            end = getBehind(*field);
            return true;
        }
        // The whole field was selected backward. The start goes before the end mark, and the key
        // then moves the end into the field, so the selection stays inside.
        start = field->GetEndPos();
        return false;
    }

    const Field* field = Find(start);
    const Field* entered = Find(end);
    if (!entered)
        return false;
    if (!field) {
        // Coming from outside, a field is taken at its begin mark: an end at 10 goes to 21 for an
        // end mark at 20.
        if (end != entered->GetBeginPos())
            return false;
        end = getBehind(*entered);
        return true;
    }
    if (field != entered) {
        end = getBehind(*entered);
        return true;
    }
    // A start at the very first place of the result isn't enough here: the key then moves on, and
    // Adjust() deals with what comes out.
    const bool leaves = showsCode(*field)
                            ? start > field->GetBeginPos() && end == field->GetSeparatorPos()
                            : start > GetCaretPosition(*field) && end == field->GetEndPos();
    if (leaves)
        takeForward(range, *field);
    return leaves;
}

void FieldSelection::Adjust(const Range& before, Range& range) const {
    // Lengths are compared, not edges, so an end that crosses the start counts by size: 5 to 8
    // turning into 5 to 4 has shrunk. Equal lengths count as shrunk, and an empty range goes to
    // the backward methods.
    const bool grows = range.GetHigh() - range.GetLow() > before.GetHigh() - before.GetLow();
    if (range.start < range.end)
        grows ? AdjustGrownForward(range) : AdjustShrunkForward(range);
    else
        grows ? AdjustGrownBackward(range) : AdjustShrunkBackward(range);
}

void FieldSelection::AdjustGrownForward(Range& range) const {
    const Field* atStart = Find(range.start);
    const Field* atEnd = Find(range.end);
    if (!atStart) {
        if (atEnd && atEnd->GetBeginPos() < range.end)
            range.end = getBehind(*atEnd);
    } else if (!atEnd) {
        // The end has left the field in which the start stands, so the field is taken from its
        // begin.
        range.start = atStart->GetBeginPos();
    } else if (atEnd != atStart) {
        range.end = getBehind(*atEnd);
    } else if (range.start != atStart->GetBeginPos()) {
        if (!showsCode(*atStart))
            expandIfRangeFitFieldResult(story_.GetFieldManager(), range);
    } else if (!showsCode(*atStart) && range.end != atStart->GetEndPos()) {
        // The start is at the begin mark but the end is still within the result, so the selection
        // is narrowed to the result instead of cutting the field.
        range.start = GetCaretPosition(*atStart);
    } else {
        takeForward(range, *atStart);
    }
}

void FieldSelection::AdjustShrunkForward(Range& range) const {
    const Field* field = Find(range.end);
    if (!field)
        return;
    const bool isAtEnd = appearsBehind(*field, range.end);
    const Field* atStart = Find(range.start);
    // With the start outside, a field can't stay partly selected: the end goes behind it if
    // nothing shown follows, and otherwise to its begin, which drops it.
    if (atStart != field)
        range.end = isAtEnd ? getBehind(*field) : field->GetBeginPos();
    else if (range.start == field->GetBeginPos() && isAtEnd)
        range.end = getBehind(*field);
}

void FieldSelection::AdjustGrownBackward(Range& range) const {
    const Field* atEnd = Find(range.end);
    const Field* atStart = Find(range.start - 1);
    if (!atEnd) {
        // The mirror of the forward case: the fixed edge is inside a field that the end has left,
        // so it moves behind that field.
        if (atStart)
            range.start = getBehind(*atStart);
    } else if (atEnd != atStart) {
        range.end = appearsBehind(*atEnd, range.end) ? getBehind(*atEnd) : atEnd->GetBeginPos();
    } else if (range.start == getBehind(*atEnd)) {
        // The selection came in from behind the field. Moving the start before the end mark keeps
        // it within the result.
        if (!showsCode(*atEnd))
            range.start = atEnd->GetEndPos();
    } else if (range.end == atEnd->GetBeginPos()) {
        if (range.start == atEnd->GetEndPos() || showsCode(*atEnd))
            range.start = getBehind(*atEnd);
        else
            range.end = GetCaretPosition(*atEnd);
    }
}

void FieldSelection::AdjustShrunkBackward(Range& range) const {
    const Field* field = Find(range.end);
    if (!field)
        return;
    if (Find(range.start - 1) != field) {
        if (range.end != field->GetBeginPos())
            range.end = getBehind(*field);
    } else if (range.start == range.end && range.end == field->GetEndPos()) {
        range.start = range.end = getBehind(*field);
    }
}

}  // namespace qro_write_ctrl

#pragma once

#include <optional>
#include <vector>

#include "write/ctrl/story/TextStretch.h"

namespace qro_write {
class Document;
class Field;
class FieldManager;
class Story;
}  // namespace qro_write

namespace qro_write_ctrl {

class Range;

// Keep selections from cutting fields. What becomes wider keeps its direction.

// What is shown of a field, in which a caret may stand: its result, its instruction while that is
// shown, or the text of a button. Nothing for fields that have none of these.
std::optional<TextStretch> findShownText(const qro_write::Field& field);
// Takes in the fields that the range cuts, and answers the type of the first one; -1 for none.
int CheckField(Range& range, qro_write::Document& document);
// Takes in the fields of a list. A caret becomes a selection that ends at its start.
void adjustRangeForFields(Range& range, const std::vector<qro_write::Field*>* fields);
// Takes in the whole field if the range is its result.
void expandIfRangeFitFieldResult(const qro_write::FieldManager& fields, Range& range);
// The other way round: to the text that a field shows, if the range is the whole field.
void fitIntoFieldResult(const qro_write::FieldManager& fields, Range& range);
// Takes in the whole field if the range begins in an instruction that isn't shown, as in front of
// the text of a button.
void takeInHiddenInstruction(const qro_write::FieldManager& fields, Range& range);
// Moves a caret at an edge of a field's result out of the field.
void adjustCaretFieldAfter(const qro_write::FieldManager& fields, Range& range);
// Moves a caret that a person has put somewhere to where typed text stays.
void leaveField(const qro_write::Story& story, Range& range);
// Moves a caret out of what a field hides, such as its instruction: on to the text that the field
// shows, or behind the field when it shows none. `toStart` leads the other way.
void leaveHiddenPart(const qro_write::Story& story, Range& range, bool toStart);
// Moves a caret behind the number that it stands in when a copy of a header or footer has that for
// its page, or before it. The original has another number, so nothing can be typed at such a place.
void leavePageNumber(const qro_write::Story& story, Range& range, bool toStart = false);

}  // namespace qro_write_ctrl

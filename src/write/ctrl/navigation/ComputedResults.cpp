/*
 * Sorts fields by the type that their instruction names, which is read again at each question
 * instead of being taken from the field. A range is judged by the fields that the story's manager
 * finds in it, a single field directly.
 */
#include "write/ctrl/navigation/ComputedResults.h"

#include <algorithm>

#include "write/ctrl/fields/FieldInstructions.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"

namespace qro_write_ctrl {

namespace {

int readType(qro_write::Document& document, int storyId, const qro_write::Field& field) {
    // An instruction without a type counts as NONE, so callers need no case of their own for it.
    return readFieldInstruction(document, storyId, field).type.value_or(FieldType::NONE);
}

bool countsPages(int type) {
    return type == FieldType::PAGE || type == FieldType::NUMPAGES || type == FieldType::SECTION ||
           type == FieldType::SECTIONPAGES;
}

}  // namespace

bool showsComputedResult(qro_write::Document& document, const Range& range) {
    const qro_write::Story* story = document.GetStory(range.storyId);
    // The manager takes a position and a length, not two edges. An unknown story gives null, which
    // ends as false below.
    const auto fields = story ? story->GetFieldManager().FindFields(
                                    range.GetLow(), range.GetHigh() - range.GetLow())
                              : nullptr;
    return fields && std::ranges::any_of(*fields, [&](const qro_write::Field* field) {
               // While the code is shown, the computed result is not, so such a field doesn't
               // count whatever its type.
               if (field->HasFlag(qro_write::Field::FLAG_CODE_SHOWN))
                   return false;
               const int type = readType(document, range.storyId, *field);
               // References to pages and dates count only here; isPageNumber() answers false for
               // them.
               return countsPages(type) || type == FieldType::PAGEREF ||
                      qro_write::isDateField(type);
           });
}

bool isPageNumber(qro_write::Document& document, int storyId, const qro_write::Field& field) {
    return countsPages(readType(document, storyId, field));
}

}  // namespace qro_write_ctrl

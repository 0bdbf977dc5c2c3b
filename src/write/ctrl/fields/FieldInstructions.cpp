/*
 * Reads what a field is told to show by passing its characters, from behind the begin mark up to
 * the separator, or to the end mark without one, to a FieldInstructionParser that starts out with
 * the field's told type.
 */
#include "write/ctrl/fields/FieldInstructions.h"

#include "write/ctrl/readers/TextReader.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

qro_write::FieldInstruction readFieldInstruction(qro_write::Document& document, int storyId,
                                                 const qro_write::Field& field) {
    const int start = field.GetBeginPos() + 1;
    const int end = field.GetSeparatorNode() ? field.GetSeparatorPos() : field.GetEndPos();
    qro_write::FieldInstructionParser parser(field.GetToldType());
    TextReader reader(document);
    char16_t c = 0;
    if (start < end && reader.Init(storyId, start, end, true)) {
        while (reader.Read(c) && parser.Take(c)) {
        }
    }
    return parser.Finish();
}

}  // namespace qro_write_ctrl

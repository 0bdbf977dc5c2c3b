#pragma once

#include <memory>
#include <string_view>

#include "write/model/Forward.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

// Appends the marks of a field to a paragraph, with its instruction and its result between them,
// and links them with the field. The caller lists the field once its text is in a story.
void appendField(qro_text::ParagraphNode& paragraph, qro_write::Field& field,
                 std::u16string_view instruction, std::u16string_view result, int runFormat);
// The same in two steps, for a result that is more than one run: up to the separator, and the end.
void appendFieldBegin(qro_text::ParagraphNode& paragraph, qro_write::Field& field,
                      std::u16string_view instruction, int runFormat);
void appendFieldEnd(qro_text::ParagraphNode& paragraph, qro_write::Field& field, int runFormat);

// Tells the marks of a field which one they belong to; null when it may be deleted before them.
void linkFieldMarks(const qro_write::Field& field, qro_write::Field* owner);

// Take a field out of the fields of its story, and put it back; its text stays. A place where no
// field begins gives null.
std::unique_ptr<qro_write::Field> takeField(qro_write::Story& story, int begin);
void giveBackField(qro_write::Story& story, std::unique_ptr<qro_write::Field> field);

// The field that begins at a position of a story, null without one.
qro_write::Field* findFieldAt(const qro_write::Story& story, int begin);

}  // namespace qro_write_ctrl

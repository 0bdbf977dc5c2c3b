/*
 * Builds the marks that frame a field in a paragraph and keeps field and marks linked. The links
 * run both ways: the nodes point to the field, and the field keeps its begin, separator and end
 * nodes. appendField adds the pieces in the order of the text: begin, instruction, separator,
 * result, end. takeField and giveBackField move the ownership of a field between the story's field
 * manager and the caller.
 */
#include "write/ctrl/fields/FieldNodes.h"

#include "text/nodes/ParagraphNode.h"
#include "text/nodes/PlainText.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SeparateFieldNode.h"

namespace qro_write_ctrl {

using qro_write::Field;
using qro_write::NodeUtils;

void appendField(qro_text::ParagraphNode& paragraph, Field& field, std::u16string_view instruction,
                 std::u16string_view result, int runFormat) {
    appendFieldBegin(paragraph, field, instruction, runFormat);
    qro_text::appendPlainText(paragraph, result, runFormat);
    appendFieldEnd(paragraph, field, runFormat);
}

void appendFieldBegin(qro_text::ParagraphNode& paragraph, Field& field,
                      std::u16string_view instruction, int runFormat) {
    auto* begin = new qro_write::BeginFieldNode(runFormat, &field);
    NodeUtils::AppendBeginFieldNode(paragraph, *begin, nullptr);
    if (!instruction.empty())
        NodeUtils::AppendTextNode(paragraph, instruction, nullptr, runFormat);
    auto* separator = new qro_write::SeparateFieldNode(runFormat, &field);
    NodeUtils::AppendSeparateFieldNode(paragraph, *separator, nullptr);
    field.SetBeginNode(begin);
    field.SetSeparatorNode(separator);
}

void appendFieldEnd(qro_text::ParagraphNode& paragraph, Field& field, int runFormat) {
    auto* end = new qro_write::EndFieldNode(runFormat, &field);
    NodeUtils::AppendEndFieldNode(paragraph, *end, nullptr);
    field.SetEndNode(end);
}

void linkFieldMarks(const Field& field, Field* owner) {
    for (qro_text::Node* mark :
         {field.GetBeginNode(), field.GetSeparatorNode(), field.GetEndNode()}) {
        // A field can be without one of them, such as the separator.
        if (mark)
            static_cast<qro_write::FieldNode*>(mark)->SetField(owner);
    }
}

std::unique_ptr<Field> takeField(qro_write::Story& story, int begin) {
    std::unique_ptr<Field> field(findFieldAt(story, begin));
    if (field) {
        story.GetFieldManager().Clear(field.get());
        // The marks stay in the text, so they must let go of a field that the caller may now
        // delete.
        linkFieldMarks(*field, nullptr);
    }
    return field;
}

void giveBackField(qro_write::Story& story, std::unique_ptr<Field> field) {
    // The field must not be null. The marks are linked while the pointer is still held, as release
    // empties it.
    linkFieldMarks(*field, field.get());
    story.GetFieldManager().Add(field.release());
    story.GetFieldManager().UpdateFields();
}

Field* findFieldAt(const qro_write::Story& story, int begin) {
    Field* field = story.GetFieldManager().FindInnerField(begin);
    // FindInnerField may give a field that merely contains the position: one that begins at 5 is
    // no answer for 7.
    return field && field->GetBeginPos() == begin ? field : nullptr;
}

}  // namespace qro_write_ctrl

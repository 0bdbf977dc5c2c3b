/*
 * Follows the fields of the text from their begin marks to their end marks and rebuilds them in
 * the story. Fields can nest, so fields_ is a stack: Begin pushes an entry, the other methods work
 * on the innermost one, and End pops it. The instruction is collected only for embedded objects
 * and equations, where End needs it to name the object or to make a result.
 */
#include "write/filter/doc/read/DocFieldReader.h"

#include <memory>
#include <utility>

#include "base/characters/Utf8.h"
#include "base/environment/RequireMemory.h"
#include "common/OleData.h"
#include "drawing/model/Shape.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/read/Chpx.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocObjects.h"
#include "write/filter/doc/records/FFData.h"
#include "write/filter/story/ObjectPicture.h"
#include "write/filter/story/PhoneticGuide.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/fields/FieldInstruction.h"
#include "write/model/nodes/BinDataNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_write::Field;

namespace {

constexpr uint8_t EQUATION_TYPE = 49;
constexpr uint8_t EMBED_TYPE = 58;

}  // namespace

void DocFieldReader::Begin(int position, int runFormat) {
    const Fld* mark = context_.fields.Find(position);
    OpenField& open = fields_.emplace_back();
    open.field = &story_.BeginField(runFormat);
    // Without a begin mark at this position the type is 0, which matches neither constant above.
    // The entry is pushed all the same, so that End pops the right one.
    open.type = mark && mark->ch == Fld::BEGIN ? mark->grffld : 0;
    open.field->SetToldType(static_cast<uint8_t>(doc_values::GetFieldType(open.type)));
}

void DocFieldReader::Separate(const CharacterProperties& properties, int runFormat) {
    if (fields_.empty() || !fields_.back().field)
        return;
    const OpenField& open = fields_.back();
    // Objects in hidden text count as well: the next copy would lose what isn't read.
    if (open.type == EMBED_TYPE && properties.ole2 && !properties.data &&
        properties.pictureLocation) {
        // Any number of fields may name the same object.
        qro_base::RequireMemory();
        // An object that can't be read leaves the field without data, but the field is still
        // separated.
        if (auto object = DocObjects::Read(context_.reader, *properties.pictureLocation))
            open.field->SetData(Field::EMBED, object.release());
    }
    story_.SeparateField(runFormat);
}

void DocFieldReader::End(int position, int runFormat) {
    if (fields_.empty())
        return;
    const OpenField open = std::move(fields_.back());
    fields_.pop_back();
    if (!open.field)
        return;
    // Both calls need the field still open: the first looks for a shape as the last node of the
    // paragraph, and the second may add a separator and a result.
    DescribeObject(open);
    ShowAnnotatedText(open, runFormat);
    if (const Fld* mark = context_.fields.Find(position); mark && mark->ch == Fld::END) {
        constexpr uint8_t SAME_FLAGS = Field::FLAG_DIFFER | Field::FLAG_ZOMBIE_EMBED |
                                       Field::FLAG_RESULT_DIRTY | Field::FLAG_RESULT_EDITED |
                                       Field::FLAG_LOCKED;
        open.field->SetFlags(mark->grffld & SAME_FLAGS);
        open.field->SetFlag(Field::FLAG_PRIVATE_RESULT, Fld::PRIVATE_RESULT.Get(mark->grffld));
    }
    story_.EndFormField(open.form, runFormat);
}

// The picture at the end of the result shows the object.
void DocFieldReader::DescribeObject(const OpenField& open) const {
    auto* object = static_cast<qro_common::OleData*>(open.field->GetData(Field::EMBED));
    if (!object)
        return;
    const auto instruction =
        qro_write::FieldInstruction::Parse(open.instruction, open.field->GetToldType());
    // In "EMBED Package" the argument is Package. Without arguments the object keeps the program
    // and kind that it has.
    if (!instruction.arguments.empty()) {
        const std::u16string& program = instruction.arguments.front();
        object->SetProgId(program);
        object->SetKind(qro_common::getOleProgId(qro_base::ToUtf8(program).c_str()));
    }

    const qro_text::ParagraphNode& paragraph = story_.GetParagraph();
    const int childCount = paragraph.GetChildCount();
    const qro_text::Node* last = childCount > 0 ? paragraph.GetChildNode(childCount - 1) : nullptr;
    if (!last || last->GetNodeType() != qro_text::NODE_SHAPE)
        return;
    const int shapeId = static_cast<const qro_write::ShapeNode*>(last)->GetShapeId();
    if (auto* shape = context_.document.GetDrawingGroupContainer().FindShape(shapeId))
        SetObjectPicture(context_.document, *shape, *object);
}

void DocFieldReader::ShowAnnotatedText(const OpenField& open, int runFormat) {
    if (open.type != EQUATION_TYPE || open.field->GetSeparatorNode())
        return;
    const std::u16string_view instruction = open.instruction;
    const std::optional<PhoneticGuide> guide = PhoneticGuide::Parse(instruction);
    if (!guide)
        return;
    story_.SeparateField(runFormat);
    // Cutting the end off first lets both offsets count from the start of the instruction: a begin
    // of 9 and an end of 12 give the three characters from 9 to 11.
    story_.AppendText(instruction.substr(0, guide->text.end).substr(guide->text.begin),
                      open.instructionFormat);
}

void DocFieldReader::TakeText(std::u16string_view text, int runFormat) {
    if (fields_.empty())
        return;
    OpenField& open = fields_.back();
    // Text after the separator belongs to the result, not to the instruction.
    if ((open.type != EMBED_TYPE && open.type != EQUATION_TYPE) || !open.field ||
        open.field->GetSeparatorNode())
        return;
    open.instruction += text;
    // The closing bracket may come as a piece of its own in another format. With "abc" in format 7
    // and then ")" in format 3, 7 is kept, and ShowAnnotatedText gives it to the text that it
    // shows.
    if (text != u")")
        open.instructionFormat = runFormat;
}

void DocFieldReader::AppendData(uint32_t offset, int runFormat) {
    constexpr size_t LENGTH_SIZE = 4;
    const std::vector<uint8_t> length = context_.reader.ReadData(offset, LENGTH_SIZE);
    const uint32_t size = qro_base::ByteReader(length).ReadUInt32();
    // The length counts its own four bytes: 104 means 100 bytes of data. A smaller value than 4
    // would wrap around in the subtractions below.
    if (size <= LENGTH_SIZE)
        return;
    std::vector<uint8_t> data =
        context_.reader.ReadData(uint64_t{offset} + LENGTH_SIZE, size - LENGTH_SIZE);
    if (data.size() != size - LENGTH_SIZE)
        return;
    // Any number of characters may name the same data.
    qro_base::RequireMemory();
    // The form has to be read before the node takes the data, as the move empties them. End passes
    // it on when this field closes.
    if (!fields_.empty())
        fields_.back().form = FFData::Read(data);
    auto* node = new qro_write::BinDataNode(runFormat, std::move(data));
    qro_write::NodeUtils::AppendBinDataNode(story_.GetParagraph(), *node, nullptr);
}

}  // namespace qro_write_filter

#include "write/filter/doc/write/FieldTables.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "text/nodes/CompositeNode.h"
#include "write/filter/doc/FieldPairs.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/FindOpenField.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldInstruction.h"
#include "write/model/fields/FieldType.h"

namespace qro_write_filter {

using qro_write::Field;

namespace {

// What the file calls the kinds of fields, by FieldType. 0 stands for those that it doesn't know.
// clang-format off
constexpr uint8_t FIELD_CODES[] = {
     0,  0, 81, 84, 93, 38, 17, 54, 53, 52,  // 0 to 9
    79, 89, 63, 92,  0, 19, 80, 21,  0, 40,  // 10 to 19
    78, 31, 45, 46,  0, 85, 64, 25, 58,  0,  // 20 to 29
    49, 29, 69, 39, 94, 71, 83, 70,  5, 47,  // 30 to 39
    50, 88,  7, 55, 36, 67, 68,  8, 14, 18,  // 40 to 49
    20, 56, 90, 51, 59, 44, 75, 41, 42, 72,  // 50 to 59
    28, 26, 27, 87, 33, 37, 48, 23, 77, 35,  // 60 to 69
    11,  3, 24, 22, 65, 66, 12,  6, 43, 10,  // 70 to 79
    16,  0, 57, 74,  9, 30, 32, 15, 73, 13,  // 80 to 89
    62, 61, 60,  4, 34, 95,                  // 90 to 95
};
// clang-format on
static_assert(std::size(FIELD_CODES) == qro_write::FieldType::SHAPE + 1);

// Fields that nobody has updated yet know their kind only by their instruction.
int FindType(const Field& field) {
    if (!field.GetBeginNode())
        return field.GetType();
    // The kind is the first word.
    constexpr int MAX_LENGTH = 100;
    const qro_text::CompositeNode* root = field.GetBeginNode()->GetParent();
    while (root && root->GetParent())
        root = root->GetParent();
    const int start = field.GetBeginPos() + 1;
    const int end = field.GetSeparatorNode() ? field.GetSeparatorPos() : field.GetEndPos();
    if (!root || end <= start)
        return field.GetType();
    std::u16string instruction;
    auto remaining = static_cast<uint64_t>(std::min(end - start, MAX_LENGTH));
    root->FillContents(instruction, static_cast<uint64_t>(start), remaining);
    return qro_write::FieldInstruction::Parse(instruction).type.value_or(field.GetType());
}

uint8_t GetCode(const Field& field) {
    // Other programs show the result of an add-in as it is, but hide that of an unknown field.
    constexpr uint8_t ADD_IN = 81;
    const auto type = static_cast<size_t>(FindType(field));
    const uint8_t code = type < std::size(FIELD_CODES) ? FIELD_CODES[type] : uint8_t{0};
    return code != 0 ? code : ADD_IN;
}

uint8_t GetFlags(const Field& field) {
    uint8_t flags = 0;
    const auto copy = [&](BitField to, Field::FLAG from) { to.Set(flags, field.HasFlag(from)); };
    copy(Fld::DIFFER, Field::FLAG_DIFFER);
    copy(Fld::ZOMBIE_EMBED, Field::FLAG_ZOMBIE_EMBED);
    copy(Fld::RESULTS_DIRTY, Field::FLAG_RESULT_DIRTY);
    copy(Fld::RESULTS_EDITED, Field::FLAG_RESULT_EDITED);
    copy(Fld::LOCKED, Field::FLAG_LOCKED);
    copy(Fld::PRIVATE_RESULT, Field::FLAG_PRIVATE_RESULT);
    return flags;
}

}  // namespace

void FieldTables::AddMark(FIB::TEXT textPart, uint32_t position, uint8_t mark, const Field& field) {
    Part& part = parts_[static_cast<size_t>(textPart)];
    uint8_t description = 0;
    if (mark == Fld::BEGIN) {
        description = GetCode(field);
        part.openFields.push_back({&field, false});
    } else if (const auto open = FindOpenField(part.openFields, field);
               mark == Fld::SEPARATOR && open != part.openFields.end()) {
        open->hasSeparator = true;
    } else if (mark == Fld::END) {
        description = GetFlags(field);
        if (open != part.openFields.end()) {
            Fld::NESTED.Set(description, open != part.openFields.begin());
            Fld::HAS_SEPARATOR.Set(description, open->hasSeparator);
            part.openFields.erase(open);
        }
    }
    part.marks.Add(position, {mark, description});
    part.lastPosition = position;
}

void FieldTables::Write(DocExportContext& context) const {
    constexpr uint32_t GAP = 3;
    for (size_t index = 0; index < parts_.size(); ++index) {
        const Part& part = parts_[index];
        if (part.marks.IsEmpty())
            continue;
        qro_base::ByteWriter table;
        part.marks.Write(table, part.lastPosition + GAP);
        context.AddTable(FIELD_PAIRS[index], table.GetBytes());
    }
}

}  // namespace qro_write_filter

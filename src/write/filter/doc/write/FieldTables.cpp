#include "write/filter/doc/write/FieldTables.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "text/nodes/CompositeNode.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/FieldPairs.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/FindOpenField.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldInstruction.h"

namespace qro_write_filter {

using qro_write::Field;

namespace {

std::u16string ReadInstruction(const Field& field) {
    constexpr int MAX_LENGTH = 1000;
    std::u16string instruction;
    if (!field.GetBeginNode())
        return instruction;
    const qro_text::CompositeNode* root = field.GetBeginNode()->GetParent();
    while (root && root->GetParent())
        root = root->GetParent();
    const int start = field.GetBeginPos() + 1;
    const int end = field.GetSeparatorNode() ? field.GetSeparatorPos() : field.GetEndPos();
    if (!root || end <= start)
        return instruction;
    auto remaining = static_cast<uint64_t>(std::min(end - start, MAX_LENGTH));
    root->FillContents(instruction, static_cast<uint64_t>(start), remaining);
    return instruction;
}

// Fields that nobody has updated yet know their kind only by their instruction.
int FindType(const Field& field, std::u16string_view instruction) {
    if (instruction.empty())
        return field.GetType();
    return qro_write::FieldInstruction::Parse(instruction, field.GetToldType())
        .type.value_or(field.GetType());
}

// Other programs take the quotes of any language for the same.
bool IsQuote(char16_t character) {
    return character == u'"' || (character >= u'\u201C' && character <= u'\u201E');
}

// Whether a condition compares nothing but numbers and quoted words, as in a letter that has been
// merged with its addresses. A name or another field might change.
bool IsSettled(std::u16string_view instruction) {
    const size_t keyword = instruction.find_first_not_of(u' ');
    const size_t condition = instruction.find_first_of(u" \"\u201C\u201D\u201E", keyword);
    if (condition == std::u16string_view::npos)
        return false;
    char16_t openQuote = 0;
    for (const char16_t c : instruction.substr(condition)) {
        // Straight quotes may hold others.
        if (openQuote == u'"' ? c == u'"' : IsQuote(c))
            openQuote = openQuote ? u'\0' : c;
        else if (!openQuote && c == u'\\')
            return true;
        else if (c < u' ' || (!openQuote && c > u'>'))
            return false;
    }
    return !openQuote;
}

uint8_t GetCode(const Field& field) {
    // Other programs show the result of an add-in as it is. They hide that of an unknown field, and
    // put their own answer to a settled condition behind the result.
    constexpr uint8_t ADD_IN = 81;
    constexpr int CONDITION = 7;
    const std::u16string instruction = ReadInstruction(field);
    const int code = doc_values::GetFlt(FindType(field, instruction));
    const bool isShownTwice =
        code == CONDITION && field.GetSeparatorNode() && IsSettled(instruction);
    return code != 0 && !isShownTwice ? static_cast<uint8_t>(code) : ADD_IN;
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

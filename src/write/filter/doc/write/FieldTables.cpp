#include "write/filter/doc/write/FieldTables.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "text/nodes/CompositeNode.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/FieldInstructionText.h"
#include "write/filter/doc/FieldPairs.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/FindOpenField.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldInstruction.h"

namespace qro_write_filter {

using qro_write::Field;

namespace {

// Other programs take the quotes of any language for the same.
bool IsQuote(char16_t character) {
    return character == u'"' || (character >= u'\u201C' && character <= u'\u201E');
}

// Whether a condition compares nothing but numbers and words, as in a letter that has been merged
// with its addresses. A bookmark or another field might change.
bool IsSettled(std::u16string_view instruction, const qro_write::BookmarkManager* bookmarks) {
    const size_t keyword = instruction.find_first_not_of(u' ');
    const size_t condition = instruction.find_first_of(u" \"\u201C\u201D\u201E", keyword);
    if (condition == std::u16string_view::npos)
        return false;
    std::u16string word;
    const auto endWord = [&] {
        const bool isBookmark = bookmarks && !word.empty() && bookmarks->Find(word);
        word.clear();
        return !isBookmark;
    };
    char16_t openQuote = 0;
    for (const char16_t c : instruction.substr(condition)) {
        constexpr std::u16string_view BETWEEN_WORDS = u" =<>\\";
        if (c < u' ')
            return false;
        // Straight quotes may hold others.
        const bool isQuote = openQuote == u'"' ? c == u'"' : IsQuote(c);
        if (isQuote)
            openQuote = openQuote ? u'\0' : c;
        if (openQuote)
            continue;
        if (!isQuote && BETWEEN_WORDS.find(c) == std::u16string_view::npos)
            word += c;
        else if (!endWord())
            return false;
        if (c == u'\\')
            return true;
    }
    return !openQuote && endWord();
}

// The codes of fields whose results other programs don't show as they are.
constexpr uint8_t CONDITION = 7;
constexpr uint8_t PICTURE = 67;
// They show the result of an add-in, unless there are fields in it.
constexpr uint8_t ADD_IN = 81;
// They show the result of this one with all that is in it.
constexpr uint8_t LIST_OF_TEXTS = 89;

uint8_t GetCode(const Field& field, const qro_write::BookmarkManager* bookmarks) {
    const std::u16string text = ReadInstruction(field);
    const auto instruction = qro_write::FieldInstruction::Parse(text, field.GetToldType());
    // Fields that nobody has updated yet know their kind only by their instruction.
    const int type = text.empty() ? field.GetType() : instruction.type.value_or(field.GetType());
    const int code = doc_values::GetFlt(type);
    // They hide the result of an unknown field, and put their own answer to a settled condition
    // behind the result. Only the code tells them what a keyword in another language means.
    const bool isShownTwice = code == CONDITION && field.GetSeparatorNode() &&
                              !instruction.isForeign && IsSettled(text, bookmarks);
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

// Citations have links to their sources inside, and pictures from web pages stand in one another.
void FieldTables::BeginInnerField(Part& part) {
    if (part.openFields.empty())
        return;
    OpenField& outer = part.openFields.back();
    if (!outer.hasSeparator) {
        outer.hasInnerInstruction = true;
        return;
    }
    // With fields on both sides, other programs lose their place, and hide what follows as well.
    uint8_t& code = part.marks.GetRecord(outer.begin).grffld;
    if (!outer.hasInnerInstruction && (code == ADD_IN || code == PICTURE))
        code = LIST_OF_TEXTS;
}

void FieldTables::AddMark(FIB::TEXT textPart, uint32_t position, uint8_t mark, const Field& field) {
    Part& part = parts_[static_cast<size_t>(textPart)];
    uint8_t description = 0;
    if (mark == Fld::BEGIN) {
        BeginInnerField(part);
        description = GetCode(field, bookmarks_);
        part.openFields.push_back({&field, part.marks.GetCount()});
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

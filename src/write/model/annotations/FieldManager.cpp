/*
 * Owns the fields of a story and searches them by position. The searches walk the list from the
 * front and stop at the first field that begins behind the range, so an unsorted list can hide
 * matches. Nested fields follow the one around them, which is how the outer and inner ones are
 * told apart. A field's end position is that of its end mark and still belongs to it.
 */
#include "write/model/annotations/FieldManager.h"

#include <algorithm>
#include <utility>

#include "base/DereferenceLess.h"
#include "write/model/TakeFromList.h"
#include "write/model/annotations/Field.h"

namespace qro_write {
namespace {

using FieldList = FieldManager::FieldList;

// The last position of a range; an empty one counts as its start.
int GetLast(int start, int length) {
    // A start of 5 and a length of 3 give 7.
    return length < 1 ? start : start + length - 1;
}

std::unique_ptr<FieldList> NullIfEmpty(FieldList fields) {
    return fields.empty() ? nullptr : std::make_unique<FieldList>(std::move(fields));
}

// A field without a result has no separator, so its instruction runs up to the end mark.
int GetInstructionEnd(const Field& field) {
    const int separator = field.GetSeparatorPos();
    return separator >= 0 ? separator : field.GetEndPos();
}

// A field reaches up to the position that `getEnd` answers.
template <typename GetEnd>
std::unique_ptr<FieldList> FindFieldsUpTo(const FieldList& fields, int start, int length,
                                          GetEnd getEnd) {
    const int last = GetLast(start, length);
    FieldList found;
    for (Field* field : fields) {
        const int begin = field->GetBeginPos();
        if (begin > last)
            break;
        const int end = getEnd(*field);
        // A field around the whole range replaces what was found before, which leaves the
        // innermost one. For positions 7 to 10 and fields at 2–20, 5–15 and 8–9, the second
        // replaces the first and the third is added: 5–15 and 8–9 remain.
        if (begin <= start && end >= last)
            found.assign(1, field);
        else if (end >= start)
            found.push_back(field);
    }
    return NullIfEmpty(std::move(found));
}

}  // namespace

FieldManager::~FieldManager() {
    for (Field* field : fields_)
        delete field;
}

void FieldManager::Add(Field* field) {
    // Takes the field out first, so that it is listed once even when added again.
    Clear(field);
    fields_.push_back(field);
}

void FieldManager::AddNew(const FieldList& fields) {
    // Nothing is checked here: a field listed twice would be deleted twice by the destructor.
    fields_.insert(fields_.end(), fields.begin(), fields.end());
}

void FieldManager::UpdateFields() {
    std::stable_sort(fields_.begin(), fields_.end(), qro_base::DereferenceLess());
}

Field* FieldManager::Replace(Field* field) {
    if (!field)
        return nullptr;
    // Equal means the same begin position, or no begin mark on either side. The binary search
    // counts on a sorted list, and its answer is checked before it is used.
    auto same =
        std::lower_bound(fields_.begin(), fields_.end(), field, qro_base::DereferenceLess());
    if (same == fields_.end() || !(**same == *field)) {
        // The list may be out of order.
        same = std::find_if(fields_.begin(), fields_.end(),
                            [field](const Field* listed) { return *listed == *field; });
    }
    if (same == fields_.end()) {
        Add(field);
        UpdateFields();
        return nullptr;
    }
    // The new field begins where the old one did, so the order holds without sorting. When the
    // very same field is already listed, null keeps the caller from deleting it.
    return *same == field ? nullptr : std::exchange(*same, field);
}

void FieldManager::Clear(Field* field) {
    std::erase(fields_, field);
}

void FieldManager::ClearFields(const FieldList& fields) {
    TakeFromList(fields_, fields);
}

void FieldManager::RemoveFields(const FieldList& fields) {
    for (Field* field : TakeFromList(fields_, fields))
        delete field;
}

Field* FieldManager::FindOuterField(int position) const {
    for (Field* field : fields_) {
        if (field->GetBeginPos() > position)
            break;
        // The first match is the outermost, since it begins first. With fields at 2–20 and 5–15,
        // position 8 gives 2–20 here and 5–15 in FindInnerField.
        if (field->GetEndPos() >= position)
            return field;
    }
    return nullptr;
}

Field* FieldManager::FindInnerField(int position) const {
    Field* inner = nullptr;
    for (Field* field : fields_) {
        if (field->GetBeginPos() > position)
            break;
        if (field->GetEndPos() >= position)
            inner = field;
    }
    return inner;
}

Field* FieldManager::FindField(int start, int length) const {
    const int last = GetLast(start, length);
    for (Field* field : fields_) {
        const int begin = field->GetBeginPos();
        if (begin > last)
            break;
        if (begin == start && field->GetEndPos() == last)
            return field;
    }
    return nullptr;
}

std::unique_ptr<FieldList> FieldManager::FindFields(int start, int length) const {
    return FindFieldsUpTo(fields_, start, length,
                          [](const Field& field) { return field.GetEndPos(); });
}

std::unique_ptr<FieldList> FieldManager::FindFieldsOfInstruction(int start, int length) const {
    return FindFieldsUpTo(fields_, start, length, GetInstructionEnd);
}

std::unique_ptr<FieldList> FieldManager::FindIntersectedFields(int start, int length) const {
    int last = GetLast(start, length);
    FieldList found;
    for (Field* field : fields_) {
        const int begin = field->GetBeginPos();
        const int end = field->GetEndPos();
        if (begin > last)
            break;
        if (end < start)
            continue;
        found.push_back(field);
        // Widening both ends brings in fields that the first range didn't meet. Position 10 alone
        // meets a field at 2–20; the range is then 2 to 20, and a field at 4–6 is found as well.
        start = std::min(start, begin);
        last = std::max(last, end);
    }
    return NullIfEmpty(std::move(found));
}

std::unique_ptr<FieldList> FieldManager::FindInvalidFields(int start, int length) const {
    // The end is exclusive here, so an empty range finds nothing. A field that encloses the range
    // with all its marks outside isn't reported.
    const int behind = start + length;
    const auto isInside = [start, behind](int position) {
        return position >= start && position < behind;
    };
    FieldList found;
    for (Field* field : fields_) {
        const int begin = field->GetBeginPos();
        if (begin >= behind)
            break;
        const int separator = field->GetSeparatorPos();
        if (isInside(begin) || isInside(field->GetEndPos()) ||
            (separator >= 0 && isInside(separator)))
            found.push_back(field);
    }
    return NullIfEmpty(std::move(found));
}

bool FieldManager::ConfirmIntersectedBounds(int& start, int& end) const {
    const int oldStart = start;
    const int oldEnd = end;
    for (const Field* field : fields_) {
        const int begin = field->GetBeginPos();
        if (begin > end)
            break;
        // The end that comes in and goes out is exclusive, hence the 1. Fields that merely touch
        // the range widen it too: 5 to 10 and a field at 10–14 give 5 to 15.
        const int behind = field->GetEndPos() + 1;
        if (behind < start)
            continue;
        start = std::min(start, begin);
        end = std::max(end, behind);
    }
    return start != oldStart || end != oldEnd;
}

}  // namespace qro_write

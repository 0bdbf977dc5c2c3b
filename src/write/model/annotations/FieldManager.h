#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "write/model/Forward.h"

namespace qro_write {

// The fields of a story. The searches need them in text order: call UpdateFields after adding.
// Positions are offsets from the start of the story, and lists are null when nothing was found.
class FieldManager : public qro_base::NonCopyable {
public:
    using FieldList = std::vector<Field*>;

    FieldManager() = default;
    ~FieldManager() override;

    FieldList& GetAllFields() { return fields_; }
    const FieldList& GetAllFields() const { return fields_; }

    // Adopts the field and lists it last.
    void Add(Field* field);
    // The same for fields that aren't listed yet.
    void AddNew(const FieldList& fields);
    void UpdateFields();
    // Puts the field in the place of the one that begins where it does, which is then the caller's.
    // Null when there was none.
    Field* Replace(Field* field);
    // Take fields out of the list; they are then the caller's.
    void Remove(Field* field) { Clear(field); }
    void Clear(Field* field);
    void ClearFields(const FieldList& fields);
    // Deletes those of the fields that are listed.
    void RemoveFields(const FieldList& fields);

    Field* FindOuterField(int position) const;
    Field* FindInnerField(int position) const;
    // The field that covers exactly this range.
    Field* FindField(int start, int length) const;
    // The innermost field around the range, and those behind it that meet the range.
    std::unique_ptr<FieldList> FindFields(int start, int length) const;
    // The same, where a field reaches from its begin to its separator only.
    std::unique_ptr<FieldList> FindFieldsOfInstruction(int start, int length) const;
    // All fields that meet the range, which grows with each of them.
    std::unique_ptr<FieldList> FindIntersectedFields(int start, int length) const;
    // The fields that have a mark in the range: removing it would break them.
    std::unique_ptr<FieldList> FindInvalidFields(int start, int length) const;
    // Widens a range so that it cuts no field; false when it already did not.
    bool ConfirmIntersectedBounds(int& start, int& end) const;

private:
    FieldList fields_;
};

}  // namespace qro_write

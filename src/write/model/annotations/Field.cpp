/*
 * Ties a field to its marks in the node tree and looks their offsets up at each call, so positions
 * follow edits of the text. The values in the data map are untyped; the key alone tells how to
 * delete or copy one, and RemoveData and CloneData must therefore know the same keys.
 */
#include "write/model/annotations/Field.h"

#include "common/OleData.h"
#include "text/nodes/Node.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/fields/FieldSwitch.h"

namespace qro_write {
namespace {

int GetNodePos(const qro_text::Node* node) {
    return node ? qro_text::NodeUtils::GetAbsStart(*node) : -1;
}

}  // namespace

Field::Field(const Field& other)
    : Clonable(other),
      beginNode_(other.beginNode_),
      separatorNode_(other.separatorNode_),
      endNode_(other.endNode_),
      type_(other.type_),
      toldType_(other.toldType_),
      mergeFormat_(other.mergeFormat_),
      formData_(other.formData_),
      addedData_(other.addedData_),
      flags_(other.flags_) {
    // Keys that CloneData doesn't know stay in the copy with a null value.
    for (const auto& [key, value] : other.data_)
        data_[key] = CloneData(key, value);
}

Field::~Field() {
    for (const auto& [key, value] : data_)
        RemoveData(key, value);
}

bool Field::CheckSpecificSwitch(uint16_t character, bool& takesArgument) const {
    return isFieldSwitch(GetType(), static_cast<char16_t>(character), takesArgument);
}

int Field::GetBeginPos() const {
    return GetNodePos(beginNode_);
}

int Field::GetSeparatorPos() const {
    return GetNodePos(separatorNode_);
}

int Field::GetEndPos() const {
    return GetNodePos(endNode_);
}

bool Field::Contains(int position) const {
    // Both marks belong to the field: with marks at 4 and 9 it contains 4 to 9. Without an end
    // mark it contains no offset of the text.
    return GetBeginPos() <= position && position <= GetEndPos();
}

bool Field::IsResultComplex() const {
    return separatorNode_ && endNode_ && separatorNode_->GetParent() != endNode_->GetParent();
}

void* Field::GetData(uint16_t key) const {
    const auto found = data_.find(key);
    return found != data_.end() ? found->second : nullptr;
}

void Field::SetData(uint16_t key, void* value) {
    void*& slot = data_[key];
    // Without this test, setting the value that is already there would delete it and keep a
    // dangling pointer.
    if (slot == value)
        return;
    RemoveData(key, slot);
    slot = value;
}

void Field::RemoveData(uint16_t key, void* value) {
    // The cast gives the value its type back, so that its destructor runs. Null is fine to delete.
    if (key == EMBED)
        delete static_cast<qro_common::OleData*>(value);
}

void* Field::CloneData(uint16_t key, const void* value) {
    if (key != EMBED || !value)
        return nullptr;
    return static_cast<const qro_common::OleData*>(value)->Clone();
}

bool Field::operator<(const Field& other) const {
    // Two fields without a begin mark are neither before the other, as sorting requires of equal
    // ones.
    if (!beginNode_ || !other.beginNode_)
        return !beginNode_ && other.beginNode_;
    return GetBeginPos() < other.GetBeginPos();
}

bool Field::operator==(const Field& other) const {
    if (!beginNode_ || !other.beginNode_)
        return !beginNode_ && !other.beginNode_;
    return GetBeginPos() == other.GetBeginPos();
}

}  // namespace qro_write

#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>

#include "base/Clonable.h"
#include "write/model/annotations/FormData.h"

namespace qro_text {
class Node;
}

namespace qro_write {

// A field of the text: the marks around its instruction and its result, and what kind it is. The
// node tree owns the marks.
class Field : public qro_base::Clonable {
public:
    enum FLAG : uint8_t {
        FLAG_DIFFER = 1,
        FLAG_ZOMBIE_EMBED = 2,
        FLAG_RESULT_DIRTY = 4,  // the result must be built anew
        FLAG_RESULT_EDITED = 8,
        FLAG_LOCKED = 16,
        FLAG_CODE_SHOWN = 32,  // the instruction is shown in place of the result
        FLAG_PRIVATE_RESULT = 64,
    };

    // The type code of embedded objects, and the key of their qro_common::OleData.
    static constexpr uint16_t EMBED = 28;

    Field() = default;
    explicit Field(uint8_t type) : type_(type) {}
    Field(qro_text::Node* begin, qro_text::Node* separator, qro_text::Node* end)
        : beginNode_(begin), separatorNode_(separator), endNode_(end) {}
    // The copy has the same marks, and data of its own.
    Field(const Field& other);
    Field& operator=(const Field&) = delete;
    ~Field() override;

    Field* Clone() const override { return new Field(*this); }
    virtual uint16_t GetType() const { return type_; }
    virtual void SetType(uint16_t type) { type_ = static_cast<uint8_t>(type); }
    // The type that the file tells beside the instruction, 0 where it doesn't. It counts where the
    // instruction begins with a word of another language.
    uint8_t GetToldType() const { return toldType_; }
    void SetToldType(uint8_t type) { toldType_ = type; }
    virtual int GetKind() const { return 1; }
    virtual bool IsConfirmed() const { return false; }
    // Whether the character names a switch of this field, and whether an argument follows it.
    bool CheckSpecificSwitch(uint16_t character, bool& takesArgument) const;
    virtual void Reset() { flags_ = 0; }
    virtual bool IsEditable() const { return false; }
    virtual bool IsVariable() const { return false; }

    qro_text::Node* GetBeginNode() const { return beginNode_; }
    void SetBeginNode(qro_text::Node* node) { beginNode_ = node; }
    // Null when the field has no result.
    qro_text::Node* GetSeparatorNode() const { return separatorNode_; }
    void SetSeparatorNode(qro_text::Node* node) { separatorNode_ = node; }
    qro_text::Node* GetEndNode() const { return endNode_; }
    void SetEndNode(qro_text::Node* node) { endNode_ = node; }

    // Offsets from the start of the story; -1 where there is no node.
    int GetBeginPos() const;
    int GetSeparatorPos() const;
    int GetEndPos() const;
    bool Contains(int position) const;
    // Whether the result runs over more than one paragraph.
    bool IsResultComplex() const;

    // Whether a new result keeps the formatting of the old one.
    bool GetMergeFormat() const { return mergeFormat_; }
    void SetMergeFormat(bool mergeFormat) { mergeFormat_ = mergeFormat; }
    uint8_t GetFlags() const { return flags_; }
    void SetFlags(uint8_t flags) { flags_ = flags; }
    bool HasFlag(FLAG flag) const { return flags_ & flag; }
    void SetFlag(FLAG flag, bool on) {
        flags_ = static_cast<uint8_t>(on ? flags_ | flag : flags_ & ~flag);
    }

    // Empty unless it is the field of a form.
    const FormData& GetFormData() const { return formData_; }
    void SetFormData(FormData data) { formData_ = std::move(data); }

    // What other programs keep with the field, such as the records of a citation.
    const std::string& GetAddedData() const { return addedData_; }
    void SetAddedData(std::string data) { addedData_ = std::move(data); }

    // Data that the field owns, by key; null when there is none.
    void* GetData(uint16_t key) const;
    void SetData(uint16_t key, void* value);
    // Forgets the value, which the caller has taken over.
    void ClearData(uint16_t key) { data_.erase(key); }
    // Deletes, and copies, a value of a known key.
    static void RemoveData(uint16_t key, void* value);
    static void* CloneData(uint16_t key, const void* value);

    // Fields compare by where they begin; those without a begin mark come first.
    bool operator<(const Field& other) const;
    bool operator==(const Field& other) const;

private:
    qro_text::Node* beginNode_ = nullptr;
    qro_text::Node* separatorNode_ = nullptr;
    qro_text::Node* endNode_ = nullptr;
    uint8_t type_ = 0;
    uint8_t toldType_ = 0;
    bool mergeFormat_ = false;
    FormData formData_;
    std::string addedData_;
    std::map<uint16_t, void*> data_;
    uint8_t flags_ = 0;
};

}  // namespace qro_write

#pragma once

#include "text/nodes/Node.h"
#include "write/model/Forward.h"

namespace qro_write {

// The mark of a footnote or endnote in the text.
class NoteRefNode final : public qro_text::Node {
public:
    NoteRefNode(int formatIndex, Note* note, bool customMark)
        : Node(formatIndex), note_(note), customMark_(customMark) {}

    NoteRefNode* Clone() const override { return new NoteRefNode(*this); }
    NoteRefNode* Create() const override {
        return new NoteRefNode(GetFormatIndex(), nullptr, customMark_);
    }
    // The note's type decides; NODE_NONE without a note.
    int GetNodeType() const override;
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}
    uint8_t GetUsage() const override { return usage_; }
    void SetUsage(uint8_t usage) override { usage_ = usage; }

    // Not owned.
    Note* GetNote() const { return note_; }
    void SetNote(Note* note) { note_ = note; }
    // Whether the text brings a mark of its own in place of the number.
    bool GetCustomMark() const { return customMark_; }
    void SetCustomMark(bool customMark) { customMark_ = customMark; }

    // The character that stands for the mark in the paragraph's text.
    static constexpr char16_t GetNoteRefCharacter() { return 2; }

private:
    Note* note_;
    bool customMark_;
    uint8_t usage_ = 0;
};

}  // namespace qro_write

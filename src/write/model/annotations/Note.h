#pragma once

#include <string>
#include <utility>

#include "write/model/Forward.h"

namespace qro_text {
class Node;
}

namespace qro_write {

// A footnote or endnote: ties its reference in the text to the story that holds its own text.
class Note {
public:
    enum TYPE : int { FOOTNOTE = 1, ENDNOTE = 2 };

    // The id is that of the note's story.
    Note(int id, int noteType) : id_(id), noteType_(noteType) {}
    Note(const Note&) = delete;
    Note& operator=(const Note&) = delete;
    virtual ~Note() = default;

    int GetId() const { return id_; }
    void SetId(int id) { id_ = id; }
    int GetNoteType() const { return noteType_; }
    void SetNoteType(int noteType) { noteType_ = noteType; }
    // Not owned; null until set.
    NoteRefNode* GetNoteRefNode() const { return noteRefNode_; }
    void SetNoteRefNode(NoteRefNode* node) { noteRefNode_ = node; }
    // Whether it counts among the others, without a mark of its own.
    bool IsNumbered() const;
    // Whether a file leads to the note from other places as well.
    bool HasMoreMarks() const { return hasMoreMarks_; }
    void SetHasMoreMarks(bool hasMoreMarks) { hasMoreMarks_ = hasMoreMarks; }
    // The number as it was last laid out; empty for a custom mark.
    const std::u16string& GetNumberText() const { return numberText_; }
    void SetNumberText(std::u16string text) { numberText_ = std::move(text); }

    // The offset of the reference in its story, -1 without one.
    int GetPos() const;
    // What stands for it in the text around all text boxes: the reference, or the anchor of the box
    // that it is in. Null without a reference.
    const qro_text::Node* GetPlace() const;
    // By the order of the text. Notes of a text box come where its shape stands.
    bool operator<(const Note& other) const;

private:
    int id_;
    NoteRefNode* noteRefNode_ = nullptr;
    std::u16string numberText_;
    int noteType_;
    bool hasMoreMarks_ = false;
};

}  // namespace qro_write

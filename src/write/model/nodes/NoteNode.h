#pragma once

#include "write/model/annotations/Note.h"
#include "write/model/nodes/StoryContentNode.h"

namespace qro_write {

// The root of the story that holds a footnote's or endnote's text.
class NoteNode final : public StoryContentNode {
public:
    // The note type is Note::FOOTNOTE or Note::ENDNOTE.
    NoteNode(int noteType, size_t capacity, int formatIndex)
        : StoryContentNode(capacity, formatIndex), noteType_(noteType) {}

    NoteNode* Clone() const override { return new NoteNode(*this); }
    NoteNode* Create() const override { return new NoteNode(noteType_, 4, GetFormatIndex()); }
    int GetNodeType() const override {
        return noteType_ == Note::FOOTNOTE ? qro_text::NODE_FOOTNOTE_STORY
                                           : qro_text::NODE_ENDNOTE_STORY;
    }
    bool IsRoot() const override { return true; }

    int GetNoteType() const { return noteType_; }
    void SetNoteType(int noteType) { noteType_ = noteType; }

private:
    int noteType_;
};

}  // namespace qro_write
